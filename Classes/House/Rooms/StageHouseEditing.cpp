// The house: things in the room that are moved, and popups beside them.
#include "House/Rooms/StageHouse.h"

#include "Base/ScreenLog.h"
#include "House/Residents/HouseProductProgress.h"
#include "House/Residents/HouseResident.h"
#include "House/Rooms/HouseBuildingTileDeco.h"
#include "House/Rooms/HouseHUD.h"
#include "House/Rooms/HouseMapLayer.h"
#include "House/Rooms/HouseMapObject.h"
#include "House/Rooms/HouseMapObjectEditUI.h"
#include "House/Rooms/HouseMoneyHUD.h"
#include "House/Rooms/HouseRecords.h"
#include "engine/Log.h"
#include "engine/View.h"

#include <algorithm>

namespace {

constexpr Point kOverLodger{0, 20};

} // namespace

HouseMapObject* StageHouse::addMapObject(bool moveMode, const HouseObject* kind, Point at,
                                         AfterMove afterMove)
{
    HouseMapLayer* room = expectMap();
    return room ? room->addMapObject(moveMode, kind, at, std::move(afterMove)) : nullptr;
}

// --- The bar beside a thing in move mode -------------------------------------------------------------------

void StageHouse::openMapObjectEditUI(HouseMapObject* object)
{
    auto* bar = firstChild<HouseMapObjectEditUI>();
    if (bar && bar->mapObject() != object)
        cancelMove(); // one at a time
    closeModaless();
    if (m_houseHUD)
        m_houseHUD->disableMenu();
    if (m_houseMoneyHUD)
        m_houseMoneyHUD->disableMenu();
    if (bar) {
        bar->setMapObject(object);
        bar->open();
    }
    moveMapObjectEditUI(object, false);
}

void StageHouse::moveMapObjectEditUI(HouseMapObject* object, bool scroll)
{
    auto* bar = firstChild<HouseMapObjectEditUI>();
    HouseMapLayer* room = expectMap();
    if (!bar || !room)
        return;
    const Point wanted = room->getObjectEditUiPosOnLayer(object);
    const Size screen = View::designSize();
    const Point place{std::clamp(wanted.x, 0.f, screen.width), std::clamp(wanted.y, 0.f, screen.height)};
    bar->moveTo(place, wanted.y - room->getObjectPosOnLayer(object->position()).y);
    if (scroll)
        room->scrollMap(place - wanted);
}

void StageHouse::closeMapObjectEditUI()
{
    if (m_houseHUD)
        m_houseHUD->enableMenu();
    if (m_houseMoneyHUD)
        m_houseMoneyHUD->enableMenu();
    if (auto* bar = firstChild<HouseMapObjectEditUI>())
        bar->close();
}

bool StageHouse::isMapObjectEditUIFocused() const
{
    return dynamic_cast<HouseMapObjectEditUI*>(focusedLayer());
}

void StageHouse::cancelMove()
{
    const auto* bar = shown<HouseMapObjectEditUI>();
    if (const Ref<HouseMapObject> object = bar ? bar->mapObject() : nullptr)
        object->revertMovable();
}

void StageHouse::showMapObjectEditProgress(HouseMapObject* object, Callback onFull, bool firstStep)
{
    if (const HouseMapLayer* room = expectMap())
        showHoldRing(room->getObjectEditUiPosOnLayer(object), std::move(onFull), firstStep);
}

void StageHouse::hideMapObjectEditProgress(HouseMapObject*)
{
    hideHoldRing();
}

// --- Floor and walls ---------------------------------------------------------------------------------------

bool StageHouse::placeFloor(const HouseObject* floor, bool keepId, bool withEffect)
{
    HouseMapLayer* room = expectMap();
    if (!room || !room->placeFloor(floor, keepId))
        return false;
    if (withEffect)
        showFloorEffect();
    return true;
}

bool StageHouse::placeWall(const HouseObject* wall, bool keepId, bool withEffect)
{
    HouseMapLayer* room = expectMap();
    if (!room || !room->placeWall(wall, keepId))
        return false;
    if (withEffect)
        showWallEffect();
    return true;
}

bool StageHouse::isCountObjectFull(int objectId) const
{
    const auto isWorn = [objectId](const HouseMapObject* surface) {
        return surface && surface->objectId() == objectId;
    };
    return m_mapLayer && (isWorn(m_mapLayer->floor()) || isWorn(m_mapLayer->wall()));
}

HouseMapObject* StageHouse::getCurrentCountTypeObject(const std::string& type) const
{
    if (type == "HOUSE_TILE")
        return m_mapLayer ? m_mapLayer->floor() : nullptr;
    if (type == "HOUSE_WALL")
        return m_mapLayer ? m_mapLayer->wall() : nullptr;
    logAssert("Unknow Count Type object.");
    return nullptr;
}

// --- Popups beside residents and things --------------------------------------------------------------------

void StageHouse::openHouseResidentProgressUI(HouseResident* resident)
{
    auto* popup = firstChild<HouseProductProgress>();
    if (!popup || !resident || !isOwnHouse())
        return;
    popup->setHouseResident(resident);
    openUI(popup);
    adjustResidentUIAndMapPos(popup, resident);
}

Point StageHouse::adjustResidentUIAndMapPos(UILayerModaless* popup, HouseResident* resident)
{
    const HouseMapLayer* room = expectMap();
    if (!room || !resident)
        return {};
    return adjustUIAndMapPos(popup, room->getObjectPosOnLayer(resident->position() + kOverLodger));
}

void StageHouse::openHouseBuildingProgressUI(HouseBuildingTileDeco* deco)
{
    auto* popup = firstChild<HouseBuildingProgress>();
    const HouseMapLayer* room = expectMap();
    if (!popup || !room || !deco || !isOwnHouse())
        return;
    popup->setHouseBuildingTileDeco(deco);
    openUI(popup);
    adjustUIAndMapPos(popup, room->getObjectPosOnLayer(deco));
}
