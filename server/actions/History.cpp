#include "server/History.h"

#include "server/Actions.h"
#include "server/Events.h"

#include <algorithm>

namespace server {
namespace {

/// In the order of Tally. The best day of some stands in the profile.
constexpr struct Keys
{
    const char* total;
    const char* best = nullptr;
} kKeys[] = {{"cumulation_order_npc_deliver_count"},
             {"cumulation_order_count", "order_count_high"},
             {"cumulation_order_mass_deliver_count"},
             {"cumulation_help_tree_count"},
             {"cumulation_friend_help_order_mass_count"},
             {"cumulation_unique_help_count"},
             {"cumulation_visitor_count", "visitor_count_high"},
             {"cumulation_item_gather_count"},
             {"cumulation_daily_missoin_complete_count"},
             {"cumulation_roadshop_margin", "roadshop_margin_high"}};
/// In the order of Ranking.
constexpr const char* kPlaceKeys[] = {"cumulation_order_mass_top_ranking",
                                      "cumulation_order_every_count_top_ranking"};

std::int64_t add(Json::Value& counters, const char* key, std::int64_t amount)
{
    const std::int64_t sum = json::integer(counters, key) + amount;
    counters[key] = sum;
    return sum;
}

/// Anybody may look at anybody's.
Json::Value getHistory(const Call& call)
{
    const Player player = call.world.player(call.integer("user_id"));
    settleEvents(player);
    const Json::Value& history = player["history"];
    Json::Value counters;
    for (const Keys& keys : kKeys)
        counters[keys.total] = json::integer(history, keys.total);
    for (const char* key : kPlaceKeys)
        counters[key] = json::integer(history, key);
    return counters;
}

const AddActions kActions{once("user_profile_history_get", getHistory)};

} // namespace

void countInHistory(Player player, Tally what, std::int64_t amount)
{
    const Keys& keys = kKeys[static_cast<int>(what)];
    Json::Value& history = player["history"];
    add(history, keys.total, amount);
    if (!keys.best)
        return;
    Json::Value& today = history["today"];
    if (const Time day = player.world().now() / kDay; json::integer(today, "day") != day)
        today = record({{"day", day}});
    Json::Value& profile = player["profile"];
    const std::int64_t best = std::max(add(today, keys.total, amount), json::integer(profile, keys.best));
    profile[keys.best] = best;
}

void notePlace(Player player, Ranking ranking, int place)
{
    Json::Value& best = player["history"][kPlaceKeys[static_cast<int>(ranking)]];
    if (const int before = json::number(best); before == 0 || place < before)
        best = place;
}

} // namespace server
