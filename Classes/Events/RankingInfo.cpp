/*
 * Keeps two sorted ladders for a ranking event, one of scores and one of ranks. readDetail() may
 * be called once per detail and adds to both; the claiming methods work on the score ladder alone.
 */
#include "Events/RankingInfo.h"

#include "Events/EventFields.h"
#include "Events/EventMgr.h"
#include "Events/RewardSteps.h"

#include <algorithm>

namespace {

/// The names of the members are the goals.
void addSorted(const Json::Value& reward, std::string_view key, std::vector<RankingReward>& steps)
{
    for (const auto& [goal, rewards] : numberedMembers(reward, key))
        steps.push_back({.goal = goal, .rewards = readRewards(rewards)});
    // Sorts the whole list, since earlier details may have left steps in it. Steps with equal
    // goals keep the order in which they were read.
    std::ranges::stable_sort(steps, {}, &RankingReward::goal);
}

} // namespace

RankingInfo* RankingInfo::find(int eventId)
{
    return dynamic_cast<RankingInfo*>(EventMgr::instance()->getEventById(eventId));
}

void RankingInfo::readDetail(const Json::Value& detail, std::string_view scoreRewardKey)
{
    const Json::Value& reward = json::member(detail, "reward");
    addSorted(reward, scoreRewardKey, scoreRewards);
    addSorted(reward, "ranking_reward", rankingRewards);
    // Each range starts one after the end of the range before: goals 1, 3 and 10 give the ranks 1
    // to 1, 2 to 3 and 4 to 10. It is worked out anew for the whole list, because a later detail
    // can put a step in between.
    std::int64_t lastRank = 0;
    for (RankingReward& step : rankingRewards) {
        step.rankFrom = static_cast<int>(lastRank + 1);
        lastRank = step.goal;
    }
    conditionLevel = json::number(json::member(detail, "condition"), "level");
}

bool RankingInfo::needClaim() const
{
    return std::ranges::any_of(
        scoreRewards, [this](const RankingReward& step) { return !step.claimed && step.goal <= score; });
}

bool RankingInfo::claim(const std::string& type)
{
    if (!needClaim())
        return false;
    claimEventReward(type);
    setClaimed(score);
    return true;
}

void RankingInfo::setClaimed(int lastRewardScore)
{
    markClaimedUpTo(scoreRewards, lastRewardScore);
}

void RankingInfo::userDataReset()
{
    markUnclaimed(scoreRewards);
}

// Relies on the rising order. The answer can lie at or below the score, when that reward is earned
// but not yet claimed.
int RankingInfo::firstUnclaimedScore() const
{
    const auto next = std::ranges::find(scoreRewards, false, &RankingReward::claimed);
    return next == scoreRewards.end() ? 0 : next->goal;
}
