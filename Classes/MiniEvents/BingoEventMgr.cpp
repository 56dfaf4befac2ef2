/*
 * Runs the bingo event on the farm: counts deeds, finds out what can be claimed, collects claims
 * and shows the notices. set() brings the figure and the notice to the farm, and reset() takes
 * them away. Progress and flags live in the BingoEvent, while this class holds the claims not yet
 * sent. A reward goes from open to complete to claimed, and a line is complete only when the
 * rewards of its cells have been claimed. Claims are marked on the card before the server has
 * answered.
 */
#include "MiniEvents/BingoEventMgr.h"

#include "Base/EnvMgr.h"
#include "Base/ScreenLog.h"
#include "Comm/Comm.h"
#include "Data/DataMgr.h"
#include "Events/EventFields.h"
#include "Events/EventMgr.h"
#include "Farm/StageLayout.h"
#include "Farm/farmMap.h"
#include "Inventory/InventoryMgr.h"
#include "Map/MapLayer.h"
#include "MiniEvents/BingoEvent.h"
#include "MiniEvents/BingoNPC.h"
#include "MiniEvents/BingoNotice.h"

#include <algorithm>
#include <utility>

namespace {

const std::string kInDeadline = "ORDER_MASS_DELIVER_IN_DEADLINE_COUNT";

// A type of its own keeps these banners in a queue apart from others of the stage.
struct BingoNotices : AchieveBannerQueue
{
};

// The card is fetched anew for each use and never kept, since it may stop being valid in between.
// Null means that no event is running.
BingoEvent* validCard()
{
    return EventMgr::instance()->getValidBingoEvent();
}

/// Null for a reward that there is not.
template <class Id>
BingoReward* rewardIn(std::map<Id, BingoReward> BingoEvent::*rewards, const Id& id)
{
    // The member pointer chooses the map, so slots and lines share this search. The result points
    // into the card and is good only until setInfo() clears the maps.
    BingoEvent* card = validCard();
    if (!card)
        return nullptr;
    const auto found = (card->*rewards).find(id);
    return found == (card->*rewards).end() ? nullptr : &found->second;
}

BingoReward* slotReward(int missionId)
{
    return rewardIn(&BingoEvent::slotRewards, missionId);
}

BingoReward* lineReward(const std::string& lineId)
{
    return rewardIn(&BingoEvent::lineRewards, lineId);
}

bool isWaiting(const BingoReward& reward)
{
    return reward.is_complete && !reward.is_reward;
}

bool isLineDone(const BingoLineList& line)
{
    // Being complete is not enough: with four cells claimed and a fifth complete but unclaimed,
    // the line is still open. A mission without a reward does not hold the line up.
    return std::ranges::all_of(line.mission_id_list, [](int id) {
        const BingoReward* reward = slotReward(id);
        return !reward || (reward->is_complete && reward->is_reward);
    });
}

template <class Id>
void pushOnce(std::vector<Id>& list, const Id& id)
{
    if (std::ranges::count(list, id) == 0)
        list.push_back(id);
}

} // namespace

// --- Coming and going --------------------------------------------------------------------------------------

bool BingoEventMgr::set()
{
    // May be called repeatedly: a figure or notice that is already there is kept, and only the
    // state is brought up to date. False without an event, without a map, or below the card's
    // level.
    const BingoEvent* card = validCard();
    if (!card) {
        ScreenLog::instance()->trace("no Bingo event.");
        return false;
    }
    MapLayer* map = farmMap();
    if (!map || InventoryMgr::instance()->getLevel() < card->level)
        return false;
    // Null both when the figure is already there and when loading fails, which is why m_npc is
    // checked again below.
    if (const auto npc = m_npc ? nullptr : Actor::load<BingoNPC>("bingo_event_npc_00001")) {
        m_npc = npc.get();
        map->addObject(npc);
        npc->idle();
    }
    if (const auto notice = m_notice ? nullptr : BingoNotice::createFromUIFile()) {
        m_notice = notice.get();
        Stage::g_stage->addChild(notice, stageZ::kDialog);
        notice->setVisible(false);
        notice->enableTouch();
    }
    if (m_npc)
        m_npc->setState();
    followState();
    return true;
}

void BingoEventMgr::followState()
{
    // Claims still waiting to be sent are marked first. Fresh data from the server may show them
    // as unclaimed, and the check below would then put up the mark for them.
    setMissionRewardComplete(BINGO_REWARD_SLOT);
    setMissionRewardComplete(BINGO_REWARD_LINE);
    if (!m_npc)
        return;
    if (isBingoCompleteCheck())
        m_npc->showCompleteMark();
    else
        m_npc->hideNotice();
}

