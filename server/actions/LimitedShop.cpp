// The shop that takes only what its event's missions and residents bring. Both actions wait for the game's
// next batch, so the event may be over when they come.
#include "server/Actions.h"
#include "server/EventGoods.h"
#include "server/Events.h"
#include "server/Mail.h"
#include "server/Session.h"

namespace server {
namespace {

// Both actions begin with eventOf, which refuses an event of another type, one that has not come,
// and one that ended at least kTimeInTransit ago. buy then finds the product, checks the player's
// count in his event state, takes event currency and sends the product by mail. payMission claims
// a mission's reward and books it either as currency of this event or with the player's other
// goods.
Event eventOf(const Call& call)
{
    const Event event = Calendar(call.world).event(call.integer("event_id"));
    require(event.type == "LIMITED_SHOP", kUnknown, "This event has no such shop.");
    require(call.world.hasCome(event.start) && call.world.now() < event.end + kTimeInTransit, kNotNow,
            "The shop is closed.");
    return event;
}

/// From the last detail that has the list, as the game reads them.
const Json::Value& entryOf(const Event& event, const char* part, const char* list, const char* key, int id)
{
    const Json::Value& details = event.details();
    const Json::Value& detail = json::element(details, details.size() - 1);
    for (const Json::Value& entry : json::list(json::member(detail, part), list))
        if (json::number(entry, key) == id)
            return entry;
    // Throwing instead of returning null lets callers use the reference unchecked. For key "id"
    // and id 7 it reads "The event has no id 7."
    throw Refusal{kUnknown, "The event has no " + std::string(key) + " " + std::to_string(id) + "."};
}

// With the prefix "product" it reads product_type, product_id and product_value.
Goods goodsOf(const Json::Value& entry, const std::string& prefix)
{
    return {json::text(entry, prefix + "_type"), json::number(entry, prefix + "_id"),
            json::integer(entry, prefix + "_value")};
}

void buy(const Call& call)
{
    const Event event = eventOf(call);
    const int id = call.number("shop_id");
    const Json::Value& product = entryOf(event, "reward", "sell_product_list", "id", id);
    // The count is kept per player, event and shop id. This is a reference into the state, so
    // assigning to it below records the purchase.
    Json::Value& bought = eventState(call.player, event)["product"][std::to_string(id)];
    const int limit = json::number(product, "limit_count");
    // A limit below 1 means none. With a limit of 3, the third purchase finds 2 and passes, and
    // the fourth finds 3 and is refused.
    require(limit < 1 || json::number(bought) < limit, kNotNow, "It is sold out for this player.");
    const Goods price{"EVENT_CURRENCY", json::number(product, "price_id"),
                      json::integer(product, "price_value")};
    require(price.amount > 0, kForbidden, "It has no price.");
    bought = json::number(bought) + 1;
    payInEvent(call.player, event, {price});
    // What the mailbox cannot hold, sendMail credits at once.
    sendMail(call.player, MailText::EventShop, goodsOf(product, "product"));
}

void payMission(const Call& call)
{
    const Event event = eventOf(call);
    // Event currency is booked under its event, so it must not go through the general credit.
    if (const Goods reward = claimEventMission(call.player, event, call.number("mission_id"));
        reward.type == "EVENT_CURRENCY")
        addEventCurrency(call.player, event, reward.id, reward.amount);
    else
        call.player.credit({reward});
}

const AddActions kActions{each("limited_shop_buy", "limited_shop_buy_list", buy),
                          each("limited_shop_mission_reward", "event_id_list", payMission)};

} // namespace
} // namespace server
