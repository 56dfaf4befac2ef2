// The house: the player moves into a room of another size.
#include "House/Rooms/StageHouse.h"

#include "Base/STR.h"
#include "Base/ScreenLog.h"
#include "House/Progress/HouseAchieveMgr.h"
#include "House/Residents/HouseResident.h"
#include "House/Rooms/HouseHUD.h"
#include "House/Rooms/HouseInventoryMgr.h"
#include "House/Rooms/HouseMapLayer.h"
#include "House/Rooms/HouseMapMgr.h"
#include "House/Rooms/HouseMapObject.h"
#include "House/Rooms/HouseMgr.h"
#include "House/Shops/HouseExpandShop.h"
#include "Toolkit/MsgBox.h"

namespace {

constexpr float kUntilHello = 1.65f;

/// The same floor and walls in another size, on no stage yet. Null when it cannot be built.
HouseMapLayer* buildRoom(const HouseMapLayer& like, int expandId)
{
    HouseMapMgr* rooms = HouseMapMgr::instance();
    HouseMapLayer* room = rooms->addMapLayer(like.houseId(), expandId, like.m_userId,
                                             like.floor()->objectId(), like.wall()->objectId());
    if (!room)
        return nullptr;
    if (!room->floor() || !room->wall())
        return rooms->removeMapLayer(room), nullptr;
    room->floor()->setClientActionId(like.floor()->clientActionId());
    room->wall()->setClientActionId(like.wall()->clientActionId());
    return room;
}

/// A larger room has the same tiles, and more.
void carry(HouseMapObject& thing, HouseMapLayer& room)
{
    const Ref<Node> held = thing.takeOut();
    thing.setHouseMapLayer(&room);
    room.addObject(&thing);
    thing.bounce();
}

/// He comes in by the door and greets.
void bring(HouseResident& lodger, HouseMapLayer& room)
{
    lodger.stopMoving();
    const Ref<Node> held = lodger.takeOut();
    room.addObject(&lodger);
    const auto [x, y] = room.roomInfo()->residentPos;
    lodger.setPositionWithTile(static_cast<int>(x), static_cast<int>(y));
    lodger.waitsForHello = true;
    lodger.sayHello(kUntilHello, true);
}

/// Everybody moves, and what the player has put there: into a smaller room only by way of the store. What was
/// there from the start, and the pieces of floor and walls, have no id.
void moveAll(const HouseMapLayer& from, HouseMapLayer& to, bool isSmaller)
{
    HouseMgr::instance()->m_lastPlacedObject = {}; // the score changes as a whole
    for (const Ref<Node>& child : from.getMap()->heldChildren()) {
        if (auto* lodger = dynamic_cast<HouseResident*>(child.get()))
            bring(*lodger, to);
        else if (auto* thing = dynamic_cast<HouseMapObject*>(child.get());
                 !thing || thing->clientActionId() == 0)
            continue;
        else if (isSmaller)
            HouseInventoryMgr::instance()->adjustObjectCount(thing->objectId(), -1, 1, 0);
        else
            carry(*thing, to);
    }
}

} // namespace

bool StageHouse::mapExpand(int expandId)
{
    const Ref<HouseMapLayer> before = m_mapLayer.get();
    if (!before)
        return false;
    if (!before->floor() || !before->wall())
        return logAssert("mapExpand failure! CurFloor(or CurWall) is NULL"), false;
    cancelMove();
    HouseMapLayer* after = buildRoom(*before, expandId);
    if (!after)
        return logAssert("mapExpand failure! newMapLayer creation failure!"), false;

    const bool isSmaller = after->roomInfo()->expandSize < before->roomInfo()->expandSize;
    moveAll(*before, *after, isSmaller);
    changeMapLayer(after);
    HouseMapMgr::instance()->removeMapLayer(before);
    if (isSmaller) {
        refreshShop(false);
        if (m_houseHUD)
            m_houseHUD->setShopNewMark(1);
    }
    if (auto* shop = shown<HouseExpandShop>())
        shop->close();

    HouseMgr* house = HouseMgr::instance();
    house->takeScoreAsShown();
    HouseAchieveMgr::instance()->onInteriorPoint(house->m_lastRoomScore);
    showFloorEffect();
    showWallEffect();
    MsgBox::show(STR::get(isSmaller ? "ROOM_SIZE_CHANGE_FINISHED" : "ROOM_SIZE_CHANGE_FINISHED_1"));
    return true;
}
