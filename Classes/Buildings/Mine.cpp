#include "Buildings/Mine.h"

#include "engine/Log.h"

void Mine::onTouched(Touch*)
{
    bounce();
    PENDING("producing: Mine::onTouched");
}
