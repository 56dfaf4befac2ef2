// A player's farm, as he and his visitors get it, and the parts of it that the game asks for alone.
#include "server/Home.h"

#include "server/Actions.h"
#include "server/EventBuilding.h"
#include "server/Events.h"
#include "server/Gacha.h"
#include "server/House.h"
#include "server/Lodgers.h"
#include "server/Mail.h"
#include "server/Market.h"
#include "server/MysteryBox.h"
#include "server/Production.h"
#include "server/Residents.h"
#include "server/Social.h"
#include "server/SyncTicket.h"
#include "server/Train.h"
#include "server/Trees.h"

#include <algorithm>

namespace server {
namespace {

constexpr int kFishingBoat = 500067;
constexpr const char* kSyncHost = "localhost";
constexpr std::pair<const char*, std::int64_t> kUnlockBits[] = {{"ORDER_NPC", 4}, {"COUPON", 8}};

// --- The player --------------------------------------------------------------------------------------------

Json::Value profileOf(Player player)
{
    const Json::Value& kept = player["profile"];
    Json::Value profile = record({{"comments", json::text(kept, "comments")}});
    for (const char* key : {"like_count", "order_count_high", "visitor_count_high", "roadshop_margin_high"})
        profile[key] = json::integer(kept, key);
    profile["house_room_point"] = roomScore(player);
    profile["house_bonus_room_point"] = roomBonus(player);
    profile["follower_count"] = followerCountOf(player);
    return profile;
}

Json::Value statusOf(Player player)
{
    return record({{"user_id", player.id()}, {"level", player.level()}, {"exp", player.exp()}});
}

Json::Value currencyOf(Player player)
{
    Json::Value balances = player.wallet().shown();
    balances["user_id"] = player.id();
    balances["event_one"] = puzzlePoints(player);
    return balances;
}

Json::Value houseTickets(Player player)
{
    Json::Value list(Json::arrayValue);
    const Json::Value& byId = player["house_share_data"];
    for (auto count = byId.begin(); count != byId.end(); ++count)
        list.append(record({{"share_data_id", std::atoi(count.name().c_str())}, {"share_data_val", *count}}));
    return list;
}

bool canSail(const Player& owner)
{
    const Farm farm = owner.farm();
    return std::ranges::any_of(farm.objects().idsWith("object_id", kFishingBoat),
                               [&farm](Id id) { return farm.object(id).isOpen; });
}

/// What his own farm shows over the house.
Json::Value houseAlarm(const Call& call)
{
    const bool hasNews = hasHouse(call.player) && hasNewHouseGacha(call.player);
    const Goods product = dueYield(call.player);
    return record({{"alarm_type", hasNews                    ? "GACHA"
                                  : !product.type.empty()    ? "BUILDING_PRODUCT"
                                  : isLodgerDue(call.player) ? "RESIDENT_PRODUCT"
                                                             : "NONE"},
                   {"product_type", product.type},
                   {"type_id", product.id}});
}

// --- His farm ----------------------------------------------------------------------------------------------

/// Gives how many there are of each kind.
std::map<int, int> addObjects(Player player, Json::Value& home)
{
    std::map<int, int> placed;
    for (PlacedObject& object : player.farm().objects().all()) {
        const MasterData::Rows& kinds = player.world().data().rows("base/object", "object_id", object.kind);
        if (kinds.empty())
            continue; // dropped from the master data: it must not cost him the rest of the farm
        settleQueue(player, object, player.world().now());
        const std::string type = json::text(kinds.front(), "object_type");
        const bool isFixed = type == "BUILTIN" || type == "FIXED_BUILDING";
        home[isFixed ? "map_static_object_list" : "map_object_list"].append(toJson(object));
        ++placed[object.kind];
    }
    return placed;
}

void addObjectCounts(const Farm& farm, std::map<int, int> placed, Json::Value& home)
{
    for (const auto& [kind, count] : farm.allStored())
        placed.emplace(kind, 0);
    for (const auto& [kind, count] : placed) {
        const int allowed = farm.allowed(kind);
        home["inven_object_list"].append(
            record({{"object_id", kind},
                    {"mapped_count", count},
                    {"mappable_count", std::max(allowed - count, 0) + farm.stored(kind)},
                    {"max_count", allowed}}));
    }
}

void addStores(const Stores& stores, Json::Value& home)
{
    for (const auto& [item, count] : stores.all())
        home["inven_item_list"].append(record({{"item_id", item}, {"item_count", count}}));
    for (const char* store : Stores::kNames)
        home["user_inventory"].append(
            record({{"type", store}, {"grade", stores.grade(store)}, {"used_count", stores.used(store)}}));
}

/// A visitor learns nothing of the owner's money and stores.
Json::Value getHome(const Call& call)
{
    const Player owner = call.world.player(json::integer(call.data));
    const bool isOwn = owner.id() == call.player.id();
    noteVisitor(owner, call.player);
    if (isOwn) {
        followBuildingEvent(owner);
        makeNeighboursTrains(owner);
    }
    const Json::Value none(Json::arrayValue);
    Json::Value home = record({
        {"user_currency", isOwn ? currencyOf(owner) : record({{"user_id", owner.id()}})},
        {"user_friend_code", friendCodeOf(owner)},
        {"sync_server_info", record({{"host", kSyncHost},
                                     {"port", call.world.setup.syncPort},
                                     {"ticket", syncTicket(call.player.id())}})},
        {"map_object_list", none},
        {"map_static_object_list", none},
        {"inven_item_list", none},
        {"inven_object_list", none},
        {"user_inventory", none},
        {"user_event_share_data", isOwn ? eventShareData(owner) : none},
        {"mystery_box", mysteryBoxOn(call.player, owner)},
        {"tsuri_enabled", canSail(owner)},
        {"house_enabled", hasHouse(owner)},
        {"house_alarm", isOwn ? houseAlarm(call) : record({{"alarm_type", "NONE"}})},
        {"user_house_share_data",
         record({{"GACHA_HOUSE_RESIDENT_TICKET", isOwn ? houseTickets(owner) : none}})},
    });
    introduceOwner(home, owner, call.player);
    std::map<int, int> placed = addObjects(owner, home);
    if (isOwn) {
        addObjectCounts(owner.farm(), std::move(placed), home);
        addStores(owner.stores(), home);
        if (hasHouse(owner)) // a shop on the farm may sell things for it
            home["house_inven_object_list"] = furnitureCounts(owner, true);
    }
    return followedBy(std::move(home), "resident_all_get", allResidents(owner));
}

void unlock(const Call& call)
{
    const auto found =
        std::ranges::find_if(kUnlockBits, [&](const auto& bit) { return call.data == bit.first; });
    require(found != std::end(kUnlockBits), kUnknown, "There is no such feature to unlock.");
    call.player["unlock_set"] = json::integer(call.player["unlock_set"]) | found->second;
}

template <Json::Value (*part)(Player)>
Json::Value own(const Call& call)
{
    return part(call.player);
}

const AddActions kActions{each("user_home_get", "user_list", getHome, "user_home_list"),
                          each("user_home_first_get", "user_list", getHome, "user_home_list"),
                          once("user_info_get", own<infoOf>),
                          once("user_status_get", own<statusOf>, "user_status_list"),
                          once("user_currency_get", own<currencyOf>),
                          once("house_alarm_get", houseAlarm),
                          each("user_unlock", "unlock_list", unlock)};

} // namespace

void introduceOwner(Json::Value& home, Player owner, Player visitor)
{
    home["user_info"] = infoOf(owner);
    home["user_info"]["is_like"] = likesToday(visitor, owner.id());
    home["user_profile"] = profileOf(owner);
    home["user_status"] = statusOf(owner);
    home["user_house_snapshot"] = record({{"snapshot", ""}}); // no picture of a room is ever taken
    home["event_room_score_bonus"] = roomBonus(owner);
}

void addBelongings(Json::Value& home, Player owner)
{
    std::map<int, int> placed;
    for (const PlacedObject& object : owner.farm().objects().all())
        ++placed[object.kind];
    addObjectCounts(owner.farm(), std::move(placed), home);
    addStores(owner.stores(), home);
}

Json::Value infoOf(Player player)
{
    const int treesInNeed = trees::countInNeed(player);
    return record({{"user_id", player.id()},
                   {"nickname", json::text(player["nickname"])},
                   {"mid", json::text(player["account"], "mid")},
                   {"unlock_set", json::integer(player["unlock_set"])},
                   {"link_message", json::flag(player["settings"], "link_message")},
                   {"tree_help_count", treesInNeed},
                   {"is_help", treesInNeed > 0 || trainHelpTime(player) != 0},
                   {"help_time", std::max(trees::helpTime(player), trainHelpTime(player))},
                   {"house_grade", std::max(json::number(player["house_grade"]), 1)},
                   {"img_url", pictureOf(player)},
                   {"daily_invite_count", invitationsToday(player)},
                   {"daily_visit_reward", visitPointsToday(player)},
                   {"daily_visit_reset_date", visitResetDate(player.world())},
                   {"next_ad_time", player.state<Stand>().nextAdvertAt},
                   {"roadshop_sold_count", countListings(player, true)},
                   {"roadshop_reg_count", countListings(player, false)},
                   {"mail_receive_time", player.state<Mailbox>().receivedAt},
                   {"mail_read_time", player.state<Mailbox>().readAt}});
}

} // namespace server
