/*
 * Keeps the achievements with their counts, and announces a step when counting reaches its goal.
 * The master list has to be set first, since the server's values are matched to it by id and are
 * dropped while it is empty. From then on a deed passes through count(), setValue() and
 * checkRewardable(), which tells the analytics and the stage. The flags of the steps tie these
 * paths together: the server's values mark what they have reached as notified, so it is not
 * announced again by the next deed.
 */
#include "Progress/AchieveMgr.h"

#include "Base/ScreenLog.h"
#include "Comm/Comm.h"
#include "Inventory/InventoryMgr.h"
#include "Modes/StageInterface.h"
#include "Platform/PlumvexCaller.h"
#include "Progress/DailyMissionMgr.h"
#include "Shell/GameApp.h"
#include "engine/Json.h"
#include "engine/Log.h"

#include <algorithm>
#include <limits>

namespace {

// Steps per achievement. setAchieveInfo() stores exactly this many rewards for each, and
// getAchieveCount() relies on it.
constexpr int kSteps = 3;

std::string keyOf(const char* name, int step)
{
    return name + std::to_string(step);
}

} // namespace

int AchieveInfo::getEnableReward() const
{
    // Whether a step was announced plays no part here. With goals 10, 50 and 100, a value of 60
    // and the first step claimed, the result is 2.
    for (int step = 1; const AchieveReward& reward : rewards) {
        if (value >= reward.goal && !reward.is_reward)
            return step;
        ++step;
    }
    return 0;
}

int AchieveInfo::justEnabledReward()
{
    // The exchange stands last so that a step is marked only when it is reached and unclaimed. One
    // step is returned per call: if the value jumps from 0 to 60 with goals 10, 50 and 100, this
    // call gives 1, the next 2, and the one after 0.
    for (int step = 1; AchieveReward & reward : rewards) {
        if (value >= reward.goal && !reward.is_reward && !std::exchange(reward.notified, true))
            return step;
        ++step;
    }
    return 0;
}

// --- The list ----------------------------------------------------------------------------------------------

void AchieveMgr::setAchieveInfo(const Json::Value& list)
{
    ScreenLog* log = ScreenLog::instance();
    // Asked first because writing out the whole list as text is wasted work while the log is
    // hidden.
    if (log->isShown())
        log->trace("setAchieveInfo = %s", list.toStyledString().c_str());
    if (!m_achiveList.empty())
        log->trace("m_achiveList already having contents.");
    m_achiveList.clear();
    for (const Json::Value& row : list) {
        AchieveInfo& info = m_achiveList.emplace_back();
        info.achieveId = json::number(row, "achieveId");
        info.type = json::text(row, "type");
        info.condition = json::text(row, "condition");
        // Reads goal1, gem1 and exp1 up to goal3, gem3 and exp3. The value and the flags start at
        // 0 and false until updateAchieveInfo() fills them.
        for (int step = 1; step <= kSteps; ++step)
            info.rewards.push_back({.goal = json::number(row, keyOf("goal", step)),
                                    .gem = json::number(row, keyOf("gem", step)),
                                    .exp = json::number(row, keyOf("exp", step))});
    }
}

void AchieveMgr::updateAchieveInfo(const Json::Value& list)
{
    if (m_achiveList.empty()) {
        ScreenLog::instance()->trace("updateAchieveInfo() m_achiveList is empty.");
        return;
    }
    for (const Json::Value& row : list) {
        // The key here is achieve_id, while the master list has achieveId.
        AchieveInfo* info = getAchieveInfo(json::number(row, "achieve_id"));
        if (!info) {
            ScreenLog::instance()->trace("updateAchieveInfo() NOT FOUND AchieveInfo.");
            continue;
        }
        info->value = json::number(row, "value");
        for (int step = 1; AchieveInfo::AchieveReward & reward : info->rewards) {
            reward.is_reward = json::flag(row, keyOf("is_reward", step++));
            // Set in both directions. A value of 60 marks the goals 10 and 50 as announced and
            // leaves 100 open, so that a later deed can still announce it.
            reward.notified = reward.goal <= info->value;
        }
    }
    // Done after the last row, because the answer depends on the whole list.
    if (StageInterface* stage = StageInterface::m_instance)
        stage->showAchieveNew(existRewardable());
}

