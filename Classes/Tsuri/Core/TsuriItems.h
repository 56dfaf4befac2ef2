// What the player owns for fishing: rods, baits, accessories and boosts, his fish book, and how far each spot
// is from its boss.
#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

/// Kinds of gear, as the tool box has them.
enum TSURI_ITEM_TYPE : int
{
    TSURI_ITEM_NONE = 0,
    TSURI_ITEM_ROD = 1,
    TSURI_ITEM_BAIT = 2,
    TSURI_ITEM_ACCESSORY = 7
};

struct TsuriAccessory
{
    std::int64_t client_action_id = 0; ///< its key
    int accessory_id = 0;
    int spend_durability = 0;
    bool is_equipped = false;
    int equip_rod_instance_id = 0; ///< 0: in no slot
    int slot_no = 0;
    bool is_new = false;
    std::int64_t create_time = 0; ///< server seconds
};
/// Whoever shows one may keep it: a reload makes new ones.
using TsuriAccessoryRef = std::shared_ptr<const TsuriAccessory>;

struct TsuriRod
{
    int level = 0;
    int exp = 0;         ///< since this level
    int instance_id = 0; ///< its key
    int rod_id = 0;
    int spend_durability = 0;
    bool is_equipped = false;
    bool is_new = false;
    std::int64_t create_time = 0;
    std::vector<TsuriAccessoryRef> accessories = {}; ///< in its slots, in the order in which they came there
};

struct TsuriBait
{
    int bait_id = 0;
    int total_count = 0;
    bool is_equipped = false;
    bool is_new = false;
};

struct TsuriBook
{
    int fish_id = 0;
    int length_min = 0;
    int length_max = 0;
    int catch_count = 0;
};

struct TsuriBoost
{
    int boost_id = 0;
    int kind = 0;
    int total_count = 0;
    std::int64_t start_time = 0; ///< server seconds; 0 when it was never started
};

struct TsuriSpotStatus
{
    int spot_id = 0;
    bool is_complete_reward = false;
    int normal_mode_catch_count = 0;
    int boss_mode_cast_count = 0;
    bool is_boss_mode = false;
};

/// What the server has put on the hook at the last cast.
struct TsuriNextFish
{
    int fish_id = 0;
    int length = 0;
    std::string timeline_obs_oid; ///< the picture of a post about it; empty without one
};
