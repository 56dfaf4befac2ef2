/*
 * Handles the puzzle's board on the farm: its placing, the balloon that calls the player, the
 * camera move that introduces it, and the touch that opens the puzzle. The tutorial step, kept in
 * the event and reported to the server by reach(), decides whether a touch first tries the opening
 * scene. The balloon is held weakly and tested before use.
 */
#include "MiniEvents/PuzzleEventObject.h"

#include "Base/EnvMgr.h"
#include "Base/STR.h"
#include "Base/fillText.h"
#include "Comm/Comm.h"
#include "Events/EventMgr.h"
#include "Farm/Stage.h"
#include "Inventory/InventoryMgr.h"
#include "Map/MapLayer.h"
#include "MapObjects/ObjectBalloon.h"
#include "MiniEvents/PuzzleEvent.h"
#include "Toolkit/InfoUI.h"
#include "Tutorial/TutorialMgr.h"

#include <utility>

namespace {

constexpr Point kBalloonPlace{0, 80};
constexpr float kZoomOnIt = 0.4f;

// Steps of the event's tutorial
constexpr int kShown = 101;
constexpr int kIntroduced = 201;

void reach(PuzzleEvent& event, int step)
{
    event.updateTutorial(step);
    Comm::instance()->eventTutorialUpdate(event.eventId, step);
}

} // namespace

void PuzzleEventObject::settleAt(Point tile, std::int64_t now)
{
    m_regTime = now;
    setTilePos(static_cast<int>(tile.x), static_cast<int>(tile.y));
    setSelected(false);
    resetMovable();
    onPlaced();
}

void PuzzleEventObject::showAlarm(bool on)
{
    if (!EnvMgr::instance()->isOwnHome())
        return;
    if (!on) {
        // The member is cleared along with the removal, so a later call can put up a new balloon.
        if (const auto balloon = std::exchange(m_alarm, nullptr))
            balloon->removeFromParent();
        return;
    }
    // One balloon at a time: repeated gains leave the present one alone.
    if (m_alarm)
        return;
    m_alarm = ResidentReward::over(this, kBalloonPlace, "m_notice creation failure.");
    if (m_alarm)
        m_alarm->open();
}

void PuzzleEventObject::moveCamera(float seconds)
{
    PuzzleEvent* event = EventMgr::instance()->getValidPuzzleEvent();
    // All three are tested before the view changes, so step 101 is reported only when the camera
    // has really been sent there.
    if (!event || !mapLayer() || !parent())
        return;
    mapLayer()->setZoom(kZoomOnIt);
    mapLayer()->centerToNode(parent()->toWorld(position()), {}, 0, seconds);
    reach(*event, kShown);
}

// --- Touches -----------------------------------------------------------------------------------------------

bool PuzzleEventObject::isMovable()
{
    return EnvMgr::instance()->isEditMode();
}

void PuzzleEventObject::onTouched(Touch*)
{
    bounce();
    PuzzleEvent* event = EventMgr::instance()->getValidPuzzleEvent();
    if (!EnvMgr::instance()->isOwnHome() || !event)
        return;
    // A player at level 12 with a required 15 gets a hint that names 15. Returning here leaves
    // both the tutorial step and the balloon as they are.
    if (InventoryMgr::instance()->getLevel() < event->conditionLevel) {
        if (const auto info = InfoUI::createFromUIFile(true); info && mapLayer())
            info->show(mapLayer()->getObjectPosOnLayer(this),
                       fillText(STR::get("UNLOCK_LEVEL_INDICATE"), {event->conditionLevel}));
        return;
    }
    // Step 101 from moveCamera() is below 201, so having been shown the board does not count as
    // having been introduced.
    const bool isNew = event->getTutorialStep() < kIntroduced;
    if (isNew)
        reach(*event, kIntroduced); // also if he knows the scene from an earlier event
    // The window opens directly on later touches, and also on the first if the scene does not
    // start, so no touch that gets this far is left without effect.
    if (!isNew || !TutorialMgr::playCutscene("OPEN_PUZZLE", "event_cutscene/open_puzzle_%s.json"))
        Stage::g_stage->openPuzzleEventUI();
    showAlarm(false);
}
