/*
 * Runs the parts of a mission screen that do not depend on the mode. A row remembers a slot and
 * looks its mission up in list() each time it is needed; a derived setUI() can use show() for
 * texts and reward, and a tap on the reward marks the mission before claim() is called. The screen
 * ticks each second and calls onDayOver() once no time is left.
 */
#include "Progress/DailyMissionScreens.h"

#include "Base/EnvMgr.h"
#include "Base/ScreenLog.h"
#include "Base/SoundMgr.h"
#include "Base/make_string.h"
#include "Events/EventMgr.h"
#include "Toolkit/SimpleTimer.h"
#include "Toolkit/TimeUtil.h"

namespace {

constexpr Color kUsualText{255, 255, 255, 255};
constexpr Color kEventText{74, 219, 255, 255};
constexpr Color kEventOutline{50, 85, 169, 255};
constexpr float kEventOutlineWidth = 2;

} // namespace

void showAsEventFigure(Label& figure)
{
    figure.setTextColor(kEventText);
    figure.setOutline(kEventOutline, kEventOutlineWidth);
}

// --- A row -------------------------------------------------------------------------------------------------

void DailyMissionRow::onUILoaded()
{
    // Has to be read before the first show(), which may overwrite it with the event's outline.
    m_usualOutline = m_reward->outline();
    on("reward", [this](Node* button) { onRewardBtn(*button); });
}

DailyMission* DailyMissionRow::mission() const
{
    return m_slot ? list().getMissionBySlot(*m_slot) : nullptr;
}

void DailyMissionRow::setMission(const DailyMission* mission)
{
    if (!mission)
        return logAssert("daily mission is nullptr.");
    m_slot = mission->slot;
    setUI();
}

void DailyMissionRow::show(const DailyMission& mission, const NamedText& text, const Pay& pay)
{
    m_name->setString(text.name);
    m_description->setString(text.description);
    m_accrue->setString(make_string::format("%d/%d", mission.value, mission.goal));

    m_rewardIcon->setVisible(mission.info && m_rewardIcon->swapPicture(pay.icon));
    m_reward->setString(mission.info ? std::to_string(pay.amount) : "");
    // Otherwise colour and outline are set back below, since the row may have shown a raised
    // amount before, such as 15 instead of 10.
    if (mission.info && pay.amount != mission.info->reward.value)
        return showAsEventFigure(*m_reward);
    m_reward->setTextColor(kUsualText);
    m_reward->setOutline(m_usualOutline.color, m_usualOutline.width);
}

const char* DailyMissionRow::stateOf(const DailyMission& mission)
{
    // is_reward is asked first because a claimed mission is not open either and would fall through
    // to "reward".
    return mission.is_reward ? "completed_steady_check" : mission.isOpen() ? "normal" : "reward";
}

void DailyMissionRow::onRewardBtn(const Node& button)
{
    DailyMission* done = mission();
    if (!done || !done->isClaimable())
        return;
    // Set before claim(), so that another tap fails isClaimable() and the reward is handed over
    // once.
    done->is_reward = true;
    Player::of(this)->run("completed");
    SoundMgr::instance()->playEff("ui_done_daily_mission.mp3");
    claim(*done, button.parent()->toWorld(button.position()));
}

// --- The screen --------------------------------------------------------------------------------------------

void DailyMissionScreen::onUILoaded()
{
    on("close", [this] { close(); });
}

void DailyMissionScreen::startCountdown(const DailyMissionList& missions)
{
    const auto tick = [this, &missions](float) {
        const int left = missions.secondsLeft();
        m_timeLeft->setString(STR::get("REMAIN_TIME") + " " + TimeUtil::toString(left));
        if (left == 0)
            onDayOver();
    };
    schedule("countdown", every(1), tick);
    // The first tick comes at once, so onDayOver() may run, and close the screen, before this
    // method returns.
    tick(0);
}

bool DailyMissionScreen::close()
{
    m_rewardUpTimers.stop();
    return UILayerModal::close();
}
