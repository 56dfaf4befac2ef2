/*
 * Decides when a player may watch the next ad in a slot, and books each view. getHomeData tells
 * the game the times, and takeAdReward holds a reported view against the same nextVisibleTime
 * before it writes the next time and the day's count. What the view earns is left to the caller.
 */
#include "server/Adverts.h"

#include "server/Texts.h"
#include <ctime>

namespace server {
namespace {

constexpr const char* kSettings = "base/rewarded_ad_list";
constexpr const char* kKey = "rewarded_ad_type";
constexpr Time kLongestDelay = 300; ///< by which a view may be dated back

/// "next_visible_time", and the "count" of views on the "day".
Json::Value& slotOf(Player player, const std::string& slot)
{
    return player["adverts"][slot];
}

int viewsToday(const Json::Value& kept, Time now)
{
    // A count kept on an earlier day reads as 0, so nothing has to be reset at midnight.
    return json::integer(kept, "day") == now / kDay ? json::number(kept, "count") : 0;
}

/// After the last of a day, the next is there at midnight.
Time nextVisibleTime(const Json::Value& kept, const Json::Value& settings, Time now)
{
    const Time next = json::integer(kept, "next_visible_time");
    // With a daily count of 3, the third view on day 100 puts the next one at the start of day
    // 101, or later if the slot's own wait reaches beyond that.
    const bool isDayOver = viewsToday(kept, now) >= json::number(settings, "daily_count");
    return isDayOver ? std::max(next, (now / kDay + 1) * kDay) : next;
}

Json::Value getHomeData(const Call& call)
{
    const Time now = call.world.now();
    Json::Value slots(Json::arrayValue);
    for (const Json::Value& settings : call.world.data().section(kSettings)) {
        const Json::Value& kept = json::member(call.player["adverts"], json::text(settings, kKey));
        slots.append(record({{kKey, settings[kKey]},
                             {"user_id", call.player.id()},
                             {"next_visible_time", nextVisibleTime(kept, settings, now)},
                             {"reset_date", dateOf(now)}}));
    }
    return record({{"rewarded_ad_list", slots}});
}

// The game does not count a day's ads: it is told after each when the next one comes.
const AddActions kActions{
    {.name = "user_home_data_get",
     .carryOut = getHomeData,
     .results = "user_home_data_list",
     .follows = {"order_mass_regenerate_after_ad", "daily_mission_after_ad", "mail_after_ad"}}};

} // namespace

void takeAdReward(Player player, const std::string& slot, const Json::Value& data, Time now)
{
    World& world = player.world();
    const Json::Value& settings = world.data().row(kSettings, kKey, slot);
    require(json::flag(settings, "is_active"), kForbidden, "This slot shows no ads.");
    const Json::Value& view = json::member(data, "after_ad_info");
    const Time start = json::integer(view, "ad_start_time");
    const Time end = json::integer(view, "ad_end_time");
    require(start > 0 && start <= end && world.hasCome(end), kMalformed, "No ad ran at that time.");

    Json::Value& kept = slotOf(player, slot);
    // What matters is when the ad began, not when the report arrives. With the next one due at
    // 1000, a start at 998 passes and one at 997 does not.
    require(nextVisibleTime(kept, settings, now) <= start + World::kClockTolerance, kNotNow,
            "The next ad was not there yet.");
    // The wait runs from the end of the ad, but a late report wins little by it: an end at 400
    // told at 1000 counts as 700, so a wait of 600 ends at 1300.
    const Time watched = std::max(end, now - kLongestDelay);
    // The new record is built in full before it replaces the old one, from which viewsToday still
    // reads the count.
    kept = record({{"next_visible_time", watched + json::integer(settings, "regen_time")},
                   {"day", now / kDay},
                   {"count", viewsToday(kept, now) + 1}});
}

} // namespace server
