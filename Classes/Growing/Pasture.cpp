#include "Growing/Pasture.h"

#include "engine/Log.h"

void Pasture::onTouched(Touch*)
{
    bounce();
    PENDING("producing: Pasture::onTouched");
}
