/*
 * Looks names up in the room on screen and turns what it finds into world points that a finger can
 * touch. Nothing is kept between calls: each one asks the game's own managers and the present
 * stage again. So enterHouse comes first when another room is wanted, because findThing and
 * offerThing work on whichever stage is there at that moment.
 */
#include "host/RoomView.h"

#include "Base/EnvMgr.h"
#include "House/Residents/HouseResident.h"
#include "House/Residents/HouseResidentMgr.h"
#include "House/Rooms/HouseHUD.h"
#include "House/Rooms/HouseMapLayer.h"
#include "House/Rooms/HouseMapObject.h"
#include "House/Rooms/HouseMgr.h"
#include "House/Rooms/StageHouse.h"
#include "host/Playing.h"

namespace host {
namespace {

constexpr std::string_view kPrefix = "thing:";
constexpr std::string_view kLodgerPrefix = "lodger:";
constexpr engine::Point kChest{0, 20};
constexpr double kJourneySeconds = 60;
constexpr double kDoorSeconds = 1; // while it opens, it takes all touches

} // namespace

HouseMapObject* findThing(std::string_view name)
{
    const HouseMapLayer* room = StageHouse::g_stageHouse ? StageHouse::g_stageHouse->mapLayer() : nullptr;
    if (!room || !name.starts_with(kPrefix))
        return nullptr;
    const HouseObject* kind = HouseMgr::instance()->getObject(std::string(name.substr(kPrefix.size())));
    // Stays null for an unknown code, as no node is looked up then.
    HouseMapObject* thing = nullptr;
    if (kind)
        room->getObjectNode(kind->id, thing);
    return thing;
}

engine::Point placeOnScreen(const HouseMapObject& thing)
{
    // What hangs is hit by its picture, what stands by its tile.
    const Node* top = thing.isOfType("HOUSE_WALL_DECO") ? thing.getEditUiPosNode() : nullptr;
    // With the node at (0, 80) the finger goes to (0, 40), halfway from the thing's origin.
    // Without that node it is the origin itself.
    return thing.toWorld(top ? top->position() / 2 : Point());
}

HouseResident* findLodger(std::string_view name)
{
    if (!name.starts_with(kLodgerPrefix))
        return nullptr;
    name.remove_prefix(kLodgerPrefix.size());
    // The first match wins. Lodgers that are hidden, not running or still without their info are
    // passed over, even if the name would fit.
    for (HouseResident* lodger : HouseResidentMgr::instance()->getHouseResidents())
        if (lodger->isRunning() && lodger->isShown() && lodger->info() && lodger->info()->name == name)
            return lodger;
    return nullptr;
}

engine::Point placeOnScreen(const HouseResident& lodger)
{
    return lodger.toWorld(kChest);
}

bool enterHouse(std::int64_t owner)
{
    HouseMgr::instance()->m_returnToFarm = false;
    HouseMgr::instance()->moveStage(owner);
    // The map layer is compared by a real user id, so 0 has to become the player's own before the
    // waiting starts.
    const std::int64_t wanted = owner != 0 ? owner : EnvMgr::instance()->userId;
    // Reads the stage anew at each look, since the move may replace it. All conditions must hold
    // in the same look.
    const auto isThere = [wanted] {
        StageHouse* stage = StageHouse::g_stageHouse;
        const HouseHUD* hud = stage ? stage->houseHUD() : nullptr; // it comes after the title of a visit
        return hud && hud->isVisible() && stage->mapLayer() && stage->mapLayer()->m_userId == wanted &&
               !stage->isLoading();
    };
    const bool hasArrived = playing::until(isThere, kJourneySeconds);
    // Waited out even after a failed journey; the result was settled before it.
    playing::wait(kDoorSeconds);
    return hasArrived;
}

bool offerThing(const std::string& code, engine::Point place)
{
    StageHouse* stage = StageHouse::g_stageHouse;
    const HouseObject* kind = HouseMgr::instance()->getObject(code);
    HouseMapObject* thing = stage && kind ? stage->addMapObject(true, kind, place) : nullptr;
    if (thing)
        stage->setFocusedLayer(thing);
    return thing;
}

} // namespace host
