/*
 * Tracks how far a player is towards a goal that can be rewarded several times. setInfo fills in
 * the fixed part and must come before setData, which finds the player's numbers by missionId.
 * After that, a caller asks counts whether a deed matches, passes the amount to add, and calls
 * claim for each reward taken.
 */
#include "Events/EventMission.h"

#include "Events/EventFields.h"

#include <limits>

void EventMission::setInfo(const Json::Value& entry)
{
    missionId = json::number(entry, "mission_id");
    missionGrade = json::text(entry, "mission_grade");
    missionName = json::text(entry, "mission_name");
    missionNameCondition = json::text(entry, "mission_name_condition");
    missionType = json::text(entry, "mission_type");
    // Appended to what is there, so a second setInfo on the same mission would list its conditions
    // twice.
    for (const Json::Value& condition : json::list(entry, "mission_condition"))
        missionCondition.push_back(readWord(condition));
    missionCount = json::number(entry, "mission_count");
    maxRepeat = json::number(entry, "max_repeat");
    missionRewardCount = json::number(entry, "mission_reward_count");
    missionStep = json::number(entry, "mission_step");
    orderSeq = json::number(entry, "order_seq");
    reward = readReward(entry, "reward");
}

void EventMission::setData(const Json::Value& state)
{
    const auto counts = numberedMembers(state, "mission");
    const NumberedMember* count = findEntry(counts, missionId, &NumberedMember::number);
    if (!count)
        return;
    progress = json::number(count->value);
    goalReached = progress >= missionCount;

    const auto claims = numberedMembers(state, "mission_reward_count");
    const NumberedMember* claimed = findEntry(claims, missionId, &NumberedMember::number);
    claimedCount = claimed ? json::number(claimed->value) : 0; // what was refused is still to be had
    allClaimed = maxRepeat > 0 && claimedCount >= maxRepeat;
}

void EventMission::userDataReset()
{
    progress = claimedCount = 0;
    allClaimed = goalReached = false;
}

bool EventMission::counts(std::string_view deed, const std::string& about) const
{
    return missionType == deed && (about.empty() || std::ranges::count(missionCondition, about) > 0);
}

bool EventMission::add(int amount)
{
    // Summed in 64 bits and capped, so a huge amount cannot wrap round to a negative progress.
    progress = static_cast<int>(
        std::min<std::int64_t>(std::int64_t{progress} + amount, std::numeric_limits<int>::max()));
    // The flag is set only once a reward waits, and its old value decides, so further deeds give
    // false until claim clears it.
    return isRewardWaiting() && !std::exchange(goalReached, true);
}

void EventMission::claim()
{
    ++claimedCount;
    goalReached = false;
    allClaimed = maxRepeat > 0 && claimedCount >= maxRepeat;
    // With a goal of 5 and a progress of 7, a claim leaves 2. After the last one, progress stays
    // as it was.
    if (!allClaimed)
        progress -= missionCount;
}
