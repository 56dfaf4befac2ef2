#include "Events/EventBoardNPC.h"

#include "Base/EnvMgr.h"
#include "Base/STR.h"
#include "Base/ScreenLog.h"
#include "Data/FileMgr.h"
#include "Events/EventMgr.h"
#include "Events/OrderEvents.h"
#include "Farm/Stage.h"
#include "Farm/farmMap.h"
#include "Inventory/InventoryMgr.h"
#include "Map/MapLayer.h"
#include "MapObjects/BuildingUnlockInfoUI.h"
#include "MapObjects/MapObject.h"
#include "MapObjects/ObjectBalloon.h"
#include "MapObjects/ObjectTalkbox.h"
#include "Orders/OrderAsk.h"
#include "Ranking/RankingEvent.h"
#include "Toolkit/InfoUI.h"
#include "Toolkit/NodeUtil.h"
#include "Toolkit/SimpleTimer.h"
#include "Tutorial/TutorialMgr.h"
#include "engine/Clock.h"

#include <cmath>

namespace {

constexpr int kUnlockLevel = 9;
constexpr Size kSize{100, 70};
constexpr Point kFromRoutePoint{-15, 20};
constexpr Point kNewMarkPlace{0, 73};
constexpr Point kThoughtPlace{0, 80};
constexpr Point kTalkBoxOffset{-82, 10};
constexpr int kNewMarkTag = 0;
constexpr int kTalkBoxZ = 10'000'000;
constexpr int kOrdersPerRow = 1000;
constexpr long kReachInTiles = 10;
constexpr int kDecisiveHit = 3;
constexpr float kThoughtSeconds = 4;
constexpr float kBetweenThoughtsSeconds = 2;
constexpr const char* kIdles[] = {"idle", "idle2", "idle3"};
constexpr const char* kThoughtTimer = "EventBoardNPC";
constexpr const char* kRankingShownFile = "ranking_event_shown";

bool isAtHome()
{
    return EnvMgr::instance()->isOwnHome();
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

EventBoardNPC::EventBoardNPC() = default;
EventBoardNPC::~EventBoardNPC() = default;

bool EventBoardNPC::initWithTopNode(Node* topNode)
{
    const MapLayer* map = farmMap();
    if (!map) {
        logAssert("EventBoardNPC init error.");
        return false;
    }
    if (!Actor::initWithTopNode(topNode))
        return false;
    insertAction("idle", call([this] { animateIdle(); }));
    insertAction("click", call([this] { animateClick(); }));
    setSize(kSize);
    m_idlePoint = map->getEventBoardPoint(MapLayer::EVENTBOARD_IDLE) + kFromRoutePoint;
    setPosition(m_idlePoint);
    return true;
}

void EventBoardNPC::setBoard(MapObject* board)
{
    m_board = board;
}

void EventBoardNPC::onExit()
{
    Actor::onExit();
    SimpleTimer::instance()->removeTimer(kThoughtTimer);
    if (m_player)
        m_player->onEnd({});
}

void EventBoardNPC::setState()
{
    const bool isBusy = runningEvent();
    setVisible(isBusy || g_justFinish);
    if (!isVisible())
        hideTalkBox();
    else if (isBusy)
        showMarks();
    else if (!m_talkBox)
        showJustFinishBox();
}

void EventBoardNPC::setEventFinish()
{
    g_justFinish = true;
    showJustFinishBox();
}

// --- Standing about ----------------------------------------------------------------------------------------

void EventBoardNPC::idle()
{
    removeAllPath();
    insertPath({.m_actionName = "idle", .m_targetPos = m_idlePoint});
    startPath();
}

void EventBoardNPC::animate(const std::string& sequence)
{
    m_player->run(sequence);
    m_player->onEnd([this] { randomIdle(); });
}

void EventBoardNPC::animateIdle()
{
    animate("idle");
    showMarks();
}

void EventBoardNPC::randomIdle()
{
    const char* drawn = kIdles[Random::below(std::size(kIdles))];
    animate(m_player->has(drawn) ? drawn : "idle");
}

// --- Balloons ----------------------------------------------------------------------------------------------

void EventBoardNPC::showMarks()
{
    const EventInfo* event = runningEvent();
    if (!isAtHome() || !event || event->eventId == m_markedEventId || isTalking())
        return;
    removeMarks();
    m_markedEventId = event->eventId;
    if (FileMgr::instance()->loadEventBoardTag() == std::to_string(event->eventId))
        showItemBox();
    else if (!isRankingShown(event->eventId))
        showNewMark();
}

void EventBoardNPC::removeMarks()
{
    m_markedEventId = 0;
    removeChildByTag(kNewMarkTag);
    SimpleTimer::instance()->removeTimer(kThoughtTimer);
    if (m_itemBalloon)
        m_itemBalloon->setVisible(false);
}

void EventBoardNPC::showNewMark()
{
    if (ResidentReward* mark = ResidentReward::over(this, kNewMarkPlace, "m_employNotice is nullptr.")) {
        mark->setTag(kNewMarkTag);
        mark->open();
    }
}

void EventBoardNPC::showItemBox()
{
    if (showsRankingResults())
        return;
    if (!m_itemBalloon) {
        const auto balloon = ObjectBalloon::createFromUIFile<OrderAsk>("npc_talk_think_item");
        if (!balloon)
            return logAssert("Error");
        balloon->setPosition(kThoughtPlace);
        addChild(balloon);
        m_itemBalloon = balloon.get();
    }
    m_itemBalloon->setVisible(true);
    m_itemBalloon->playByImageName("random_box.png");
    SimpleTimer::instance()->addTimer(
        this, kThoughtSeconds, [this] { hideItemBox(); }, kThoughtTimer);
}

void EventBoardNPC::hideItemBox()
{
    if (m_itemBalloon)
        m_itemBalloon->setVisible(false);
    SimpleTimer::instance()->addTimer(
        this, kBetweenThoughtsSeconds, [this] { showItemBox(); }, kThoughtTimer);
}

void EventBoardNPC::showJustFinishBox()
{
    if (!g_justFinish || !isAtHome() || !parent() || isTalking())
        return;
    if (!m_talkBox) {
        const auto box = ObjectTalkbox::createFromUIFile("resident_talkbox");
        if (!box) {
            ScreenLog::instance()->trace("ObjectTalkbox creation failure.");
            return;
        }
        box->hideOnTouch = false;
        parent()->addChild(box, kTalkBoxZ + static_cast<int>(getTilePosition().y) * kOrdersPerRow);
        m_talkBox = box;
    }
    // The talk box stands where her balloons do, and these are about the event that is over.
    removeMarks();
    m_talkBox->setPosition(m_idlePoint + kTalkBoxOffset);
    m_talkBox->setVisible(true);
    m_talkBox->show(STR::get("EVENT_BOARD_ENDED"));
}

bool EventBoardNPC::isTalking() const
{
    return m_talkBox && m_talkBox->isVisible();
}

void EventBoardNPC::hideTalkBox()
{
    if (m_talkBox)
        m_talkBox->setVisible(false);
}

// --- Touches -----------------------------------------------------------------------------------------------

Point EventBoardNPC::getTilePosition() const
{
    const MapLayer* map = farmMap();
    return map ? map->tileUnder(position()) : Point{};
}

bool EventBoardNPC::isSelected(Point world)
{
    m_selectionPriority = 0;
    if (!Stage::g_stage)
        return false;
    const Point away = Stage::g_stage->touchedTilePos() - getTilePosition();
    if (std::lround(std::abs(away.x) + std::abs(away.y) / 2) > kReachInTiles)
        return false;
    const bool isOnTalkBox = isTalking() && NodeUtil::getSelected(m_talkBox, world, nullptr);
    if (!isOnTalkBox && !(m_bound && m_bound->hit(world)))
        return false;
    m_selectionPriority = kDecisiveHit;
    return true;
}

bool EventBoardNPC::pbTouchEnded(Touch* touch)
{
    if (isSelected(touch->location()))
        handleTouch();
    return false;
}

void EventBoardNPC::handleTouch()
{
    if (m_board)
        m_board->bounce();
    if (!isAtHome())
        return animateClick();

    if (Node* mark = childByTag(kNewMarkTag)) {
        removeChild(mark);
        showItemBox();
    }
    if (InventoryMgr::instance()->getLevel() < kUnlockLevel) {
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
    hideTalkBox();
    // The next event may have begun before the player came.
    setVisible(runningEvent());
    showMarks();
    TutorialMgr::playCutscene("FINISH_EVENTBOARD", "event_cutscene/finish_eventboard_%s.json", true);
    g_justFinish = false;
}

void EventBoardNPC::openEventScreen()
{
    Stage* stage = Stage::g_stage;
    if (EventMgr::instance()->getValidAnyOrderCountEvent()) {
        stage->openEventBoardUI();
    } else if (const EventInfo* ranking = runningEvent()) {
        markRankingShown(ranking->eventId);
        stage->openRankingUI();
    } else if (const auto info = InfoUI::createFromUIFile(true); info && m_board) {
        info->show(stage->mapLayer()->getObjectPosOnLayer(m_board.get()), STR::get("EVENT_BOARD_OFF"));
    }
}

bool EventBoardNPC::isRankingShown(int eventId)
{
    return FileMgr::instance()->loadFile(kRankingShownFile) == std::to_string(eventId);
}

void EventBoardNPC::markRankingShown(int eventId)
{
    FileMgr::instance()->saveFile(kRankingShownFile, std::to_string(eventId));
}
