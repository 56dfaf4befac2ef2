// The lodgers of a player's house. Some have a place behind one of its doors; the others wait in store. Those
// at home bring their owner leaves, and a few to each visitor.
#pragma once

#include "server/Dwellers.h"

namespace server {

struct Lodger : Dweller
{
    int house = 0;     ///< in whose room he is; 0 in store
    bool isNew = true; ///< his owner has not been told of him yet

    void fields(auto&& field)
    {
        Dweller::fields(field);
        field("house_resident_id", id);
        field("house_id", house);
        field("is_new", isNew);
    }
};

std::vector<Lodger>& lodgersOf(Player player);
/// Refuses one whom the player does not have.
Lodger& lodgerOf(Player player, int id);
/// His row of the master data. Refuses an unknown id.
const Json::Value& lodgerKind(const World& world, int id);

/// Into the store; one who is there already learns from it. The game is told by withLodger().
Lodger& grantLodger(Player player, int id);
/// He has risen by a grade, and his owner sees it.
void countRise(Player player, const Lodger& lodger);
/// What he gets when he is given this: a lodger who has nothing left to learn is replaced by a product.
Goods lodgerWorth(Player player, const Goods& goods);
/// The result of an entry, followed by the lodger's record as "house_resident_get". Keys such as
/// "is_gacha_get" go with the record.
Json::Value withLodger(Json::Value result, Player player, int id, const Json::Value& more = {});

// --- For houses, events and sample players ---

/// The data of "house_resident_all_get", which follows each house.
Json::Value allLodgers(Player owner, Player visitor);
/// Whether one of them has a reward for him.
bool isLodgerDue(Player player);
/// The decorations that he has had from them.
Json::Value exchangedDecorations(Player player);
/// He looks at that house now: its lodgers, and no others, have something for him.
void offerVisitRewards(Player visitor, Player host);
/// The leaves that he has got on visits today.
std::int64_t visitLeavesToday(Player player);
/// What his lodgers bring in that event, if it has any.
void addEventLodgers(Player player, const Event& event, Json::Value& state);
/// Those of a sample house.
void settleSampleLodgers(Player player, int house, const Json::Value& lines);
/// What one of them adds to the score of the room.
float lodgerScore(const World& world, const Lodger& lodger);

} // namespace server