void BingoEventMgr::reset()
{
    if (const auto npc = std::exchange(m_npc, nullptr))
        npc->removeFromParent();
    if (const auto notice = std::exchange(m_notice, nullptr))
        notice->removeFromParent();
    // The marks are taken back while the lists still hold their ids; after the clearing below
    // nothing would tell which ones to undo.
    setMissionRewardComplete(BINGO_REWARD_SLOT, false);
    setMissionRewardComplete(BINGO_REWARD_LINE, false);
    m_slotRewardList.clear();
    m_lineRewardList.clear();
}

// --- Deeds -------------------------------------------------------------------------------------------------

void BingoEventMgr::setMissionCount(const std::string& type, int n)
{
    // An old way to ask for a reset, still carried out after the complaint in the log.
    if (n == -1) {
        logAssert("setMissionCount with -1 is deprecated");
        return resetMissionCount(type);
    }
    BingoEvent* card = validCard();
    if (!card)
        return;
    // The deed counts for every unfinished mission of this type, not just the first.
    for (BingoCondition& mission : card->conditions) {
        if (mission.mission_type != type || mission.progress_value >= mission.condition_value)
            continue;
        BingoReward* reward = slotReward(mission.mission_id);
        if (!reward || reward->is_complete)
            continue;
        // Added in 64 bits so that a large n cannot overflow, then capped at the goal: 8 of 10
        // plus 5 makes 13, and 10 is stored.
        const std::int64_t sum = std::int64_t{mission.progress_value} + n;
        mission.progress_value = static_cast<int>(std::min<std::int64_t>(sum, mission.condition_value));
        if (mission.progress_value < mission.condition_value)
            continue;
        reward->is_complete = true;
        showFarmNotice(mission.mission_id);
        if (m_npc)
            m_npc->showCompleteMark();
    }
}

void BingoEventMgr::resetMissionCount(const std::string& type)
{
    // The reward's flags are left alone, so a mission that was complete stays complete.
    if (BingoEvent* card = validCard())
        for (BingoCondition& mission : card->conditions)
            if (mission.mission_type == type)
                mission.progress_value = 0, mission.start_time = 0;
}

// Looks at the first mission of the type only. 0 also stands for no card and for no such mission.
std::int64_t BingoEventMgr::getMissionStartTime(const std::string& type) const
{
    BingoEvent* card = validCard();
    const BingoCondition* mission = card ? card->getCondition(type) : nullptr;
    return mission ? mission->start_time : 0;
}

// --- What can be claimed -----------------------------------------------------------------------------------

int BingoEventMgr::getSlotCheck(int missionId)
{
    const BingoReward* reward = slotReward(missionId);
    // 0 is open or unknown, 1 is complete and waiting to be claimed, 2 is claimed.
    return !reward || !reward->is_complete ? 0 : reward->is_reward ? 2 : 1;
}

// This also marks the lines it finds as complete, which isBingoCompleteCheck() relies on. A line
// is returned by each call until it is claimed through pushLineRewardList().
std::vector<BingoLineList> BingoEventMgr::getLineCheck()
{
    std::vector<BingoLineList> complete;
    if (const BingoEvent* card = validCard())
        for (const BingoLineList& line : card->lines)
            if (BingoReward* reward = lineReward(line.line_id);
                reward && !reward->is_reward && isLineDone(line)) {
                reward->is_complete = true;
                complete.push_back(line);
            }
    return complete;
}

bool BingoEventMgr::isLineRewared()
{
    BingoEvent* card = validCard();
    // The empty map is ruled out because all_of() is true for an empty range and would give the
    // total away. Once the total is claimed, the answer is false again.
    if (!card || card->lineRewards.empty() || card->totalReward.is_reward ||
        !std::ranges::all_of(card->lineRewards, [](const auto& line) { return line.second.is_reward; }))
        return false;
    card->totalReward.is_complete = true;
    return true;
}

bool BingoEventMgr::isBingoComplete()
{
    const BingoEvent* card = validCard();
    return card && card->totalReward.is_complete;
}

bool BingoEventMgr::isBingoAllComplete()
{
    // isBingoComplete() is false without a card, so the second look-up has one to work on.
    return isBingoComplete() && validCard()->totalReward.is_reward;
}

// Reads flags and works nothing out: a line or total that has just become due counts only after
// getLineCheck() or isLineRewared() has marked it.
bool BingoEventMgr::isBingoCompleteCheck()
{
    const BingoEvent* card = validCard();
    const auto waits = [](const auto& entry) { return isWaiting(entry.second); };
    return card && (std::ranges::any_of(card->slotRewards, waits) ||
                    std::ranges::any_of(card->lineRewards, waits) || isWaiting(card->totalReward));
}

