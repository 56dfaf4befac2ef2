// A player's roadside stand. Listed goods have left his stores, and their coins wait here until he collects.
#pragma once

#include "server/Lock.h"
#include "server/World.h"

namespace server {

/// Stored as the game reads it.
struct Listing
{
    Id id = 0;
    int slot = 0; ///< from 1
    int item = 0;
    int count = 0;
    int price = 0;
    int level = 1; ///< from which it can be bought
    Time listedAt = 0;
    Time advertisedAt = 0;

    bool isSold = false;
    Time soldAt = 0;
    Id buyer = 0;
    std::string buyerName = {};
    std::string buyerPicture = {};

    Lock lock = {};

    void fields(auto&& field)
    {
        field("client_action_id", id);
        field("slot", slot);
        field("item_id", item);
        field("item_count", count);
        field("item_price", price);
        field("item_level", level);
        field("reg_time", listedAt);
        field("ad_reg_time", advertisedAt);
        field("is_sold", isSold);
        field("sold_time", soldAt);
        field("purchaser_id", buyer);
        field("purchaser_nickname", buyerName);
        field("purchaser_img_url", buyerPicture);
        lock.fields(field);
    }
};

struct Stand
{
    static constexpr const char* kTopic = "stand";
    static constexpr int kLevel = 7;
    static constexpr int kMostSlots = 12;
    static constexpr int kListingsPerDay = 150;
    // So long, real players have a listing to themselves.
    static constexpr Time kNeighboursDelay = 4 * kHour;
    static constexpr Time kNeighboursDelayAfterAdvert = kHour;

    int slots = 4;
    std::vector<Listing> listings = {};
    Time nextAdvertAt = 0;

    Time dayEndsAt = 0; ///< then these two begin anew
    int listedToday = 0;
    int resetsToday = 0;

    void fields(auto&& field)
    {
        field("slot_count", slots);
        field("item_list", listings);
        field("next_ad_time", nextAdvertAt);
        field("day_end_time", dayEndsAt);
        field("daily_register_count", listedToday);
        field("daily_billboard_reset_use_count", resetsToday);
    }
};

/// A sample neighbour fills his anew whenever somebody looks.
Stand& standOf(Player owner);
int countListings(Player owner, bool sold);

} // namespace server
