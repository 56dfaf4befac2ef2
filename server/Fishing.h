// What a player has for fishing: his level, gear, fish book and spots, and the fish on his line. Money lies
// in his wallet, as all money does. The names of the fields are those that the game reads.
#pragma once

#include "server/Player.h"

namespace server {

namespace fishing {

struct Rod
{
    int id = 0; ///< of this one
    int kind = 0;
    int level = 1;
    int exp = 0;
    int wear = 0;
    bool isChosen = false;
    Time cameAt = 0;

    void fields(auto&& field)
    {
        field("instance_id", id);
        field("rod_id", kind);
        field("level", level);
        field("exp", exp);
        field("spend_durability", wear);
        field("is_equipped", isChosen);
        field("create_time", cameAt);
    }
};

struct Bait
{
    int kind = 0;
    int count = 0;
    bool isChosen = false;

    void fields(auto&& field)
    {
        field("bait_id", kind);
        field("total_count", count);
        field("is_equipped", isChosen);
    }
};

struct Accessory
{
    Id id = 0; ///< the game gives it the same one
    int kind = 0;
    int wear = 0;
    int rod = 0; ///< 0: in no slot
    int slot = 0;
    Time cameAt = 0;

    void fields(auto&& field)
    {
        field("client_action_id", id);
        field("accessory_id", kind);
        field("spend_durability", wear);
        field("equip_rod_instance_id", rod);
        field("slot_no", slot);
        field("create_time", cameAt);
    }
};

struct Boost
{
    int kind = 0;
    int count = 0;
    Time startedAt = 0;

    void fields(auto&& field)
    {
        field("boost_id", kind);
        field("total_count", count);
        field("start_time", startedAt);
    }
};

/// Of the fish book.
struct Page
{
    int fish = 0;
    int shortest = 0;
    int longest = 0;
    int caught = 0;

    void fields(auto&& field)
    {
        field("fish_id", fish);
        field("length_min", shortest);
        field("length_max", longest);
        field("catch_count", caught);
    }
};

struct Spot
{
    int id = 0;
    bool isComplete = false; ///< and the reward for it was given
    int catches = 0;         ///< until the boss comes
    int bossCasts = 0;
    bool isBossThere = false;

    void fields(auto&& field)
    {
        field("spot_id", id);
        field("is_complete_reward", isComplete);
        field("normal_mode_catch_count", catches);
        field("boss_mode_cast_count", bossCasts);
        field("is_boss_mode", isBossThere);
    }
};

struct Record
{
    int total = 0;
    int today = 0;
    int bestFish = 0;
    int bestLength = 0;
    std::string bestDate;
    Time day = 0; ///< of the last catch

    void fields(auto&& field)
    {
        field("catch_count_total", total);
        field("catch_count_today", today);
        field("best_big_fish_id", bestFish);
        field("best_big_fish_length", bestLength);
        field("best_big_fish_catch_date", bestDate);
        field("day", day);
    }
};

/// What is on the line. Its end is told once; a cast that never ends is a lost fish.
struct Cast
{
    Time at = 0; ///< 0: there is none
    int spot = 0;
    int fish = 0;
    int length = 0;
    int rod = 0;
    int hit = 0;      ///< what a hit with this gear takes from the fish, in thousandths
    int critical = 0; ///< the same in the inner ring
    int retries = 0;  ///< each paid for
    Rewards drops = {};

    void fields(auto&& field)
    {
        field("at", at);
        field("spot_id", spot);
        field("fish_id", fish);
        field("length", length);
        field("rod", rod);
        field("hit", hit);
        field("critical", critical);
        field("retries", retries);
        field("drops", drops);
    }
};

} // namespace fishing

struct Fisher
{
    static constexpr const char* kTopic = "tsuri";

    int level = 1;
    std::int64_t exp = 0;
    bool hasPurse = false; ///< that of his first tackle
    std::vector<fishing::Rod> rods = {};
    std::vector<fishing::Bait> baits = {};
    std::vector<fishing::Accessory> accessories = {};
    std::vector<fishing::Boost> boosts = {};
    std::vector<fishing::Page> book = {};
    std::vector<fishing::Spot> spots = {};
    fishing::Record record = {};
    fishing::Cast cast = {};
    std::int64_t foughtUntil = 0;    ///< in milliseconds: when his last catch can have ended at the earliest
    int spot = 0;                    ///< where he is
    std::vector<int> openSpots = {}; ///< that he knows of: the next catch tells him of others
    std::vector<int> bites = {};     ///< until he has landed them, no other fish is drawn
    int lastRod = 0;
    Id nextClientId = 1; ///< for the accessories that the game numbers itself

    void fields(auto&& field)
    {
        field("level", level);
        field("exp", exp);
        field("has_purse", hasPurse);
        field("rods", rods);
        field("baits", baits);
        field("accessories", accessories);
        field("boosts", boosts);
        field("book", book);
        field("spots", spots);
        field("record", record);
        field("cast", cast);
        field("fought_until", foughtUntil);
        field("spot", spot);
        field("open_spots", openSpots);
        field("bites", bites);
        field("last_rod", lastRod);
        field("next_client_id", nextClientId);
    }
};

/// With the sample "first_tackle" when he has never fished.
Fisher& fisherOf(Player player);

// These refuse what he does not have.
fishing::Rod& rodOf(Fisher& fisher, int id);
fishing::Bait& baitOf(Fisher& fisher, int kind);
fishing::Accessory& accessoryOf(Fisher& fisher, Id id);
/// Made at the first use.
fishing::Spot& spotOf(Fisher& fisher, int id);

// Rows of the master data. They refuse an unknown id.
const Json::Value& fishKind(const World& world, int id);
const Json::Value& rodKind(const World& world, int id);
const Json::Value& baitKind(const World& world, int id);
const Json::Value& accessoryKind(const World& world, int id);
const Json::Value& spotKind(const World& world, int id);
std::int64_t fishingFactor(const World& world, const char* name);

bool isInBook(const Fisher& fisher, int fish);
bool isBookFull(const World& world, const Fisher& fisher, int spot);
bool isSpotOpen(const World& world, const Fisher& fisher, int spot);
/// One that cannot wear out never is.
bool isWornOut(const World& world, const fishing::Rod& rod);

/// Those that wait for more than a level.
std::vector<int> openSpots(const World& world, const Fisher& fisher);

/// The fight is over, and has worn the rod. Nothing when there was none.
void endCast(Player player, bool isCaught);
/// A new level brings its rewards by mail.
void gainFishingExp(Player player, std::int64_t amount);
/// Refuses him who has as many rods as he may have.
void requireRoomForRod(Player player);
/// The game must hear of each: see withRods().
fishing::Rod& grantRod(Player player, int kind);
/// The rod gains experience, as far as its rank lets it rise. True when it has gained a level.
bool teach(Player player, fishing::Rod& rod, int exp);
/// Whether the goods are of use at the fishing grounds only.
bool isForFishing(const Goods& goods);
/// For Player::credit().
void creditForFishing(Player player, const Goods& goods);
/// He has won money for fishing, not bought it.
void countFishingMoney(Player player, const Goods& goods);
/// The result of an entry, followed by the rods as "tsuri_rod_get".
Json::Value withRods(Json::Value result, const std::vector<fishing::Rod>& rods);
/// Credits the goods, and tells of a rod among them.
Json::Value handOver(Player player, const Goods& goods, Json::Value result = Json::objectValue);

/// Deeds at the fishing grounds have names of their own: a level there is no level of the farm.
std::string fishingDeed(const std::string& type);

} // namespace server
