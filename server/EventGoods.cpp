/*
 * Keeps event currencies as balances in the state of their event, and counters in topics of the
 * player. A fixed table leads from a currency id to the type of event that counts it and to the
 * key of its balance. From there either the latest event of that type is taken or the one that the
 * caller names. Every change goes through addTo, which lets nothing fall below zero.
 */
#include "server/EventGoods.h"

#include "server/Events.h"
#include "server/Refusal.h"
#include "server/World.h"

#include <algorithm>

namespace server {
namespace {

// The type links an id to its events: without a named event it picks the latest of that type, and
// with one it must be equal.
struct EventCurrency
{
    int id;
    const char* event; ///< its type
    const char* key;   ///< in the state
};

// An id that is not here reads as 0 and takes nothing when no event is named, and is refused when
// one is.
constexpr EventCurrency kCurrencies[] = {
    {1, "GACHA_ITEM_MIX", "EVENT_MIX_GACHA_ORDER_MASS"}, {2, "GACHA_ITEM_MIX", "EVENT_MIX_GACHA_ORDER_A"},
    {3, "GACHA_ITEM_MIX", "EVENT_MIX_GACHA_ORDER_B"},    {4, "GACHA_ITEM_MIX", "EVENT_MIX_GACHA_ORDER_NPC"},
    {5, "LIMITED_SHOP", "EVENT_LIMITED_SHOP_NORMAL"},    {6, "LIMITED_SHOP", "EVENT_LIMITED_SHOP_RARE"},
    {101, "EVENT_BUILDING", "EVENT_BUILDING_1"},         {102, "EVENT_BUILDING", "EVENT_BUILDING_2"},
    {103, "EVENT_BUILDING", "EVENT_BUILDING_3"},         {104, "EVENT_BUILDING", "EVENT_BUILDING_4"},
    {105, "EVENT_BUILDING", "EVENT_BUILDING_5"},
};

void addTo(Json::Value& balance, std::int64_t change)
{
    // Checked before it is written, so a refusal leaves the balance as it was: -5 on a balance of
    // 3 would give -2 and is refused.
    const std::int64_t now = json::integer(balance) + change;
    require(now >= 0, kTooPoor, "There is not enough of it.");
    balance = now;
}

/// Null for what has no balance of its own, and for an unknown id.
const EventCurrency* currencyOf(int id)
{
    const auto* found = std::ranges::find(kCurrencies, id, &EventCurrency::id);
    return found != std::end(kCurrencies) ? found : nullptr;
}

// Null for an unknown id or when no event of its type has begun. Otherwise it points into the
// state of the event, so a write through it changes the balance itself.
Json::Value* balanceOf(Player player, int id)
{
    const EventCurrency* currency = currencyOf(id);
    const auto event = currency ? latestEvent(player.world(), currency->event) : std::nullopt;
    return event ? &eventState(player, *event)[currency->key] : nullptr;
}

} // namespace

std::int64_t eventCurrency(Player player, int id)
{
    const Json::Value* balance = balanceOf(player, id);
    return balance ? json::integer(*balance) : 0;
}

void addEventCurrency(Player player, int id, std::int64_t change)
{
    // A missing event is passed over, but a withdrawal greater than the balance is still refused.
    if (Json::Value* balance = balanceOf(player, id))
        addTo(*balance, change);
}

void addEventCurrency(Player player, const Event& event, int id, std::int64_t change)
{
    const EventCurrency* currency = currencyOf(id);
    // The type must fit, or the amount would land under a key that belongs to another type of
    // event.
    require(currency && event.type == currency->event, kForbidden, "This event has no such currency.");
    addTo(eventState(player, event)[currency->key], change);
}

void payInEvent(Player player, const Event& event, const Prices& prices)
{
    for (const Goods& price : prices) {
        require(price.type == "EVENT_CURRENCY", kForbidden, "The event takes only its own currencies.");
        // Prices are positive, so the sign is turned here, and addTo refuses what the balance
        // cannot cover.
        addEventCurrency(player, event, price.id, -price.amount);
    }
}

std::int64_t counter(Player player, const char* topic, int id)
{
    return json::integer(player[topic], std::to_string(id).c_str());
}

void addToCounter(Player player, const char* topic, int id, std::int64_t change)
{
    // The same floor of zero holds for counters as for currencies.
    addTo(player[topic][std::to_string(id)], change);
}

} // namespace server
