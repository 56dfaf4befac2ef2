// The laboratory mixes what orders and chests bring into the item that admits to the raid.
#include "server/Actions.h"
#include "server/Calendar.h"
#include "server/Session.h"

namespace server {
namespace {

/// Which it names "EVENT_SHARE_DATA_1" and so on: that is 10001.
std::vector<Goods> readItems(const Json::Value& list)
{
    constexpr int kBeforeFirst = 10000;
    const std::string type = "EVENT_SHARE_DATA";
    std::vector<Goods> items;
    for (const Json::Value& entry : list)
        if (const std::string name = json::text(entry, "share_data_type"); name.starts_with(type + "_"))
            items.push_back({type, kBeforeFirst + std::atoi(name.c_str() + type.size() + 1),
                             json::integer(entry, "share_data_value")});
    return items;
}

/// The game's request waits for its next batch, so the event may be over when it comes.
void compose(const Call& call)
{
    const Event event = Calendar(call.world).event(call.integer("event_id"));
    require(event.type == "COMPOSE" && call.world.hasCome(event.start) &&
                call.world.now() < event.end + kTimeInTransit,
            kNotNow, "The laboratory is not there.");
    Prices ingredients;
    Rewards results;
    int level = 0;
    for (const Json::Value& detail : event.details()) {
        const Json::Value& condition = json::member(detail, "condition");
        level = json::number(condition, "level");
        for (const Goods& item : readItems(json::list(condition, "compose_ingredient_list")))
            ingredients.push_back(item);
        for (const Goods& item : readItems(json::list(json::member(detail, "reward"), "compose_reward_list")))
            results.push_back(item);
    }
    require(call.player.level() >= level, kForbidden, "His level is too low.");
    require(!ingredients.empty(), kFailed, "The laboratory has no recipe.");
    call.player.pay(ingredients);
    call.player.credit(results);
}

const AddActions kActions{once("event_share_data_compose", compose)};

} // namespace
} // namespace server
