// The house: things in the room that are moved, and popups beside them.
#include "House/Rooms/StageHouse.h"

#include "Base/ScreenLog.h"
#include "House/Residents/HouseProductProgress.h"
#include "House/Residents/HouseResident.h"
#include "House/Rooms/HouseBuildingTileDeco.h"
#include "House/Rooms/HouseHUD.h"
#include "House/Rooms/HouseMapLayer.h"
#include "House/Rooms/HouseMapObject.h"
#include "House/Rooms/HouseMoneyHUD.h"
#include "House/Rooms/HouseRecords.h"
#include "engine/Log.h"

namespace {

// Added to the position of a lodger, so that the popup is aligned with a point 20 above it.
constexpr Point kOverLodger{0, 20};

} // namespace

// Without a room the result is null and afterMove is dropped without having run, so a caller must
// not count on it.
HouseMapObject* StageHouse::addMapObject(bool moveMode, const HouseObject* kind, Point at,
                                         AfterMove afterMove)
{
    HouseMapLayer* room = expectMap();
    return room ? room->addMapObject(moveMode, kind, at, std::move(afterMove)) : nullptr;
}

// Locks both menus during a move and frees them after it. Each HUD is tested by itself, as one may
// be there without the other.
void StageHouse::onMoving(bool isMoving)
{
    if (m_houseHUD)
        isMoving ? m_houseHUD->disableMenu() : m_houseHUD->enableMenu();
    if (m_houseMoneyHUD)
        isMoving ? m_houseMoneyHUD->disableMenu() : m_houseMoneyHUD->enableMenu();
}

// --- Floor and walls ---------------------------------------------------------------------------------------

bool StageHouse::placeFloor(const HouseObject* floor, bool keepId, bool withEffect)
{
    HouseMapLayer* room = expectMap();
    // The effect starts before the floor is placed and does not depend on the result: for a floor
    // that lies there already it is shown, though placeFloor may return false.
    if (room && withEffect) // also for what lies there already: it was tried on
        showFloorEffect();
    return room && room->placeFloor(floor, keepId);
}

// Works as placeFloor does: false can mean that there is no room or that the room reported no
// change.
bool StageHouse::placeWall(const HouseObject* wall, bool keepId, bool withEffect)
{
    HouseMapLayer* room = expectMap();
    if (room && withEffect) // also for what lies there already: it was tried on
        showWallEffect();
    return room && room->placeWall(wall, keepId);
}

bool StageHouse::isCountObjectFull(int objectId) const
{
    // A missing surface counts as not worn. With floor 101 and wall 205, the ids 101 and 205 give
    // true and 300 gives false.
    const auto isWorn = [objectId](const HouseMapObject* surface) {
        return surface && surface->objectId() == objectId;
    };
    return m_mapLayer && (isWorn(m_mapLayer->floor()) || isWorn(m_mapLayer->wall()));
}

// Null has two meanings: for the two known types there is no room or no such surface, which is not
// logged, while an unknown type is logged as an assertion.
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
    // The popup was added once in initUI and is used again for each lodger. It is given its lodger
    // before it opens, and is aligned last.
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
    // The offset is added in the room, before the conversion to the layer: a lodger at (100, 50)
    // gives the point (100, 70), which is then converted.
    return adjustUIAndMapPos(popup, room->getObjectPosOnLayer(resident->position() + kOverLodger));
}

void StageHouse::openHouseBuildingProgressUI(HouseBuildingTileDeco* deco)
{
    auto* popup = firstChild<HouseBuildingProgress>();
    // Fetched before the tests below, so a missing room is logged even when the popup would not
    // have opened anyway.
    const HouseMapLayer* room = expectMap();
    if (!popup || !room || !deco || !isOwnHouse())
        return;
    popup->setHouseBuildingTileDeco(deco);
    openUI(popup);
    // Here the thing itself is handed over and not a position, so the offset for lodgers is not
    // applied.
    adjustUIAndMapPos(popup, room->getObjectPosOnLayer(deco));
}
