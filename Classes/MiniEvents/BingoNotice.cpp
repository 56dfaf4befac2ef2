/*
 * Writes the texts, pictures and sequences of a mission's notice, for two uses that share the same
 * labels. Beside the card, setInfo() chooses the look and run() plays it; when the reward waits,
 * run() also starts the effect on the open BingoUI, which carries the presentation on. As a
 * passing banner, farmRun() only fills in the content, while isStillReached() and onEnded() answer
 * the base class from BingoEventMgr.
 */
#include "MiniEvents/BingoNotice.h"

#include "Base/fillText.h"
#include "Base/make_string.h"
#include "Data/DataMgr.h"
#include "Events/EventFields.h"
#include "Events/EventMgr.h"
#include "Farm/Stage.h"
#include "Inventory/RewardLook.h"
#include "MiniEvents/BingoEvent.h"
#include "MiniEvents/BingoEventMgr.h"
#include "MiniEvents/BingoUI.h"
#include "Toolkit/TimeUtil.h"

#include <algorithm>

namespace {

// run() compares m_look with this by address, so setInfo() has to assign this very constant and
// not another literal of the same text.
constexpr const char* kWaiting = "complete";

std::string taskOf(const BingoCondition& mission)
{
    const std::string& text = STR::get(make_string::format("BINGO_MISSION_TEXT_%d", mission.mission_id));
    const Factors& factors = DataMgr::factors();
    // The texts of these two types take two values, the time first and then the goal; the others
    // take the goal alone.
    if (mission.mission_type == "ORDER_MASS_DELIVER_REMAIN_TIME_COUNT")
        return fillText(text, {TimeUtil::toString(factors.eventBingoRemainTimeSec), mission.condition_value});
    if (mission.mission_type == "ORDER_MASS_DELIVER_IN_DEADLINE_COUNT")
        return fillText(text,
                        {TimeUtil::toString(factors.eventBingoInDeadlineTimeSec), mission.condition_value});
    return fillText(text, {mission.condition_value});
}

/// A series that was broken after its goal was reached has been counted anew.
int progressOf(const BingoCondition& mission, bool isComplete)
{
    // With a goal of 3, a finished series that has gone back to 0 still shows 3/3, and an open
    // mission never shows more than its goal.
    return isComplete ? mission.condition_value : std::min(mission.progress_value, mission.condition_value);
}

std::string textOf(const BingoCondition& mission, bool isComplete)
{
    return taskOf(mission) +
           make_string::format(" (%d/%d)", progressOf(mission, isComplete), mission.condition_value);
}

} // namespace

Ref<BingoNotice> BingoNotice::createFromUIFile()
{
    return readUI<BingoNotice>("bingo_archive_cell");
}

// --- Beside the card ---------------------------------------------------------------------------------------

void BingoNotice::setInfo(const BingoCondition& mission, const BingoReward& reward)
{
    const bool isClaimed = reward.is_complete && reward.is_reward;
    m_icon->swapPicture(make_string::format("bingo_digit_clear_%02d.png", mission.mission_id));
    setReward(reward);
    tell(isClaimed ? STR::get("BINGO_MISSION_COMPLETED") : textOf(mission, reward.is_complete),
         STR::get("BINGO_MISSION"));
    m_look = isClaimed ? "complete_reward_recieved" : reward.is_complete ? kWaiting : "proceeding";
}

void BingoNotice::setReward(const Reward& reward)
{
    RewardLook::withFace(reward).show(m_rewardIcon, nullptr, m_rewardCount);
}

void BingoNotice::run()
{
    Player::of(this)->run(m_look);
    // The effect belongs to the window, so without an open card only the notice's own sequence
    // plays.
    BingoUI* card = Stage::g_stage ? Stage::g_stage->shown<BingoUI>() : nullptr;
    if (card && m_look == kWaiting)
        card->showEffect();
}

void BingoNotice::centerRun()
{
    const BingoEvent* card = EventMgr::instance()->getValidBingoEvent();
    if (!card)
        return;
    setReward(card->totalReward);
    m_cardTitle->setString(STR::get("BINGO_COMPLETE_REWARD"));
    Player::of(this)->run("allcomplete");
}

bool BingoNotice::onTouchBegan(Touch*, TouchEvent*)
{
    setVisible(false);
    return false;
}

// --- In passing --------------------------------------------------------------------------------------------

void BingoNotice::farmRun(int missionId)
{
    const BingoEvent* card = EventMgr::instance()->getValidBingoEvent();
    const BingoCondition* mission =
        card ? findEntry(card->conditions, missionId, &BingoCondition::mission_id) : nullptr;
    if (!mission)
        return;
    m_icon->swapPicture(make_string::format("bingo_digit_clear_%02d.png", missionId));
    // Passing true shows the full count, even if the stored progress has fallen back since.
    tell(textOf(*mission, true), STR::get("BINGO_MISSION_COMPLETED_TITLE"));
}

bool BingoNotice::isStillReached(Reached mission) const
{
    // achieveId carries the mission's id here. A reward that has been claimed (2) counts as
    // reached, just like one that waits (1).
    return BingoEventMgr::instance()->getSlotCheck(mission.achieveId) > 0;
}

void BingoNotice::onEnded()
{
    BingoEventMgr::instance()->onEndAchieveNotice();
}
