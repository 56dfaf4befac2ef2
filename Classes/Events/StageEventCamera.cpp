// The stage: the camera shows the player one event that is new to him.
#include "Farm/Stage.h"

#include "Base/EnvMgr.h"
#include "Battle/BattleCombatEvent.h"
#include "Battle/BattleCombatMgr.h"
#include "Data/FileMgr.h"
#include "EventBuilding/EventBuildingEvent.h"
#include "Events/EventMgr.h"
#include "Events/EventPresences.h"
#include "Inventory/InventoryMgr.h"
#include "Map/MapLayer.h"
#include "Market/RoadsideShopUI.h"
#include "MiniEvents/PuzzleEvent.h"
#include "Modes/isPlayerFree.h"
#include "Mystery/GachaItemMixEvent.h"
#include "Mystery/GachaItemMixEventMgr.h"
#include "Shops/SecretShopEvent.h"
#include "Shops/SecretShopMgr.h"
#include "Shops/SecretShopNPC.h"

namespace {

// Holds for the building, the secret shop, the puzzle, the raid and the item mix. The package and
// welcome walkers are shown at any level.
constexpr int kLeastLevel = 8;
// The comparison is strict: step 100 still counts as not shown, 101 as shown.
constexpr int kLastStepBeforeCamera = 100;
constexpr float kCloseUpZoom = 0.4f;
constexpr float kMoveSeconds = 1;
constexpr const char* kWaitForPlayer = "moveEventCamera";

// What showNextEvent() did. It decides whether showUnlockHouse() follows after the move, at once
// or not at all.
enum class Camera
{
    HasNothingToShow,
    Moves,
    GivesUp ///< and nothing follows
};

// No event counts as not shown, so callers that want a new one must test for null themselves, as
// isNew() does.
bool wasShown(const EventTutorial* event)
{
    return event && event->getTutorialStep() > kLastStepBeforeCamera;
}

/// Building, secret shop, package and welcome missions count as one: to have seen one is to have seen all.
bool wasAGuestShown(const EventMgr& events)
{
    // A marker file counts only while its event is valid, so one left by an earlier event does not
    // by itself hide a new guest of another kind.
    const SecretShopEvent* shop = events.getValidSecretShopEvent();
    const FileMgr* files = FileMgr::instance();
    return wasShown(events.getValidEventBuildingEvent()) || (shop && shop->cameraMoveDone) ||
           (events.getValidTargetPackageEvent() && files->isExist("", EventPresences::kPackageShownFile)) ||
           (events.getValidWelcomeMissionEvent() && files->isExist("", EventPresences::kWelcomeShownFile));
}

// A shortcut that spares the wait and the search. It needs the puzzle, the raid and the item mix
// to be valid and shown; when one of them is absent it is false, and showNextEvent() has to find
// out that nothing is left.
bool wasAllShown(const EventMgr& events)
{
    return wasAGuestShown(events) && wasShown(events.getValidPuzzleEvent()) &&
           wasShown(events.getValidBattleCombatEvent()) && wasShown(events.getValidGachaItemMixEvent());
}

/// False while he is not on the map.
bool showWalker(MapLayer& map, const Node* walker, const char* marker)
{
    if (!walker)
        return false;
    map.setZoom(kCloseUpZoom);
    map.centerToNode(map.getMap()->toWorld(walker->position()), {}, 0, kMoveSeconds);
    // Written only when the camera moves, so a walker who is not on the map yet is tried again at
    // the next call.
    FileMgr::instance()->saveFile(marker, "1");
    return true;
}

/// The order of the cases is that in which the events are introduced.
Camera showNextEvent(const EventMgr& events, MapLayer* map, EventPresences& onMap)
{
    const int level = InventoryMgr::instance()->getLevel();
    const bool hasLevel = level >= kLeastLevel;
    // Includes the test of map for null, so the cases below must check this before they use map.
    const bool mayShowGuest = map && !wasAGuestShown(events);
    const auto isNew = [hasLevel](const EventTutorial* event) {
        return hasLevel && event && !wasShown(event);
    };

    if (const EventBuildingEvent* event = events.getValidEventBuildingEvent();
        event && mayShowGuest && hasLevel) {
        // Kept in the farm's state as well as used here. The cast gives null when the object is
        // absent or is no event building.
        onMap.eventBuilding =
            dynamic_cast<EventBuilding*>(map->getMapObjectByObjectId(event->buildingObjectId));
        if (onMap.eventBuilding)
            onMap.eventBuilding->moveCamera(kMoveSeconds);
        return Camera::Moves;
    }
    if (SecretShopNPC* keeper = SecretShopMgr::instance()->npc();
        keeper && events.getValidSecretShopEvent() && mayShowGuest && hasLevel) {
        keeper->moveCamera(kMoveSeconds);
        return Camera::Moves;
    }
    // If the walker is absent, showWalker() answers false and the search goes on with the next
    // case.
    if (events.getValidTargetPackageEvent() && mayShowGuest &&
        showWalker(*map, onMap.packageEventNPC, EventPresences::kPackageShownFile))
        return Camera::Moves;
    if (isNew(events.getValidPuzzleEvent())) {
        // The puzzle is due but its object is not there: the search stops, and the events after it
        // are not tried either.
        if (!onMap.puzzleEventObject)
            return Camera::GivesUp;
        onMap.puzzleEventObject->moveCamera(kMoveSeconds);
        return Camera::Moves;
    }
    if (const BattleCombatEvent* raid = events.getValidBattleCombatEvent();
        isNew(raid) && level >= raid->level) { // or he would be shown what he cannot enter yet
        BattleCombatMgr::instance()->moveCamera(kMoveSeconds);
        return Camera::Moves;
    }
    if (isNew(events.getValidGachaItemMixEvent())) {
        GachaItemMixEventMgr::instance()->moveCamera(kMoveSeconds);
        return Camera::Moves;
    }
    if (events.getValidWelcomeMissionEvent() && mayShowGuest &&
        showWalker(*map, onMap.welcomeMissionNPC, EventPresences::kWelcomeShownFile))
        return Camera::Moves;
    return Camera::HasNothingToShow;
}

} // namespace

