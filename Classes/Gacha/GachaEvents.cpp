/*
 * Turns the JSON of a lottery event into typed fields. Each setInfo() first lets its base class
 * read its part and stops with false if that fails; most of what follows comes from the event's
 * last detail. The player's own counts come apart from these terms, through setData() or
 * setCount(), and the getters for what is left or discounted set the two against each other.
 */
#include "Gacha/GachaEvents.h"

#include "Events/EventFields.h"

namespace {

/// A step gives one reward: the last of those listed.
Reward rewardOfStep(const Json::Value& list)
{
    // An empty list gives a default Reward, so back() is not reached without an entry.
    const std::vector<Reward> rewards = readRewards(list);
    return rewards.empty() ? Reward() : rewards.back();
}

} // namespace

bool GachaEvent::setInfo(const Json::Value& event)
{
    if (!EventInfo::setInfo(event))
        return false;
    gachaId = json::number(lastDetailOf(event).condition, "gacha_id");
    return true;
}

bool GachaChangeEvent::setInfo(const Json::Value& event)
{
    if (!GachaEvent::setInfo(event))
        return false;
    eventGachaId = json::number(lastDetailOf(event).condition, "event_gacha_id");
    return true;
}

// --- Limits ------------------------------------------------------------------------------------------------

bool GachaLimitEvent::setInfo(const Json::Value& event)
{
    if (!GachaEvent::setInfo(event))
        return false;
    limitCount = json::number(lastDetailOf(event).condition, "limit_count");
    return true;
}

void GachaLimitEvent::setData(const Json::Value& state)
{
    pickedCount = json::number(state, "count");
}

bool GachaChoiceEvent::setInfo(const Json::Value& event)
{
    traceJson("GachaChoiceEvent", event);
    return GachaLimitEvent::setInfo(event);
}

int GachaChoiceEvent::getLeftCount() const
{
    // A count past the limit must not go negative: limit 10 with 12 picked gives 0, not -2.
    return std::max(limitCount - pickedCount, 0);
}

// --- Terms that follow the count ---------------------------------------------------------------------------

bool GachaCountEvent::setInfo(const Json::Value& event)
{
    if (!GachaEvent::setInfo(event))
        return false;
    const EventDetail detail = lastDetailOf(event);
    detailUIFile = readFileName(detail.condition, "detail_zev");
    popupUIFile = readFileName(detail.condition, "detail_popup_zev");
    limitCount = json::number(detail.condition, "limit_count");
    return true;
}

void GachaCountEvent::setCount(const Json::Value& state)
{
    count = json::number(state, "count");
}

bool GachaStepUpEvent::setInfo(const Json::Value& event)
{
    if (!GachaCountEvent::setInfo(event))
        return false;
    for (const EventDetail& detail : detailsOf(event))
        for (const auto& [pulls, rewards] : numberedMembers(detail.reward, "count_reward"))
            countRewards.push_back({.reward = rewardOfStep(rewards), .goal = pulls});
    // The steps come from every detail in turn, so goals read as 10, 5 have to become 5, 10. Steps
    // with equal goals keep the order they were read in.
    std::ranges::stable_sort(countRewards, {}, &OrderCountReward::goal);
    return true;
}

void GachaStepUpEvent::setData(const Json::Value& state)
{
    setCount(state);
    setClaimed(json::number(state, "last_reward_count"));
}

bool GachaDisCountEvent::setInfo(const Json::Value& event)
{
    traceJson("GachaDisCountEvent info", event);
    if (!GachaCountEvent::setInfo(event))
        return false;
    for (const EventDetail& detail : detailsOf(event)) {
        int index = 0;
        // The index is the place in the list, counted from 0 in each detail. A single list of 50,
        // 30 gives 50 at count 0 and 30 at count 1; at count 2 no step is found and
        // percentOfStep() returns 0.
        for (const Json::Value& percent : json::list(detail.condition, "gacha_discount"))
            steps.push_back({index++, static_cast<float>(json::real(percent))});
    }
    return true;
}

float GachaDisCountEvent::percentOfStep(int index) const
{
    const GachaDisCount* step = findEntry(steps, index, &GachaDisCount::index);
    return step ? step->percent : 0;
}

bool GachaBonusRewardEvent::setInfo(const Json::Value& event)
{
    traceJson("GachaBonusRewardEvent info", event);
    if (!GachaCountEvent::setInfo(event))
        return false;
    bonusRewards.clear();
    // Should a number of pulls come twice, try_emplace keeps the first reward.
    for (const auto& [pulls, rewards] : numberedMembers(lastDetailOf(event).reward, "count_reward"))
        bonusRewards.try_emplace(pulls, rewardOfStep(rewards));
    return true;
}
