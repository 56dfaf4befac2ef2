/*
 * Reads bonus and present events from the master JSON and answers questions about them. Every
 * setInfo gives up when EventInfo refuses the record. Where an event has a setData, that lays the
 * player's own count over the master values, and the claim checks compare the two. Percentages
 * become multipliers while reading, so users of the rates only have to multiply.
 */
#include "Events/BonusEvents.h"

#include "Base/ScreenLog.h"
#include "Events/EventFields.h"

#include <algorithm>

namespace {

/// In the order of RewardUpKind.
constexpr std::string_view kRewardUpTypes[] = {"ORDER",         "ORDER_MASS",       "ORDER_NPC",
                                               "DAILY_MISSION", "FRIEND_INVITE",    "HELP",
                                               "DELIVERY_ITEM", "TSURI_FISH_FINISH"};

float bonusPercent(const Json::Value& detail)
{
    return static_cast<float>(json::real(json::member(detail, "reward"), "bonus_percent"));
}

// Turns a raise in percent into a factor: 50 gives 1.5, and 0 gives 1, which leaves the reward as
// it is.
float rateOf(float percent)
{
    return percent * 0.01f + 1;
}

int conditionCount(const Json::Value& detail)
{
    return json::number(json::member(detail, "condition"), "count");
}

} // namespace

// --- Higher rewards ----------------------------------------------------------------------------------------

bool RewardUpEvent::setInfo(const Json::Value& event)
{
    if (!EventInfo::setInfo(event))
        return false;
    // An event without details still counts as read and keeps its defaults, a rate of 1 and
    // REWARD_UP_INVALID. With several details only the first is used.
    const Json::Value& details = json::list(event, "event_detail");
    if (details.empty())
        return true;
    const Json::Value& condition = json::member(details[0], "condition");
    kind = toRewardType(json::text(condition, "reward_up_type"));
    productId = json::number(condition, "prd_id");
    productType = json::text(condition, "prd_type");
    rate = rateOf(bonusPercent(details[0]));
    return true;
}

// The index in the table is the enum value, so a new name must go into both at the same place:
// "HELP" is found at index 5, which is REWARD_UP_HELP. An unknown name is logged and gives
// REWARD_UP_INVALID.
RewardUpKind RewardUpEvent::toRewardType(std::string_view name)
{
    const auto* found = std::ranges::find(kRewardUpTypes, name);
    if (found != std::end(kRewardUpTypes))
        return static_cast<RewardUpKind>(found - kRewardUpTypes);
    logAssert("Invalid order event type");
    return REWARD_UP_INVALID;
}

// "ITEM" matches whatever the id is, "CURRENCY" and "ETC" need the very id, and another type, the
// empty default included, raises nothing.
bool RewardUpEvent::raises(int id) const
{
    return productType == "ITEM" || ((productType == "CURRENCY" || productType == "ETC") && productId == id);
}

bool ProductBonusEvent::setInfo(const Json::Value& event)
{
    if (!EventInfo::setInfo(event))
        return false;
    traceJson("ProductBonusEvent", event, '=');
    for (const Json::Value& detail : json::list(event, "event_detail")) {
        // The products of all details are gathered in one list, while the effect and the rates are
        // overwritten each time, so those of the last detail hold.
        for (const Json::Value& entry : json::list(json::member(detail, "condition"), "product_bonus_list"))
            bonusList.push_back({.bonusUpType = json::text(entry, "bonus_up_type"),
                                 .prdType = json::text(entry, "prd_type"),
                                 .prdId = json::number(entry, "prd_id")});
        effectName = readFileName(json::member(detail, "reward"), "effect_name");
        bonusRate = rateOf(bonusPercent(detail));
        // Halves the percentage, not the factor: 30 percent gives 1.3 in full and 1.15 at half.
        halfBonusRate = rateOf(bonusPercent(detail) * 0.5f);
    }
    return true;
}

bool ProductBonusEvent::lists(std::string_view orderKind, int productId) const
{
    // Product and kind of order must match within the same entry; a product listed only for
    // "ORDER_NPC" does not count for "ORDER".
    return std::ranges::any_of(bonusList, [&](const ProductBonusList& entry) {
        return entry.prdId == productId && entry.bonusUpType == orderKind;
    });
}

// --- Presents ----------------------------------------------------------------------------------------------

bool InviteEvent::setInfo(const Json::Value& event)
{
    if (!EventInfo::setInfo(event))
        return false;
    for (const Json::Value& detail : json::list(event, "event_detail")) {
        const bool isRandom = json::flag(detail, "is_random_reward");
        const Reward reward = isRandom ? Reward{} : Reward::read(json::member(detail, "reward"));
        // The braces fill the Reward base first, then goal and isRandom; claimed keeps its default
        // of false.
        steps.push_back({reward, conditionCount(detail), isRandom});
    }
    return true;
}

void InviteEvent::setData(const Json::Value& state)
{
    count = json::number(state, "count");
    setClaimed(json::number(state, "reward_count"));
}

bool InviteEvent::check()
{
    if (!needClaim())
        return false;
    claimEventReward("FRIEND_INVITE");
    // Marked at once and not on the reply, so that a second call does not claim the same steps
    // again.
    setClaimed(count);
    return true;
}

bool InviteEvent::needClaim() const
{
    // With a count of 5, unclaimed steps with goals 3 and 5 are due, and one with goal 10 is not.
    return std::ranges::any_of(
        steps, [this](const InviteReward& step) { return !step.claimed && step.goal <= count; });
}

bool BeginningGemEvent::setInfo(const Json::Value& event)
{
    if (!EventInfo::setInfo(event))
        return false;
    // There is one reward and one goal, so with several details the last one holds.
    for (const Json::Value& detail : json::list(event, "event_detail")) {
        reward = Reward::read(json::member(detail, "reward"));
        goal = conditionCount(detail);
    }
    isRead = true;
    return true;
}

void BeginningGemEvent::setData(const Json::Value& state)
{
    count = json::number(state, "count");
}

bool CouponEvent::setInfo(const Json::Value& event)
{
    traceJson("CouponEvent", event, '=');
    if (!EventInfo::setInfo(event))
        return false;
    // The last detail sets the limit; without details it stays 0.
    for (const Json::Value& detail : json::list(event, "event_detail"))
        limit = conditionCount(detail);
    return true;
}

void CouponEvent::setData(const Json::Value& state)
{
    count = json::number(state, "count");
}
