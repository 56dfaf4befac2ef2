#include "Inventory/InventoryMgr.h"
#include "MapObjects/MapObject.h"
#include "engine/Log.h"

namespace {

constexpr int kLevelForMoving = 8;

} // namespace

bool MapObject::isMovable()
{
    return !isDecoration() && InventoryMgr::instance()->getLevel() >= kLevelForMoving;
}

void MapObject::setMovable()
{
    PENDING("placing: MapObject::setMovable");
}

void MapObject::resetMovable()
{
    m_pressed = false;
    if (!m_inMovable)
        return;
    PENDING("placing: MapObject::resetMovable");
}

void MapObject::revertMovable()
{
    PENDING("placing: MapObject::revertMovable");
}

bool MapObject::confirmMovable()
{
    PENDING("placing: MapObject::confirmMovable");
    return false;
}

void MapObject::showEditGuide(bool)
{
    PENDING("placing: MapObject::showEditGuide");
}

void MapObject::showEditPrice(bool)
{
    PENDING("placing: MapObject::showEditPrice");
}

void MapObject::onMoveUpdate(float)
{
    PENDING("placing: MapObject::onMoveUpdate");
}

// --- What touches do in move mode --------------------------------------------------------------------------

void MapObject::followFinger(Touch*)
{
    PENDING("placing: MapObject::followFinger");
}

void MapObject::confirmByTapElsewhere(Touch*)
{
    PENDING("placing: MapObject::confirmByTapElsewhere");
}

void MapObject::stopFollowingWithPopup()
{
    PENDING("placing: MapObject::stopFollowingWithPopup");
}

void MapObject::confirmOnLostTouch()
{
    PENDING("placing: MapObject::confirmOnLostTouch");
}
