// Requests about the roadside stands.
#include "Base/EnvMgr.h"
#include "Comm/CommSend.h"

bool Comm::roadshopGet()
{
    return sendFarmAction("roadshop_get", listOf("user_list", EnvMgr::instance()->homeUserId));
}
