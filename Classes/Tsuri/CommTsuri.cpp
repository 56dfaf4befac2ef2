// Requests of the fishing mode.
#include "Comm/Comm.h"
#include "engine/Log.h"

bool Comm::getUserTsuri()
{
    return PENDING("fishing: Comm::getUserTsuri"), false;
}
