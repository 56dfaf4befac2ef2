/*
 * Keeps the robot on the player's own farm in step with the raid event, and opens the raid's
 * screens. refreshEvent() compares the robot on the map with the event's current landing, lets the
 * old one go, brings the new one and sets a timer for the next look. An open screen holds the old
 * robot in place, so the closing of the last screen leads back to refreshEvent(). After a battle,
 * sendBattleCombatEnd() sets m_isEndPending, onBattleCombatEnd() asks for the event again, and
 * onUserEventGet() clears the flag and ends the player's wait.
 */
#include "Battle/BattleCombatMgr.h"

#include "Base/EnvMgr.h"
#include "Base/STR.h"
#include "Battle/BattleCombatEvent.h"
#include "Battle/BattleCombatLobbyUI.h"
#include "Battle/BattleCombatObject.h"
#include "Battle/BattleCombatOpenPopupUI.h"
#include "Battle/BattleCombatResidentMgr.h"
#include "Battle/BattleCombatResultPopupUI.h"
#include "Battle/BattleCombatUI.h"
#include "Battle/BattleRankingEvent.h"
#include "Comm/Comm.h"
#include "Events/EventMgr.h"
#include "Farm/StageLayout.h"
#include "Farm/farmMap.h"
#include "Inventory/InventoryMgr.h"
#include "Map/MapLayer.h"
#include "MiniEvents/ComposeEventMgr.h"
#include "Toolkit/InfoUI.h"
#include "Toolkit/MsgBox.h"
#include "Toolkit/SimpleTimer.h"
#include "Toolkit/UILayer.h"
#include "Toolkit/isAnyOf.h"

#include <utility>

namespace {

// One name for one timer: refreshEvent() removes it before adding it again, so looks do not pile
// up.
constexpr const char* kNextLook = "refreshBattleCombatEvent";
// Up to this step a player gets the camera move and the balloon even when he has no battles left.
// A tap on the robot takes him to step 201, which ends both.
constexpr int kLastStepBeforeFight = 200;
/// How long after a robot has gone, and no other is known, it asks again.
constexpr std::int64_t kBetweenQuestions = 60;

BattleCombatEvent* runningRaid()
{
    return EventMgr::instance()->getValidBattleCombatEvent();
}

bool isRobotHere()
{
    const BattleCombatEvent* raid = runningRaid();
    return raid && raid->robotEnabled();
}

// Null without a stage as well, so callers need to test only the result.
template <class Screen>
Screen* shown()
{
    return Stage::g_stage ? Stage::g_stage->shown<Screen>() : nullptr;
}

// While this is true, refreshEvent() neither sends a robot away nor asks for the next one.
bool isScreenOpen()
{
    return shown<BattleCombatOpenPopupUI>() || shown<BattleCombatLobbyUI>() || shown<BattleCombatUI>() ||
           shown<BattleCombatResultPopupUI>();
}

} // namespace

// --- The robot on the farm ---------------------------------------------------------------------------------

void BattleCombatMgr::refreshEvent(bool quiet)
{
    if (!EnvMgr::instance()->isOwnHome() || !farmMap())
        return;
    BattleCombatEvent* raid = runningRaid();
    const bool isHere = isRobotHere();
    // A robot is known by the landing number that bringRobot() gave it, not by its kind. With
    // landing 3 on the map and 4 in the event, it is replaced even if both are the same robot.
    const bool isAnother = m_robot && raid && m_robot->m_landing != raid->appearance.idx;
    // The exchange empties m_robot before the old robot says goodbye, so the step below finds the
    // place free and can bring the next one in the same call.
    if (m_robot && (!isHere || isAnother) && !isScreenOpen())
        std::exchange(m_robot, nullptr)->bye();
    if (isHere && !m_robot)
        bringRobot(*raid);
    if (isHere && m_robot && !quiet)
        m_robot->hello();

    const std::int64_t now = EnvMgr::instance()->serverNow();
    std::int64_t untilNextLook = EventMgr::instance()->getBattleCombatEventRefreshTime();
    // The last known robot has come and gone, so only the server can tell of another.
    if (raid && !isHere && raid->appearance.appearTime < now && !isScreenOpen()) {
        // An answer that brings no new robot leads here again.
        if (now >= m_nextQuestion) {
            // Set before asking, because the answer comes back here through onUserEventGet() and
            // would otherwise ask again at once. Asked at 1000, it may ask again from 1060; a look
            // at 1020 waits at most 40 seconds more.
            m_nextQuestion = now + kBetweenQuestions;
            Comm::instance()->userEventGet(raid->eventId);
        }
        untilNextLook = std::min(untilNextLook, m_nextQuestion - now);
    }
    SimpleTimer::instance()->removeTimer(kNextLook);
    // The extra second puts the look after the moment it waits for, and turns a wait of 0 into 1.
    // A negative time means that there is nothing to wait for, and no timer is set.
    if (untilNextLook >= 0)
        SimpleTimer::instance()->addTimer(
            Stage::g_stage, static_cast<float>(untilNextLook) + 1, [this] { refreshEvent(false); },
            kNextLook);
}

