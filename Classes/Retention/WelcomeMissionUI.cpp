/*
 * Shows the missions of the running event and pays out their rewards. A row keeps only the id of
 * its mission and looks the mission up at each use, so it holds no pointer when the event ends or
 * its list changes. open() refuses once the player's days are over; after that a clock, run each
 * second, renews the time left and closes the window at zero. Claiming in a row also updates the
 * alarm and the notice of completion on the stage.
 */
#include "Retention/WelcomeMissionUI.h"

#include "Base/ScreenLog.h"
#include "Base/fillText.h"
#include "Base/make_string.h"
#include "Comm/Comm.h"
#include "Events/EventMgr.h"
#include "Events/eventEnd.h"
#include "Farm/Stage.h"
#include "Inventory/ItemInfo.h"
#include "Inventory/RewardLook.h"
#include "Inventory/award.h"
#include "Retention/WelcomeMissionEvent.h"
#include "Retention/WelcomeMissionMgr.h"
#include "Toolkit/TimeUtil.h"

#include <algorithm>

namespace {

constexpr const char* kClock = "time_left";

WelcomeMissionEvent* running()
{
    return EventMgr::instance()->getValidWelcomeMissionEvent();
}

// Null when no event runs or the id is not in this player's list. The pointer leads into the
// event's list, so use it at once and don't keep it.
WelcomeMission* missionOf(int id)
{
    WelcomeMissionEvent* event = running();
    if (!event)
        return nullptr;
    const auto found = std::ranges::find(event->missions(), id, &WelcomeMission::missionId);
    return found == event->missions().end() ? nullptr : &*found;
}

} // namespace

// --- A row -------------------------------------------------------------------------------------------------

void WelcomeMissionCell::setInfo(const WelcomeMission* mission)
{
    // The row then keeps the mission it had before.
    if (!mission)
        return logAssert("info is nullptr or not ready state.");
    m_missionId = mission->missionId;
    show(*mission, WelcomeMissionMgr::instance()->getIconPath(mission),
         fillText(STR::get(mission->missionName), {mission->missionCount}),
         RewardLook::withFace(mission->reward).icon);
    m_badge->setVisible(mission->maxRepeat > 1); // a single reward is no step
}

const EventMission* WelcomeMissionCell::mission() const
{
    return missionOf(m_missionId);
}

bool WelcomeMissionCell::namesGoods(const EventMission& mission) const
{
    // Never true for a mission whose badge is shown: that needs a maxRepeat above 1, this one of
    // exactly 0, and at least one condition.
    return mission.maxRepeat == 0 && !mission.missionCondition.empty();
}

void WelcomeMissionCell::onRewardBtn()
{
    WelcomeMission* mission = missionOf(m_missionId);
    Stage* stage = Stage::g_stage;
    // The tap may come after the event has ended or the reward was claimed, so everything is
    // checked again here.
    if (!mission || !mission->isRewardWaiting() || !stage)
        return;
    // Has to come before the redraw, the alarm and the test for completion below, as they all read
    // the state of the missions and don't wait for the server's reply.
    mission->claim();
    Comm::instance()->welcomeMissionReward(m_missionId);
    letFlyToMailbox(rewardPosition(), mission->reward);
    setInfo(mission);
    const WelcomeMissionMgr* missions = WelcomeMissionMgr::instance();
    // Stays on while the reward of another mission still waits.
    stage->showWelcomeMissionEventAlarm(missions->isMissionComplete());
    if (missions->isAllMissionComplete())
        stage->showWelcomeMissionAllComplete();
}

// --- The list ----------------------------------------------------------------------------------------------

Ref<WelcomeMissionUI> WelcomeMissionUI::createFromUIFile()
{
    return readUI<WelcomeMissionUI>("welcome_mission_ui");
}

void WelcomeMissionUI::onUILoaded()
{
    on("close", [this] { close(); });
    m_rows = make<ItemList<WelcomeMissionCell>>(m_tableLayer, ListLayout{.item = "welcome_mission_cell"});
    // The item info is shown for as long as the row is held; letting go hides it.
    m_rows->onPress([this](WelcomeMissionCell& row, bool isDown) {
        if (isDown)
            row.showItemInfo(m_rows->lastTouch());
        else if (Stage::g_stage)
            ItemInfo::hide(Stage::g_stage);
    });
}

bool WelcomeMissionUI::open()
{
    const WelcomeMissionEvent* event = running();
    // Both tests are needed: the event can still be valid when the player's own days have run out
    // and the remaining time is negative.
    if (!event || event->getRemainTime() <= 0)
        return tellEventIsOver(), false;
    if (!UILayerModal::open())
        return false;
    const WelcomeMissionMgr* missions = WelcomeMissionMgr::instance();
    // Brings the first waiting reward into view, or the top of the list when none waits.
    m_rows->scrollTo(missions->getFirstMissionId());
    RewardLook::withFace(event->allCompleteReward).show(m_rewardImage);
    m_rewardCount->setString(make_string::format("x%d", event->allCompleteReward.value));
    m_bonusComplete->setVisible(missions->isAllMissionComplete());
    // The clock first ticks after a second; this call fills the label until then.
    showTimeLeft();
    schedule(kClock, every(1), [this](float) { showTimeLeft(); });
    return true;
}

void WelcomeMissionUI::refresh()
{
    WelcomeMissionEvent* event = running();
    // The event is asked for again as each row is filled, since a row may be filled later, when
    // the event counted here is gone.
    m_rows->show(event ? event->missions().size() : 0, [](WelcomeMissionCell& row, int index) {
        if (WelcomeMissionEvent* now = running())
            row.setInfo(now->getMission(now->targetType, index));
    });
}

void WelcomeMissionUI::showTimeLeft()
{
    const WelcomeMissionEvent* event = running();
    const std::int64_t left = event ? event->getRemainTime() : 0;
    // Past the end the time is negative: -5 is shown as 0, and the window closes right after.
    m_timeLeft->setString(STR::get("REMAIN_TIME") + " " +
                          TimeUtil::toString(static_cast<int>(std::max<std::int64_t>(left, 0))));
    if (left <= 0)
        close();
}