std::int64_t BingoEventMgr::getRemainTime()
{
    const BingoEvent* card = validCard();
    return card ? card->getRemainTime() : 0;
}

// --- Notices -----------------------------------------------------------------------------------------------

bool BingoEventMgr::showNotice(int missionId)
{
    BingoEvent* card = validCard();
    const BingoReward* reward = slotReward(missionId);
    const BingoCondition* mission =
        card ? findEntry(card->conditions, missionId, &BingoCondition::mission_id) : nullptr;
    if (!m_notice || !mission || !reward)
        return false;
    // A mission that has begun but run out of time starts over before it is shown. With a limit of
    // 600 seconds and a start at 1000, 1600 is still in time and 1601 is not. The mission points
    // into the card, so the notice gets the reset numbers.
    if (mission->mission_type == kInDeadline && mission->progress_value >= 1 &&
        mission->progress_value < mission->condition_value &&
        EnvMgr::instance()->serverNow() - mission->start_time >
            DataMgr::factors().eventBingoInDeadlineTimeSec)
        resetMissionCount(kInDeadline);
    m_notice->setInfo(*mission, *reward);
    m_notice->setVisible(true);
    m_notice->run();
    return true;
}

void BingoEventMgr::showCenterNotice()
{
    if (!m_notice)
        return logAssert("m_notice is nullptr in BingoEventMgr::showCenterNotice.");
    m_notice->setVisible(true);
    m_notice->centerRun();
}

void BingoEventMgr::closeNotice()
{
    if (!m_notice)
        return logAssert("m_notice is nullptr in BingoEventMgr::closeNotice.");
    m_notice->setVisible(false);
}

void BingoEventMgr::showFarmNotice(int missionId)
{
    const BingoEvent* card = validCard();
    StageInterface* stage = StageInterface::m_instance;
    if (!card || !stage || InventoryMgr::instance()->getLevel() < card->level)
        return;
    auto& notices = stage->stageState<BingoNotices>();
    // A banner that is held back is not lost: onEndAchieveNotice() takes the next one from this
    // same queue.
    if (notices.holdBack({.achieveId = missionId}))
        return;
    if (const auto notice = BingoNotice::createFromUIFile()) {
        notice->farmRun(missionId);
        notices.show(notice, {.achieveId = missionId}, *stage, stageZ::kEventNotice);
    }
}

void BingoEventMgr::onEndAchieveNotice()
{
    StageInterface* stage = StageInterface::m_instance;
    // Going through showFarmNotice() again checks card and level afresh, as both may have changed
    // while the banner waited.
    if (const auto next = stage ? stage->stageState<BingoNotices>().next() : std::nullopt)
        showFarmNotice(next->achieveId);
}

// --- Claims ------------------------------------------------------------------------------------------------

void BingoEventMgr::pushSlotRewardList(int missionId)
{
    // Claims pile up here until sendReward(), so several can go in one request. Marking them at
    // once keeps them from being offered again meanwhile.
    pushOnce(m_slotRewardList, missionId);
    setMissionRewardComplete(BINGO_REWARD_SLOT);
}

void BingoEventMgr::pushLineRewardList(const std::string& lineId)
{
    pushOnce(m_lineRewardList, lineId);
    setMissionRewardComplete(BINGO_REWARD_LINE);
}

void BingoEventMgr::sendReward(BINGO_REWARD_TYPE type)
{
    Comm* comm = Comm::instance();
    if (type == BINGO_REWARD_TOTAL) {
        comm->bingoMissionTotalReward();
        // The total has no list and is marked here; slots and lines were marked when they were
        // pushed.
        setMissionRewardComplete(type);
    } else if (type == BINGO_REWARD_LINE) {
        // The exchange empties the list as it is sent, so no claim goes out twice and a later
        // reset() no longer takes its mark back.
        comm->bingoMissionLineReward(std::exchange(m_lineRewardList, {}));
    } else {
        comm->bingoMissionReward(std::exchange(m_slotRewardList, {}));
    }
}

// For slots and lines this touches only the ids now in the claim lists, so it has to run before a
// list is emptied. Ids that the current card does not know are passed over.
void BingoEventMgr::setMissionRewardComplete(BINGO_REWARD_TYPE type, bool isClaimed)
{
    BingoEvent* card = validCard();
    if (!card)
        return;
    if (type == BINGO_REWARD_TOTAL)
        card->totalReward.is_reward = isClaimed;
    if (type == BINGO_REWARD_LINE)
        for (const std::string& id : m_lineRewardList)
            if (BingoReward* reward = lineReward(id))
                reward->is_reward = isClaimed;
    if (type == BINGO_REWARD_SLOT)
        for (const int id : m_slotRewardList)
            if (BingoReward* reward = slotReward(id))
                reward->is_reward = isClaimed;
}