void BattleCombatMgr::bringRobot(const BattleCombatEvent& raid)
{
    const RobotInfo* info = raid.getRobotInfo(raid.appearance.appearRobotId);
    const auto robot = info ? Actor::load<BattleCombatObject>(info->uiFile) : nullptr;
    // With an unknown robot or a file that does not load, m_robot stays null, and the next refresh
    // tries again.
    if (!robot)
        return;
    robot->m_landing = raid.appearance.idx;
    farmMap()->addObject(robot);
    robot->idle();
    // Has to come before the balloon, which is shown through m_robot. The pointer is weak; the map
    // holds the robot.
    m_robot = robot;
    showBattleCombatObjectReady();
    if (raid.getTutorialStep() <= kLastStepBeforeFight)
        Stage::g_stage->moveEventCamera();
}

BattleCombatObject* BattleCombatMgr::robot() const
{
    return m_robot;
}

void BattleCombatMgr::showBattleCombatObjectReady()
{
    const InventoryMgr* wallet = InventoryMgr::instance();
    const BattleCombatEvent* raid = runningRaid();
    // Below the raid's level the balloon is left as it is. From that level on, step 200 shows it
    // even with a count of 0, while step 201 needs a count above 0.
    if (m_robot && raid && wallet->getLevel() >= raid->level)
        m_robot->showAlarm(raid->getTutorialStep() <= kLastStepBeforeFight ||
                           wallet->getEventShareData(EVENT_SHARE_DATA_5) > 0);
}

// Takes the robot off at once, without the goodbye. The emptied pointer lets refreshEvent() bring
// a new one.
void BattleCombatMgr::removeBattleCombatObject()
{
    if (m_robot)
        m_robot->removeFromParent();
    m_robot = nullptr;
}

void BattleCombatMgr::moveCamera(float seconds)
{
    if (m_robot)
        m_robot->moveCamera(seconds);
}

// Only forgets the state and does not touch the map. An answer that arrives later finds no pending
// end and stops after the refresh, and the next question may be asked at once.
void BattleCombatMgr::clear()
{
    m_robot = nullptr;
    m_isEndPending = false;
    m_nextQuestion = 0;
}

// --- Screens -----------------------------------------------------------------------------------------------

bool BattleCombatMgr::checkEvent(UILayer* screen)
{
    if (isRobotHere())
        return true;
    // If the raid still runs, only this robot's time is over; otherwise the whole event has
    // closed. The screen is held weakly, since it may be gone before the player answers the box.
    MsgBox::show(STR::get(runningRaid() ? "ROBOT_CRASH_TIME_OVER" : "COUPON_EVENT_CLOSE"), MsgBox::OK,
                 [screen = Weak<UILayer>(screen)] {
                     if (screen)
                         screen->close();
                 });
    return false;
}

void BattleCombatMgr::openBattleCombatOpenPopupUI()
{
    if (checkEvent() && Stage::g_stage && !shown<BattleCombatOpenPopupUI>())
        Stage::g_stage->present(BattleCombatOpenPopupUI::createFromUIFile());
}

void BattleCombatMgr::openBattleCombatLobbyUI()
{
    if (checkEvent() && Stage::g_stage && !shown<BattleCombatLobbyUI>())
        Stage::g_stage->present(BattleCombatLobbyUI::createFromUIFile());
}

void BattleCombatMgr::refreshBattleCombatLobbyUI()
{
    if (auto* lobby = shown<BattleCombatLobbyUI>())
        lobby->refresh();
}

void BattleCombatMgr::openBattleCombatCollectionUI(int slot)
{
    const BattleCombatEvent* raid = runningRaid();
    if (!raid || !Stage::g_stage)
        return;
    // Only the supporter's place can be refused here. For an attacker's place the list opens even
    // if nobody is in it.
    if (!BattleCombatResidentMgr::instance()->isEmptyResidentList(slot))
        Stage::g_stage->openBattleCombatCollectionUI(slot, raid->appearance.robotAttributeType, 0);
    else if (const auto* lobby = shown<BattleCombatLobbyUI>())
        InfoUI::say(lobby->getInfoNode(), STR::get("COMPOSE_LAB_ABSENT_SUPPORT"));
}

