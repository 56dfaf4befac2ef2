// A player's residents. One has a place in the house, or works in a building, or waits in store; in the first
// two cases a reward is on its way.
#pragma once

#include "server/Dwellers.h"

namespace server {

struct Resident : Dweller
{
    Id building = 0;
    Goods bonus = {}; ///< comes with the next reward

    bool isInStore() const { return Dweller::isInStore() && building == 0; }

    void fields(auto&& field)
    {
        Dweller::fields(field);
        field("resident_id", id);
        field("building_slot_id", building);
        field("bonus_reward", bonus);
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
/// That product: the same for a lodger of the house.
Goods replacementOfResident(const World& world);
/// The result of an entry, followed by the resident's record as "resident_get". Keys such as "is_gacha_get"
/// go with the record.
Json::Value withResident(Json::Value result, Player player, int id, const Json::Value& more = {});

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
