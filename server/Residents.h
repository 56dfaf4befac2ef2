// A player's residents. One has a place in the house, or works in a building, or waits in store; in the first
// two cases a reward is on its way.
#pragma once

#include "server/Calendar.h"
#include "server/Player.h"

namespace server {

struct Resident
{
    static constexpr int kNoSlot = -1;

    int id = 0; ///< of his kind: nobody is there twice
    Time cameAt = 0;
    int grade = 1;
    int gathered = 0; ///< rewards since he last rose
    int slot = kNoSlot;
    Id building = 0;
    Time rewardFrom = 0;
    Time rewardAt = 0;
    Goods bonus = {};   ///< comes with the next reward
    Time eventFrom = 0; ///< since when he could be bringing what an event has for him

    bool isInStore() const { return slot == kNoSlot && building == 0; }

    void fields(auto&& field)
    {
        field("resident_id", id);
        field("reg_time", cameAt);
        field("grade", grade);
        field("levelup_exp", gathered);
        field("slot", slot);
        field("building_slot_id", building);
        field("autogen_start_time", rewardFrom);
        field("autogen_end_time", rewardAt);
        field("bonus_reward", bonus);
        field("event_start_time", eventFrom);
    }
};

std::vector<Resident>& residentsOf(Player player);
/// Refuses one whom the player does not have.
Resident& residentOf(Player player, int id);
/// His row of the master data. Refuses an unknown id.
const Json::Value& residentKind(const World& world, int id);

/// Into the store; one who is there already rises by a grade, as far as he can. Player::credit() does this
/// for a "RESIDENT". The game learns of it by withResident().
Resident& grantResident(Player player, int id);
/// What he gets when he is given these: a resident who has nothing left to learn is replaced by a product.
Goods worthTo(Player player, const Goods& goods);
/// The result of an entry, followed by the resident's record as "resident_get". Keys such as "is_gacha_get"
/// go with the record.
Json::Value withResident(Json::Value result, Player player, int id, const Json::Value& more = {});

/// He has been given a place or a work at that time, or has left it.
void startRewards(Player player, Resident& resident, Time from);
void stopRewards(Resident& resident);

// --- For homes, events and sample players ---

/// The data of "resident_all_get", which follows each home.
Json::Value allResidents(Player owner);
/// The friendship points that his neighbours' residents have given him, and when that count begins anew.
std::int64_t visitPointsToday(Player player);
std::string visitResetDate(World& world);
/// What his residents bring in that event, if it has any.
void addEventResidents(Player player, const Event& event, Json::Value& state);
/// A sample player's "autogen_end_time" counts from now; without one, the wait begins now.
void settleSampleResidents(Player player);

} // namespace server
