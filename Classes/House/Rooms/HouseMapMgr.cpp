/*
 * Holds the rooms that are built and puts one of them at a time onto the stage. From the server's
 * reply, initMap has each room built and furnished by addMapLayer, lets it read its things, and
 * passes the current one to changeMapLayer. Rooms are looked up by house and owner, with owner 0
 * standing for the home user, so EnvMgr must know that user beforehand. The list owns the rooms,
 * while the current one is only a weak reference into it.
 */
#include "House/Rooms/HouseMapMgr.h"

#include "Base/EnvMgr.h"
#include "House/Rooms/HouseInventoryMgr.h"
#include "House/Rooms/HouseMapLayer.h"
#include "House/Rooms/HouseMapObject.h"
#include "House/Rooms/HouseMgr.h"
#include "House/Rooms/StageHouse.h"
#include "engine/Json.h"

#include <algorithm>

namespace {

// Not a hard limit: reaching it makes addMapLayer look for a room to drop, and the list still
// grows if none may go.
constexpr std::size_t kMostRooms = 4;
/// Owners that are themes of a gacha.
constexpr std::int64_t kFirstTheme = 1001;
constexpr std::int64_t kLastTheme = 1020;

std::int64_t ownerOr(std::int64_t ownerId)
{
    return ownerId != 0 ? ownerId : EnvMgr::instance()->homeUserId;
}

bool isShowRoom(std::int64_t ownerId)
{
    // Both ends belong to the range, so 1001 and 1020 are show rooms and 1021 is not.
    return ownerId >= kFirstTheme && ownerId <= kLastTheme;
}

void place(HouseMapLayer& room, const HouseFixedObject& fixed)
{
    // An id of 0 means that the room has nothing in this slot.
    if (fixed.objectId == 0)
        return;
    if (HouseMapObject* object = room.addMapObject(HouseMgr::instance()->getObject(fixed.objectId)))
        object->setTilePos(static_cast<int>(fixed.tile.x), static_cast<int>(fixed.tile.y));
}

/// What each room has from the start.
void furnish(HouseMapLayer& room, int floorObjectId, int wallObjectId, bool showRoom)
{
    const HouseMgr* kinds = HouseMgr::instance();
    // Dereferenced unchecked, so the room's initMap must have succeeded before. Floor and wall
    // have to be laid here because deserialize adds none; it only gives ids to those it finds.
    const HouseRoomInfo& info = *room.roomInfo();
    room.placeFloor(kinds->getObject(floorObjectId), true);
    room.placeWall(kinds->getObject(wallObjectId), true);
    room.placeExFloor(kinds->getObject(info.tileObjectId));
    place(room, info.rug);
    place(room, showRoom ? info.outfieldTheme : info.outfield);
}

} // namespace

bool HouseMapMgr::initMap(const Json::Value& result)
{
    const std::int64_t owner = EnvMgr::instance()->homeUserId;
    for (const Json::Value& house : json::list(result, "house_own_list")) {
        HouseMapLayer* room =
            addMapLayer(json::number(house, "house_id"), json::number(house, "current_expand_id"), owner,
                        json::number(house, "current_tile_id"), json::number(house, "current_wall_id"));
        // Null also comes back for a house that is already held with the same expansion, so a
        // second run over the same reply fails unless clearMapLayer came first. Rooms built before
        // the failure stay in the list.
        if (!room)
            return false;
        room->deserialize(json::list(result, "house_map_static_object_list"));
        if (json::flag(house, "is_current_house"))
            changeMapLayer(room);
    }
    return true;
}

HouseMapLayer* HouseMapMgr::addMapLayer(int houseId, int expandId, std::int64_t ownerId, int floorObjectId,
                                        int wallObjectId)
{
    const std::int64_t owner = ownerOr(ownerId);
    if (existMapLayer(houseId, owner, expandId))
        return nullptr;
    if (m_mapLayers.size() >= kMostRooms) {
        // The longest-held room that is neither the home user's nor on the stage leaves. With
        // home, A on the stage, B and C held, B goes.
        const auto foreign = std::ranges::find_if(m_mapLayers, [this](const Ref<HouseMapLayer>& room) {
            return room->m_userId != EnvMgr::instance()->homeUserId && room.get() != m_currentLayer.get();
        });
        if (foreign != m_mapLayers.end())
            removeMapLayer(*foreign);
    }

    const auto room = make<HouseMapLayer>();
    const bool showRoom = isShowRoom(owner);
    if (!room || !room->initMap(houseId, expandId, showRoom))
        return nullptr;
    room->m_userId = owner;
    furnish(*room, floorObjectId, wallObjectId, showRoom);
    // Enters the list only when it is complete; a room that failed earlier is dropped with the
    // local reference.
    m_mapLayers.push_back(room);
    return room;
}

bool HouseMapMgr::changeMapLayer(HouseMapLayer* room)
{
    StageHouse* stage = StageHouse::g_stageHouse;
    if (!room || !stage)
        return false;
    if (m_currentLayer) {
        m_currentLayer->takeOut(); // what goes on there goes on when it comes back
        // The screens over the one room are over the other now.
        std::swap(room->m_touchLockCount, m_currentLayer->m_touchLockCount);
    }
    // The terrain is brought up to date before the room appears on the stage.
    room->makeTerrain();
    stage->addChild(room, stageZ::kMap);
    m_currentLayer = room;

    // The session keeps pointing to the player's own house while a show room is on the stage.
    if (isShowRoom(room->m_userId)) // it is only looked at
        return true;
    EnvMgr* session = EnvMgr::instance();
    session->currentHouseId = room->houseId();
    session->currentHouseExpand = room->expandId();
    HouseInventoryMgr::instance()->setCurrentExpandItem(room->houseId(), room->expandId());
    return true;
}

bool HouseMapMgr::existMapLayer(int houseId, std::int64_t ownerId, int expandId) const
{
    const HouseMapLayer* room = getMapLayer(houseId, ownerId);
    // The expansion is compared only if one is asked for: with room 3 held at expansion 2, asking
    // for 0 or 2 finds it and asking for 1 does not.
    return room && (expandId == 0 || room->expandId() == expandId);
}

HouseMapLayer* HouseMapMgr::getMapLayer(int houseId, std::int64_t ownerId) const
{
    const std::int64_t owner = ownerOr(ownerId);
    for (const Ref<HouseMapLayer>& room : m_mapLayers)
        if (room->houseId() == houseId && room->m_userId == owner)
            return room;
    return nullptr;
}

bool HouseMapMgr::removeMapLayer(HouseMapLayer* room)
{
    const auto held = std::ranges::find(m_mapLayers, room, &Ref<HouseMapLayer>::get);
    if (held == m_mapLayers.end())
        return false;
    // The list may hold the last reference, and erasing would then destroy the room before it is
    // emptied and taken off its parent. This one keeps it alive until the method ends.
    const Ref<HouseMapLayer> leaving = *held;
    m_mapLayers.erase(held);
    leaving->removeAllObject();
    leaving->removeFromParent();
    return true;
}

void HouseMapMgr::clearMapLayer()
{
    // Each call takes out the last entry, so none has to move up and the loop comes to its end.
    while (!m_mapLayers.empty())
        removeMapLayer(m_mapLayers.back());
}
