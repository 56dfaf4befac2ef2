// The records of fishing's master data: spots, fish, baits, rods, accessories and boosts. They stay where
// they are until the next login; screens that may outlive it keep ids.
#pragma once

#include "Data/Reward.h"

#include <cstdint>
#include <string>
#include <utility>
#include <vector>

/// What a bait is for.
enum BAIT_FISH_TYPE : int
{
    BAIT_FISH_NORMAL = 0,
    BAIT_FISH_BOSS = 1,
    BAIT_FISH_BIG = 2
};

/// Kinds of water, of spots and of the rods that are made for them.
enum TSURI_WATER : int
{
    TSURI_WATER_ANY = 0,
    TSURI_WATER_RIVER = 1,
    TSURI_WATER_SEA = 2
};

struct SpotInfo
{
    const std::string& getName() const;

    int spot_id = 0;
    int area_id = 0;
    int spot_code = 0; ///< a TSURI_WATER
    int difficulty_code = 0;
    int unlock_level = 0;
    std::string unlock_type; ///< "NONE", "FISH_GATHER" or "SPOT_COMPLETE"
    int unlock_value = 0;    ///< the fish to catch, or the spot whose book is to be full
    int boss_fish_id = 0;
    std::vector<Reward> clear_reward; ///< for a full book
    int boss_mode_need_count = 0;     ///< catches until the boss comes
    int boss_mode_count = 0;          ///< casts that he stays

    // These two follow the player: see TsuriMgr::updateSpotUnlockData().
    bool is_unlocked = false;
    bool is_new_unlock = false; ///< and he has not seen it yet
};

struct FishInfo
{
    static constexpr int kBoss = 999;

    const std::string& getName() const;
    bool isBoss() const { return fish_type == kBoss; }
    bool isBig() const { return fish_type >= 996 && fish_type < kBoss; }

    int fish_id = 0;
    int fish_type = 0; ///< 0: a normal fish
    int spot_id = 0;
    int rare_id = 0;
    int color_id = 0;
    std::string shadow_id; ///< the picture under the water
    int pattern_id = 0;
    int length_min = 0;
    int length_max = 0;
    int hp = 0;
    int miss_hp_up = 0;     ///< what a miss gives back to the fish
    int miss_time_down = 0; ///< and takes from the player
    int defence = 0;
    int tsuri_exp = 0;
    int rod_exp = 0;
    int tsuri_coin = 0;
};

/// How a fish swims. Rates are in percent, times in seconds.
struct FishMovePattern
{
    int pattern_id = 0;
    float acceleration = 500;
    float velocity = 150;
    float angleVelocity = 560;
    int knockBackRate = 75;
    int randomStopRate = 50;
    float knockBackVelocity = 360;
    float knockBackAcceleration = 400;
    float knockBackDist = 50;
    float randomSlowMoveTime = 0.8f;
    int randomSlowOnRotateRate = 10;
};

struct BaitInfo
{
    bool isEnable(int spotId) const;
    /// It is never used up.
    bool isInfiniteBait() const;
    const std::string& getName() const;
    const std::string& getDescription() const;
    /// How difficult the spots are where it helps, such as "Easy" or "Easy ~ Hard".
    std::string getAreaDescription() const;
    /// The TSURI_WATER that all its spots share; 0 when they differ.
    int getAreaCode() const;

    int bait_id = 0;
    int rare_id = 0;
    std::vector<int> spot_list; ///< empty: all spots
    int use_fish_type = 0;      ///< a BAIT_FISH_TYPE
};

/// What gear costs. Only currencies are taken.
struct TsuriPrice
{
    void setFromJson(const Json::Value& price);

    int type = 0; ///< 1: a currency
    int id = 0;   ///< a CURRENCY_TYPE
    int value = 0;
};

struct RodInfo
{
    int attackAt(int level) const { return default_attack + increase_attack * (level - 1); }
    int criticalAt(int level) const { return default_critical + increase_critical * (level - 1); }

    int rod_id = 0;
    int area_code = 0; ///< a TSURI_WATER
    int rank_id = 0;   ///< its rarity
    int color_id = 0;
    int durability = 0;
    int default_attack = 0;
    int increase_attack = 0;
    int default_critical = 0;
    int increase_critical = 0;
    int slot_num = 0;
    TsuriPrice repair_conf; ///< for each point of durability
};

struct RodRankInfo
{
    int rank_id = 0;
    int rank_code = 0;
    int exp_id = 0;
    int compose_exp = 0; ///< what a rod of this rarity gives to another
};

struct RodExpInfo
{
    int exp_id = 0;
    std::vector<std::pair<int, int>> levels; ///< level and the experience it needs; the last is the top level
};

struct TsuriAccessoryInfoCondition
{
    enum TYPE : int
    {
        NONE = 0,
        AREA = 1,
        SPOT = 2,
        FISH_TYPE = 3,
        COLOR = 4
    };

    int condition_type = NONE;
    int condition_value = 0;
};

struct TsuriAccessoryInfoSpec
{
    enum TYPE : int
    {
        DAMAGE = 0,
        SPEED = 1
    };
    enum NUMERAL_TYPE : int
    {
        PERCENT = 0,
        NUMERAL = 1
    };

    int spec_type = DAMAGE;
    int numeral_type = PERCENT;
    int spec_value = 0;
};

struct TsuriAccessoryInfo
{
    int accessory_id = 0;
    int rare_id = 0;
    int durability = 0;
    std::vector<TsuriAccessoryInfoCondition> conditions;
    std::vector<TsuriAccessoryInfoSpec> specs;
    TsuriPrice repair_conf;
    TsuriPrice sell_conf;
};

struct TsuriBoostInfo
{
    /// The bit of the boosts that raise experience.
    static constexpr int kExperience = 1;

    int boost_id = 0;
    std::string boost_type;
    std::int64_t start_time = 0; ///< server seconds
    std::int64_t end_time = 0;
    std::int64_t open_period = 0; ///< how long it works, in seconds
    TsuriPrice price_info;
    Reward reward;  ///< what it raises
    float rate = 1; ///< 1.2 for 20 percent more
    int kind = 0;
};

/// The numbers by which fishing is tuned.
struct TsuriFactors
{
    int exchangeRateGemFishCoin = 0; ///< gems for 1000
    int exchangeRateGemPerRodRepairTool = 0;
    int exchangeRateGemPerAccessoryRepairTool = 0;
    int tsuriMaxLevel = 0;
    int tsuriCastFishTime = 0; ///< seconds that a fight lasts
    int rodMaxCount = 0;
    int rodComposeDefaultPrice = 0;
    int tsuriRetryFishGem = 0;
    int infinityBaitId = 0;
    float rodDurabilityZeroAttackPercent = 0; ///< the share of its attack that a worn-out rod keeps: 0.5
    int accessoryZeroDurabilitySellPrice = 0;

    // The fishing levels from which something is there
    int tsuriFishDropLevelLimit = 0;
    int tsuriFishItemDropLevelLimit = 0;
    int tsuriShopUnlockLevel = 0;
    int tsuriGachaUnlockLevel = 0;
    int tsuriBoostUnlockLevel = 0;
    int currencyFishCoinProbUnlockLevel = 0;
    int currencyFishBallProbUnlockLevel = 0;
    int currencyGachaTicketProbUnlockLevel = 0;
};

/// What the player has caught so far.
struct TsuriProfile
{
    int catch_count_total = 0;
    int catch_count_today = 0;
    int best_big_fish_id = 0;
    int best_big_fish_length = 0;
    std::string best_big_fish_catch_date;
};
