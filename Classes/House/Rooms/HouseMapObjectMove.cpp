// A thing in a room is moved, bought, and taken from the store.
#include "Base/EnvMgr.h"
#include "House/Rooms/HouseInventoryMgr.h"
#include "House/Rooms/HouseMapLayer.h"
#include "House/Rooms/HouseMapObject.h"
#include "House/Rooms/HouseRecords.h"
#include "House/Rooms/StageHouse.h"

bool HouseMapObject::isTouchable()
{
    return PlacedObject::isTouchable() && m_room && m_room->m_userId == EnvMgr::instance()->homeUserId;
}

bool HouseMapObject::isMovable()
{
    return HouseInventoryMgr::instance()->getLevel() >= kLevelForMoving;
}

void HouseMapObject::playTouchSound()
{
    if (m_object)
        playHere(m_object->code + "_touch.mp3", m_touchSound);
}

// --- Setting down ------------------------------------------------------------------------------------------

void HouseMapObject::onPlaced()
{
    refreshTiles();
    if (m_regTime == 0)
        PENDING("house moving: HouseMapObject::onPlaced");
}

void HouseMapObject::objectPurchased(bool)
{
    PENDING("house moving: HouseMapObject::objectPurchased");
}

void HouseMapObject::callOffPlacement()
{
    m_inMovable = false;
    m_actionAfterMove = {};
    removeFromMap();
}

void HouseMapObject::sendMove()
{
    PENDING("house moving: HouseMapObject::sendMove");
}

void HouseMapObject::showPriceInput()
{
    PENDING("house moving: HouseMapObject::showPriceInput");
}

void HouseMapObject::showEditGuide(bool)
{
    PENDING("house moving: HouseMapObject::showEditGuide");
}

// --- The bar beside it -------------------------------------------------------------------------------------

void HouseMapObject::openEditBar()
{
    if (StageHouse* stage = StageHouse::g_stageHouse)
        stage->openMapObjectEditUI(this);
}

void HouseMapObject::closeEditBar()
{
    if (StageHouse* stage = StageHouse::g_stageHouse)
        stage->closeMapObjectEditUI();
}

void HouseMapObject::moveEditBar()
{
    if (StageHouse* stage = StageHouse::g_stageHouse)
        stage->moveMapObjectEditUI(this, false);
}

bool HouseMapObject::isEditBarFocused() const
{
    const StageHouse* stage = StageHouse::g_stageHouse;
    return stage && stage->isMapObjectEditUIFocused();
}
