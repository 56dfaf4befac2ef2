// The goal that all players share: each hands in one kind of item, as many as he likes. What that earns him
// stands in Rankings.h.
#include "server/Actions.h"
#include "server/Rankings.h"

namespace server {
namespace {

const std::string kGoal = "ORDER_EVERY_COUNT";

/// More than the goal asks is welcome.
void deliver(const Call& call)
{
    const Json::Value& delivery = json::member(call.data, "data");
    const Event event = Calendar(call.world).event(json::integer(delivery, "event_id"));
    require(event.type == kGoal && call.world.hasCome(event.start) && call.world.now() < event.end, kNotNow,
            "Nothing is collected now.");
    const Json::Value& terms = json::member(json::element(event.details(), 0), "condition");
    require(call.player.level() >= json::number(terms, "level"), kForbidden, "His level is too low.");
    require(json::number(delivery, "item_id") == json::number(terms, "item_id"), kMalformed,
            "Something else is collected.");
    const std::int64_t count = json::integer(delivery, "item_count");
    require(count > 0, kMalformed, "A delivery cannot be empty.");
    call.player.pay({Goods::item(json::number(terms, "item_id"), count)});
    addPoints(call.player, event, count);
}

const AddActions kActions{once("order_every_deliver", deliver)};

} // namespace
} // namespace server
