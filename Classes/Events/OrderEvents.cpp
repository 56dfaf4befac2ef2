/*
 * Reads order events from the master file, lays the player's state over them and answers what is
 * due or what an order pays on top. setInfo() comes first: setData() marks steps as claimed, and
 * on an empty list there is nothing to mark. For counted orders needClaim() decides, and check()
 * claims and marks. The bonus events share one reader for level and colours.
 */
#include "Events/OrderEvents.h"

#include "Base/EnvMgr.h"
#include "Events/EventFields.h"
#include "Inventory/InventoryMgr.h"

#include <algorithm>

namespace {

bool hasLevelFor(const OrderCountReward& step)
{
    return InventoryMgr::instance()->getLevel() >= step.level;
}

} // namespace

// --- Counting orders ---------------------------------------------------------------------------------------

bool OrderCountEvent::setInfo(const Json::Value& event)
{
    if (!EventInfo::setInfo(event))
        return false;
    for (const auto& [condition, reward] : detailsOf(event)) {
        steps.push_back({.reward = Reward::read(reward),
                         .goal = json::number(condition, "count"),
                         .level = json::number(condition, "level")});
    }
    return true;
}

void OrderCountEvent::setData(const Json::Value& state)
{
    count = json::number(state, "count");
    // "reward_count" is compared with goals, not with the number of steps: with goals 5, 10 and
    // 20, a value of 10 marks the first two.
    setClaimed(json::number(state, "reward_count"));
}

bool OrderCountEvent::check(const std::string& type)
{
    if (!needClaim())
        return false;
    claimEventReward(type);
    // Marks at once, without waiting for the server's answer, so that a second call finds nothing
    // due and sends no second request.
    setClaimed(count);
    return true;
}

bool OrderCountEvent::needClaim() const
{
    return std::ranges::any_of(steps, [this](const OrderCountReward& step) {
        return !step.claimed && step.goal <= count && hasLevelFor(step);
    });
}

// Looks at neither count nor claims, and is false when there are no steps.
bool OrderCountEvent::checkLevel() const
{
    return std::ranges::any_of(steps, hasLevelFor);
}

// --- Bonuses -----------------------------------------------------------------------------------------------

bool MassOrderBonusEvent::setInfo(const Json::Value& event)
{
    if (!EventInfo::setInfo(event))
        return false;
    for (const auto& [condition, reward] : detailsOf(event)) {
        // Each detail overwrites the images, so those of the last one stay, while the rewards of
        // all details add up.
        iconImage = readFileName(condition, "icon_img");
        detailImage = readFileName(condition, "detail_img");
        for (const Reward& one : readRewards(reward))
            rewards.push_back(one);
    }
    return true;
}

void MassOrderBonusEvent::setData(const Json::Value& state)
{
    rewardable = json::flag(state, "rewardable");
    getAlready = json::flag(state, "get_already");
}

const Json::Value& OrderBonusEvent::readLevelAndColors(const Json::Value& event)
{
    const auto& [condition, reward] = lastDetailOf(event);
    conditionLevel = json::number(condition, "level");
    m_bonusColors.read(reward);
    return reward;
}

bool OrderBonusEvent::setInfo(const Json::Value& event)
{
    if (!EventInfo::setInfo(event))
        return false;
    const Json::Value& rewards = readLevelAndColors(event);
    for (const char* orderKind : {"order_mass_reward", "order_npc_reward"}) {
        const Json::Value& reward = json::member(rewards, orderKind);
        // emplace_back() answers the new pair, so the bonus flag lands on the stored reward. A
        // kind that the event does not name gets no entry.
        if (!reward.isNull())
            m_rewards.emplace_back(orderKind, Reward::read(reward)).second.isBonus =
                json::flag(reward, "is_bonus");
    }
    return true;
}

Reward OrderBonusEvent::getReward(std::string_view orderKind) const
{
    for (const auto& [kind, reward] : m_rewards)
        if (kind == orderKind)
            return reward;
    return {};
}

bool OrderRewardEvent::setInfo(const Json::Value& event)
{
    if (!EventInfo::setInfo(event))
        return false;
    // The rewards are not read here, so getReward() answers an empty one for this event.
    readLevelAndColors(event);
    // An event that already runs when it is read, for a player of sufficient level, counts as
    // refreshed. Needs conditionLevel, hence the reading before it.
    ordersRefreshed =
        startTime < EnvMgr::instance()->serverNow() && InventoryMgr::instance()->getLevel() >= conditionLevel;
    return true;
}