void BattleCombatMgr::openBattleCombatUI()
{
    if (checkEvent() && Stage::g_stage && !shown<BattleCombatUI>())
        Stage::g_stage->present(BattleCombatUI::createFromUIFile());
}

bool BattleCombatMgr::useSkill()
{
    auto* battle = shown<BattleCombatUI>();
    return battle && battle->useSkill();
}

void BattleCombatMgr::openBattleCombatResultUI(const BattleCombatEvent* record)
{
    if (!record || !Stage::g_stage || shown<BattleCombatResultPopupUI>())
        return;
    if (const auto result =
            BattleCombatResultPopupUI::createFromUIFile(record->appearance.appearRobotHp < 1)) {
        result->setEvent(record);
        Stage::g_stage->presentOnTop(result, stageZ::kGauge);
    }
    // Normally the battle closes along with its result, in onCloseUI(). If no result came up, that
    // never happens, so the battle is closed here.
    auto* battle = shown<BattleCombatUI>();
    if (battle && !shown<BattleCombatResultPopupUI>())
        battle->close(); // nothing else would
    // Covers the result until onUserEventGet() takes it away. If nothing was sent, there is no
    // answer to wait for.
    if (m_isEndPending)
        Stage::g_stage->showPacketLoading();
}

void BattleCombatMgr::closeBattleCombatResultUI()
{
    if (auto* result = shown<BattleCombatResultPopupUI>())
        result->close();
}

void BattleCombatMgr::onCloseUI(UILayer* screen)
{
    const bool isResult = isAnyOf<BattleCombatResultPopupUI>(screen);
    if (auto* battle = isResult ? shown<BattleCombatUI>() : nullptr)
        battle->close();
    // Put off to an action on the stage, so that isScreenOpen() no longer counts the screen that
    // is closing.
    if (isResult || isAnyOf<BattleCombatOpenPopupUI, BattleCombatLobbyUI, BattleCombatUI>(screen))
        Stage::g_stage->run(call([this] { onScreensClosed(); })); // it is still open now
}

void BattleCombatMgr::onScreensClosed()
{
    // With the lobby closed over a popup that is still open, nothing happens yet; the popup's own
    // closing leads here again.
    if (isScreenOpen() || !farmMap() || Stage::g_stage->isLoading())
        return;
    ComposeEventMgr::instance()->updateTutorial();
    showBattleCombatObjectReady();
    // Quiet, so that a robot that stays does not greet after each visit to its screens. One whose
    // time ran out meanwhile leaves now.
    refreshEvent(true);
}

// --- The end of a battle -----------------------------------------------------------------------------------

bool BattleCombatMgr::sendBattleCombatEnd(const BattleCombatEvent& record, std::int64_t playTime, int damage,
                                          int clickCount, int skillActionCount)
{
    // The flag follows what was really sent; after a failure neither the result screen nor
    // onUserEventGet() treats an answer as outstanding.
    m_isEndPending =
        Comm::instance()->battleCombatEnd(record, playTime, damage, clickCount, skillActionCount);
    if (m_isEndPending)
        Comm::instance()->flush();
    return m_isEndPending;
}

void BattleCombatMgr::onBattleCombatEnd()
{
    if (const BattleCombatEvent* raid = runningRaid())
        Comm::instance()->userEventGet(raid->eventId);
    else
        onUserEventGet(); // there is nothing more to ask for
}

void BattleCombatMgr::onUserEventGet()
{
    refreshEvent(false);
    // Answers to the questions of refreshEvent() end here. Only the first one after a sent battle
    // goes on, as the exchange clears the flag.
    if (!std::exchange(m_isEndPending, false))
        return;
    if (Stage::g_stage)
        Stage::g_stage->hidePacketLoading();
    BattleRankingEvent* ranking = EventMgr::instance()->getValidBattleRankingEvent();
    const BattleCombatEvent* raid = runningRaid();
    if (!ranking || !raid)
        return;
    // The fresh total has to be in place before check() decides about the notice.
    ranking->score = raid->totalDamage;
    if (ranking->check() && Stage::g_stage)
        Stage::g_stage->showEventBoardNotice("BATTLECOMBAT");
}
