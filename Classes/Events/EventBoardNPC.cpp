/*
 * Decides when the crier by the event board is seen, which balloon or talk box she has, and what a
 * tap on her opens. One running event is chosen for her, and her visibility, her marks and the
 * screen that she opens follow from it. When an event ends, the shared g_justFinish keeps her
 * there until a tap lets her say farewell. The id of the marked event is remembered, so showMarks
 * can be called again and again without building the same balloon anew.
 */
#include "Events/EventBoardNPC.h"

#include "Base/EnvMgr.h"
#include "Base/STR.h"
#include "Data/FileMgr.h"
#include "Events/EventMgr.h"
#include "Events/OrderEvents.h"
#include "Farm/Stage.h"
#include "Inventory/InventoryMgr.h"
#include "Map/MapLayer.h"
#include "MapObjects/BuildingUnlockInfoUI.h"
#include "MapObjects/MapObject.h"
#include "MapObjects/ObjectBalloon.h"
#include "MapObjects/ObjectTalkbox.h"
#include "Ranking/RankingEvent.h"
#include "Toolkit/InfoUI.h"
#include "Toolkit/NodeUtil.h"
#include "Tutorial/TutorialMgr.h"

namespace {

// The level itself is enough: a player at level 9 is let in.
constexpr int kUnlockLevel = 9;
constexpr Point kFromRoutePoint{-15, 20};
constexpr Point kNewMarkPlace{0, 73};
constexpr const char* kRankingShownFile = "ranking_event_shown";

bool isAtHome()
{
    return EnvMgr::instance()->isOwnHome();
}

/// She calls nobody whom a tap would not let in.
bool isBoardOpen()
{
    return InventoryMgr::instance()->getLevel() >= kUnlockLevel;
}

bool showsRankingResults()
{
    return EventMgr::instance()->getValidRankingViewEvent();
}

} // namespace

const EventInfo* EventBoardNPC::runningEvent()
{
    const EventMgr* events = EventMgr::instance();
    if (const EventInfo* orders = events->getValidAnyOrderCountEvent())
        return orders;
    if (const EventInfo* ranking = events->getValidRankingEvent())
        return ranking;
    return events->getValidRankingViewEvent();
}

// --- Coming and going --------------------------------------------------------------------------------------

EventBoardNPC::EventBoardNPC() : StandingGuest("EventBoardNPC")
{
    m_noticePlace = kNewMarkPlace;
}

Point EventBoardNPC::findPlace(const MapLayer& map) const
{
    return map.getEventBoardPoint(MapLayer::EVENTBOARD_IDLE) + kFromRoutePoint;
}

void EventBoardNPC::setBoard(MapObject* board)
{
    // The reference is weak and doesn't keep the board alive, so each use tests it first.
    m_board = board;
}

void EventBoardNPC::setState()
{
    const bool isBusy = runningEvent();
    // Without a running event she can only be visible because of g_justFinish, so the last branch
    // below is the one for the end. The test of the talk box there keeps repeated calls from
    // starting it again.
    setVisible(isBusy || g_justFinish);
    if (!isVisible())
        hideTalkBox();
    else if (isBusy)
        showMarks();
    else if (!m_talkBox)
        tellOfTheEnd();
}

void EventBoardNPC::setEventFinish()
{
    // Below the unlock level the flag stays false. A tap would then lead to the unlock info and
    // not to the farewell, so nothing would clear the flag and she would stay.
    g_justFinish = isBoardOpen();
    tellOfTheEnd();
}

// --- Balloons ----------------------------------------------------------------------------------------------

void EventBoardNPC::animateIdle()
{
    StandingGuest::animateIdle();
    showMarks();
}

void EventBoardNPC::showMarks()
{
    const EventInfo* event = runningEvent();
    if (!isAtHome() || !isBoardOpen() || !event || event->eventId == m_markedEventId || isTalking())
        return;
    removeMarks();
    // It must come after removeMarks, which sets the id to 0. Otherwise the guard above would not
    // recognise the event, and each idle animation would build the marks again.
    m_markedEventId = event->eventId;
    // The tag is the event whose cutscene has been started. With the tag "12" and event 12 she
    // thinks of a box; with another tag she shows the notice, unless the ranking of this event has
    // been opened.
    if (FileMgr::instance()->loadEventBoardTag() == std::to_string(event->eventId))
        showItemBox();
    else if (!isRankingShown(event->eventId))
        showNotice();
}

void EventBoardNPC::removeMarks()
{
    m_markedEventId = 0;
    hideNotice();
    stopThinking();
}

void EventBoardNPC::showItemBox()
{
    if (showsRankingResults())
        return;
    if (ObjectBalloon* thought = think())
        thought->playByImageName("random_box.png");
}

void EventBoardNPC::tellOfTheEnd()
{
    if (!g_justFinish || !isAtHome() || isTalking())
        return;
    // This also forgets the marked event, so showMarks can choose afresh after the farewell.
    removeMarks();
    showJustFinishBox();
}

// --- Touches -----------------------------------------------------------------------------------------------

bool EventBoardNPC::isHit(Point world) const
{
    return (isTalking() && NodeUtil::getSelected(m_talkBox, world, nullptr)) || StandingGuest::isHit(world);
}

void EventBoardNPC::handleTouch()
{
    if (m_board)
        m_board->bounce();
    if (!isAtHome())
        return animateClick();

    // A tap counts as having seen the notice, so the thought takes its place before the tap is
    // handled further.
    if (hasNotice()) {
        hideNotice();
        showItemBox();
    }
    if (!isBoardOpen()) {
        if (m_board)
            BuildingUnlockInfoUI::showBeside(m_board);
    } else if (g_justFinish) {
        sayFarewell();
    } else {
        animateClick();
        openEventScreen();
    }
}

void EventBoardNPC::sayFarewell()
{
    // The talk box must go first, because showMarks does nothing while she is talking.
    hideTalkBox();
    // The next event may have begun before the player came.
    setVisible(runningEvent());
    showMarks();
    TutorialMgr::playCutscene("FINISH_EVENTBOARD", "event_cutscene/finish_eventboard_%s.json", true);
    // From now on a tap opens the event screen again, and setState no longer keeps her without an
    // event.
    g_justFinish = false;
}

void EventBoardNPC::openEventScreen()
{
    Stage* stage = Stage::g_stage;
    if (EventMgr::instance()->getValidAnyOrderCountEvent()) {
        stage->openEventBoardUI();
    } else if (const EventInfo* ranking = runningEvent()) {
        // Orders have been ruled out above, so this is a ranking or its results. Storing the id
        // keeps the notice from returning for it.
        markRankingShown(ranking->eventId);
        stage->openRankingUI();
    } else if (const auto info = InfoUI::createFromUIFile(true); info && m_board) {
        info->show(stage->mapLayer()->getObjectPosOnLayer(m_board.get()), STR::get("EVENT_BOARD_OFF"));
    }
}

bool EventBoardNPC::isRankingShown(int eventId)
{
    // The file holds a single id. After ranking 30 has been stored, ranking 31 counts as not
    // shown, and opening it overwrites the 30.
    return FileMgr::instance()->loadFile(kRankingShownFile) == std::to_string(eventId);
}

void EventBoardNPC::markRankingShown(int eventId)
{
    FileMgr::instance()->saveFile(kRankingShownFile, std::to_string(eventId));
}
