/*
 * Decides what the guest shows and what a tap on him does, from the event that is on and from four
 * small files that remember the chapters the player has seen. idle() and showItemBox() choose
 * between a thought of the item, a notice and nothing. handleTouch() passes a tap on to the
 * running goal, the result or the farewell, and marks the chapter as seen, which changes what is
 * shown next.
 */
#include "Ranking/ContributionNPC.h"

#include "Base/EnvMgr.h"
#include "Data/FileMgr.h"
#include "Events/EventMgr.h"
#include "Farm/Stage.h"
#include "Inventory/InventoryMgr.h"
#include "Map/MapLayer.h"
#include "MapObjects/ObjectBalloon.h"
#include "MapObjects/UnlockInfoUI.h"
#include "Ranking/ContributionEvent.h"
#include "Ranking/ContributionMgr.h"
#include "Tutorial/TutorialMgr.h"

namespace {

constexpr Point kHintPlace{0, 60};

// Each file names the last event of which the player has seen that.
constexpr const char* kStarted = "UserClickedContributionStart";
constexpr const char* kAchieved = "UserClickedContributionAchieve";
constexpr const char* kFinished = "UserClickedContributionFinish";
constexpr const char* kRankingShown = "contribution_ranking_shown";

// Only the same id counts as seen, so the mark of an earlier event leaves the chapter open for a
// new one.
bool hasSeen(const char* chapter, int eventId)
{
    return FileMgr::instance()->loadFile(chapter) == std::to_string(eventId);
}

void markSeen(const char* chapter, int eventId)
{
    FileMgr::instance()->saveFile(chapter, std::to_string(eventId));
}

bool isReachedUnseen(const ContributionEvent& goal)
{
    return goal.globalCount >= goal.totalGoal && !hasSeen(kAchieved, goal.eventId);
}

/// False when the player knows the scene from an earlier event.
bool tellAchieved(const ContributionEvent& goal)
{
    // The start is marked as well: a player whose first tap comes after the goal was reached would
    // otherwise get the opening scene on his next tap.
    markSeen(kStarted, goal.eventId);
    markSeen(kAchieved, goal.eventId);
    return TutorialMgr::playCutscene("ACHIEVE_CONTRIBUTION", "event_cutscene/achieve_contribution_%s.json");
}

/// The same; it ends with the goal's screen.
bool tellStarted(const ContributionEvent& goal)
{
    if (hasSeen(kStarted, goal.eventId))
        return false;
    markSeen(kStarted, goal.eventId);
    return TutorialMgr::playCutscene("UNLOCK_CONTRIBUTION", "event_cutscene/start_contribution_%s.json");
}

} // namespace

bool ContributionNPC::hasLeft(int eventId)
{
    return hasSeen(kFinished, eventId);
}

Point ContributionNPC::findPlace(const MapLayer& map) const
{
    return map.getContributionPoint(MapLayer::CONTRIBUTION_IDLE);
}

// --- What he shows -----------------------------------------------------------------------------------------

void ContributionNPC::idle()
{
    StandingGuest::idle();
    hideNotice();
    hideTalkBox();
    const EventInfo* result = EventMgr::instance()->getValidContributionViewEvent();
    if (EventMgr::instance()->getValidContributionEvent())
        return showItemBox();
    stopThinking();
    if (result && !hasSeen(kRankingShown, result->eventId))
        showNotice();
}

// The item appears only when the start has been seen and no reached goal waits to be told.
// Otherwise the thought gives way to a notice, which has an icon of its own for a reached goal.
void ContributionNPC::showItemBox()
{
    const ContributionEvent* goal = EventMgr::instance()->getValidContributionEvent();
    if (goal && !isReachedUnseen(*goal) && hasSeen(kStarted, goal->eventId)) {
        hideNotice();
        if (ObjectBalloon* thought = think())
            thought->play(goal->itemCode);
        return;
    }
    stopThinking();
    if (goal)
        showNotice(isReachedUnseen(*goal) ? "friendship_point_icon.png" : "");
}

// --- Touches -----------------------------------------------------------------------------------------------

void ContributionNPC::handleTouch()
{
    animateClick();
    if (!EnvMgr::instance()->isOwnHome())
        return;
    hideNotice();
    hideTalkBox();
    if (EventMgr::instance()->getValidContributionEvent()) {
        collect();
    } else if (const EventInfo* result = EventMgr::instance()->getValidContributionViewEvent()) {
        markSeen(kRankingShown, result->eventId);
        Stage::g_stage->openContributionUI();
    } else {
        takeLeave();
    }
}

void ContributionNPC::collect()
{
    // There is no null check here, so this may be called only while a goal is running, as
    // handleTouch() makes sure.
    const ContributionEvent& goal = *EventMgr::instance()->getValidContributionEvent();
    if (InventoryMgr::instance()->getLevel() < goal.conditionLevel) {
        UnlockInfoUI::show(goal.conditionLevel, this, kHintPlace);
    } else if (isReachedUnseen(goal) ? !tellAchieved(goal) : !tellStarted(goal)) {
        // Reached only when no scene was played, because its chapter was already seen or the scene
        // is known from an earlier event.
        Stage::g_stage->openContributionUI();
    }
    // The marks may have changed just now, so the notice can give way to the item at once.
    showItemBox();
}

/// Once all is over. If the goal was reached in the meantime, he tells of that first.
void ContributionNPC::takeLeave()
{
    ContributionMgr* event = ContributionMgr::instance();
    const int eventId = event->eventId();
    // The stored id may be that of the ranking period; the cast then gives null and the farewell
    // follows directly.
    const auto* goal = dynamic_cast<ContributionEvent*>(EventMgr::instance()->getEventById(eventId));
    if (goal && isReachedUnseen(*goal) && tellAchieved(*goal))
        return;
    // The id was copied above because reset() sets it to 0. It also takes this guest off the map,
    // so what follows uses none of his members.
    event->reset();
    if (hasLeft(eventId))
        return;
    markSeen(kFinished, eventId);
    TutorialMgr::playCutscene("FINISH_CONTRIBUTION", "event_cutscene/finish_contribution_%s.json");
}
