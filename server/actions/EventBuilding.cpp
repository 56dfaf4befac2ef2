// The shop beside the event's building, which takes what that earns. Both actions wait for the game's next
// batch, so the event may be over when they come.
#include "server/EventBuilding.h"

#include "server/Actions.h"
#include "server/EventGoods.h"
#include "server/Events.h"
#include "server/Mail.h"
#include "server/Session.h"

namespace server {
namespace {

/// As the game counts them.
constexpr int kShopOpened = 2;

// Buying and noting a visit both pass through here before they touch the player's state. The
// window runs from the event's start to kTimeInTransit past its end, so that an action which
// waited for its batch still counts.
Event eventOf(const Call& call)
{
    const Event event = Calendar(call.world).event(call.integer("event_id"));
    require(event.type == "EVENT_BUILDING", kUnknown, "This event has no such shop.");
    requireEventBuilding(call.player);
    require(call.world.hasCome(event.start) && call.world.now() < event.end + kTimeInTransit, kNotNow,
            "The shop is closed.");
    return event;
}

// The result points into the event's details, so the caller keeps its event while it reads the
// product.
const Json::Value& productOf(const Event& event, int id)
{
    for (const Json::Value& detail : event.details())
        for (const Json::Value& product : json::list(json::member(detail, "reward"), "shop_product_list"))
            if (json::number(product, "id") == id)
                return product;
    throw Refusal{kUnknown, "The shop does not have this."};
}

/// The shop takes no currency but those of the event.
Prices pricesOf(const Json::Value& product)
{
    Prices prices;
    for (const std::string ending : {"_1", "_2"}) {
        const std::string type = json::text(product, "price_type" + ending);
        // An unused second price has no amount above 0 and is left out. With amounts of 50 and 0
        // the list has one price, and with none above 0 it stays empty, which buy refuses.
        if (const std::int64_t amount = json::integer(product, "price_value" + ending); amount > 0)
            prices.push_back({type == "CURRENCY" ? "EVENT_CURRENCY" : type,
                              json::number(product, "price_id" + ending), amount});
    }
    return prices;
}

void buy(const Call& call)
{
    const Event event = eventOf(call);
    const int id = call.number("shop_id");
    const Json::Value& product = productOf(event, id);
    Json::Value& bought = eventState(call.player, event)["product_buy_info"];
    // Each product named here must have been bought at least once. An empty list asks for nothing.
    for (const Json::Value& first : json::list(product, "unlock_buy_list"))
        require(json::number(bought, json::text(first)) > 0, kNotNow, "Another product comes first.");
    Json::Value& count = bought[std::to_string(id)];
    const int limit = json::number(product, "buy_limit_count");
    // A limit below 1 means no limit. With a limit of 3, a count of 2 still passes and becomes 3,
    // and the next try is refused.
    require(limit < 1 || json::number(count) < limit, kNotNow, "It is sold out for this player.");
    const Prices prices = pricesOf(product);
    require(!prices.empty(), kForbidden, "It has no price.");
    count = json::number(count) + 1;
    payInEvent(call.player, event, prices);
    // The goods go by mail, so room in the store is not asked for here.
    sendMail(call.player, MailText::EventShop,
             {json::text(product, "product_type"), json::number(product, "product_id"),
              json::integer(product, "product_value")});
}

/// The keeper need not call him again.
void noteVisit(const Call& call)
{
    // The flag is set to a fixed value, so a repeated notice changes nothing.
    eventState(call.player, eventOf(call))["shop_notice_flag"] = kShopOpened;
}

const AddActions kActions{each("event_building_shop_buy", "event_building_shop_product_list", buy),
                          each("event_building_shop_notice", "event_building_shop_notice_list", noteVisit)};

} // namespace
} // namespace server