void AchieveMgr::fetchCounts()
{
    Comm::instance()->getAchieve();
    Comm::instance()->userEventAllGet();
    if (!DailyMissionMgr::instance()->missions().empty())
        Comm::instance()->dailyMissionGet();
}

void AchieveMgr::clear()
{
    // The master list itself stays, so updateAchieveInfo() can fill it again without a new
    // setAchieveInfo().
    for (AchieveInfo& info : m_achiveList) {
        info.value = 0;
        for (AchieveInfo::AchieveReward& reward : info.rewards)
            reward.is_reward = reward.notified = false;
    }
}

// --- Questions ---------------------------------------------------------------------------------------------

AchieveInfo* AchieveMgr::getAchieveInfo(int achieveId)
{
    const auto found = std::ranges::find(m_achiveList, achieveId, &AchieveInfo::achieveId);
    return found == m_achiveList.end() ? nullptr : &*found;
}

AchieveInfo* AchieveMgr::getAchieveInfoByIndex(std::size_t index)
{
    return index < m_achiveList.size() ? &m_achiveList[index] : nullptr;
}

bool AchieveMgr::existRewardable() const
{
    // The step number serves as the truth value: 0, for nothing to claim, is false.
    return std::ranges::any_of(m_achiveList, &AchieveInfo::getEnableReward);
}

int AchieveMgr::getAchieveCount() const
{
    return static_cast<int>(m_achiveList.size()) * kSteps;
}

int AchieveMgr::getCompletedCount() const
{
    int reached = 0;
    // Claimed steps count too, as their goals remain reached.
    for (const AchieveInfo& info : m_achiveList)
        for (const AchieveInfo::AchieveReward& reward : info.rewards)
            reached += info.value >= reward.goal;
    return reached;
}

int AchieveMgr::getFirstAchieveIndex() const
{
    const auto found = std::ranges::find_if(m_achiveList, &AchieveInfo::getEnableReward);
    // Index 0 may also be a real hit; existRewardable() tells the two cases apart.
    return found == m_achiveList.end() ? 0 : static_cast<int>(found - m_achiveList.begin());
}

// --- Counting ----------------------------------------------------------------------------------------------

void AchieveMgr::count(std::string_view type, int amount, const char* deed, const Condition& passes)
{
    // The sum is formed in 64 bits and capped, so a value of 2147483000 plus 1000 stops at
    // 2147483647 and does not overflow.
    constexpr std::int64_t kMost = std::numeric_limits<int>::max();
    // Without a condition to pass, all achievements of the type count.
    for (AchieveInfo& info : m_achiveList)
        if (info.type == type && (!passes || passes(info.condition)))
            setValue(info, static_cast<int>(std::min(std::int64_t{info.value} + amount, kMost)), deed);
}

void AchieveMgr::setValue(AchieveInfo& info, int value, const char* deed)
{
    info.value = value;
    if (deed)
        ScreenLog::instance()->trace("AchieveMgr::%s id:%d, accrue:%d", deed, info.achieveId, value);
    checkRewardable(info);
}

void AchieveMgr::checkRewardable(AchieveInfo& info)
{
    // This call also marks the step, which is why the report and the notice below are not repeated
    // for it.
    const int step = info.justEnabledReward();
    if (step == 0)
        return;
    const bool isInHouse = GameApp::instance() && GameApp::instance()->isHouseMode();
    PlumvexCaller::getInstance()->ACHIEVEMENT_EventOccured(
        isInHouse ? PlumvexCaller::ACHIEVEMENT_HOUSE : PlumvexCaller::ACHIEVEMENT_FARM,
        InventoryMgr::instance()->getLevel(), info.achieveId, step);
    // Without a stage the notice is dropped, but the analytics have already been told.
    if (StageInterface* stage = StageInterface::m_instance)
        stage->showAchieveNotice(&info, step);
}