// Shows at most one event per call, then hands over to showUnlockHouse(). While the stage is busy
// it schedules itself and starts again from the top, so all conditions are tested afresh.
void Stage::moveEventCamera()
{
    const EventMgr& events = *EventMgr::instance();
    if (!EnvMgr::instance()->isOwnHome() || wasAllShown(events)) {
        unschedule(kWaitForPlayer);
        return showUnlockHouse();
    }
    // Waits while the stage loads, or while the player is busy. A screen found by
    // checkStartHomeOpenUI() ends the second kind of wait instead of prolonging it, because the
    // check below then drops the camera move.
    const auto mustWait = [this] { return isLoading() || (!isPlayerFree(*this) && !checkStartHomeOpenUI()); };
    // The callback runs after this call has returned, so it takes a copy of mustWait. The fixed
    // key lets the other paths end the waiting.
    if (mustWait())
        return schedule(kWaitForPlayer, everyFrame(), [=, this](float) {
            if (!mustWait())
                moveEventCamera();
        });
    // The call may come from the scheduled callback, which would otherwise run again in the next
    // frame.
    unschedule(kWaitForPlayer);
    if (checkStartHomeOpenUI())
        return;

    const Camera camera = showNextEvent(events, m_mapLayer, farmState<EventPresences>());
    // After a move the house waits until the camera has arrived, one second later. GivesUp matches
    // neither branch, so the chain ends there.
    if (camera == Camera::Moves)
        continueWith(&Stage::moveEventCameraEnd, kMoveSeconds);
    else if (camera == Camera::HasNothingToShow)
        showUnlockHouse();
}

void Stage::moveEventCameraEnd()
{
    showUnlockHouse();
}

// Looks at the direct children of the stage: a screen that demands an answer, or the roadside
// shop, takes precedence over the camera.
bool Stage::checkStartHomeOpenUI() const
{
    return std::ranges::any_of(children(), [](const Ref<Node>& child) {
        const auto* screen = dynamic_cast<const UILayer*>(child.get());
        return screen && (screen->mustBeAnswered() || dynamic_cast<const RoadsideShopUI*>(screen));
    });
}
