#include "Buildings/Building.h"

#include "engine/Log.h"

void Building::onTouched(Touch*)
{
    bounce();
    playTouchSound();
    PENDING("producing: Building::onTouched");
}
