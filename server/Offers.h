// What a shop offers from day to day: some things cost less on one day of the week, others are there every
// third day only. An exchange begins anew every day, and counts what each player has taken of it.
#pragma once

#include "server/Actions.h"

namespace server {

/// Today's, at today's prices, as the game reads them.
Json::Value offersOfToday(World& world, const Json::Value& list);
/// That with the "shop_id" of the call. Refuses one that is not there today.
Json::Value chosenOffer(const Call& call, const Json::Value& list);
/// Refuses when the game has shown him another price ("price_value"): a sale may have ended since.
Goods shownPrice(const Call& call, const Json::Value& offer, int count);

struct ExchangeShare
{
    int offer = 0;
    int count = 0;

    void fields(auto&& field)
    {
        field("shop_id", offer);
        field("count", count);
    }
};

/// What a player has taken of the exchange that he knows. Each one adds its topic.
struct Exchange
{
    Time endsAt = 0;
    std::vector<ExchangeShare> shares = {};

    void fields(auto&& field)
    {
        field("next_reset_time", endsAt);
        field("value", shares);
    }
    /// Today's, unless he knows it already.
    void renew(World& world);
    /// Refuses with the code when another day has come since.
    void requireToday(World& world, int code) const;
    /// Refuses more than his share.
    void take(const Json::Value& offer, int count);
};

} // namespace server
