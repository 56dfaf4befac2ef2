// The score of a room. The game works it out by the same rules (House/Rooms/RoomScore.cpp), in the same order
// of floating-point steps, so that both come to the same number.
#include "server/House.h"

#include "server/Events.h"
#include "server/Lodgers.h"
#include "server/World.h"

#include <algorithm>
#include <cmath>
#include <set>

namespace server {
namespace {

// One kind of thing in the house, with how many of it there are. allPlaced() makes one entry per
// kind, so code that counts entries counts kinds, not pieces.
struct Pieces
{
    FurnitureKind kind;
    int count = 0;
};

/// By kind.
std::vector<Pieces> allPlaced(Player player)
{
    // The map sorts the kinds by id, which fixes the order in which roomBonus() adds up its
    // floats.
    std::map<int, int> counts;
    for (const Furniture& piece : player.records<Furniture>().all())
        ++counts[piece.kind];
    // Floors and walls belong to the rooms and have no furniture record, so they must be added
    // here.
    for (const house::Room& room : player.state<House>().rooms)
        for (const house::Surface& surface : {room.floor, room.wall})
            ++counts[surface.kind];
    std::vector<Pieces> placed;
    // A kind that the master data do not list is left out, and so scores nothing.
    for (const auto& [kind, count] : counts)
        if (const auto& rows = player.world().data().rows("house/house_object_list", "object_id", kind);
            !rows.empty())
            placed.push_back({fromJson<FurnitureKind>(rows.front()), count});
    return placed;
}

const Json::Value& table(const World& world, const char* name)
{
    return json::member(world.data().section("house/house_json_factor_list"), name);
}

/// A floor or wall counts for all of the room that it covers, and of the rugs only the best.
std::int64_t pointsOf(const std::vector<Pieces>& placed, int roomSize)
{
    std::int64_t points = 0;
    int bestRug = 0;
    // Rugs compete by their points, whatever their number. For floors and walls the whole-number
    // division comes first: 250 points over a size of 100 make 2, so a room of size 144 gets 288
    // and not 360. The test of the size also prevents a division by zero.
    for (const auto& [kind, count] : placed)
        if (kind.isRug())
            bestRug = std::max(bestRug, kind.points);
        else if (!kind.isFloor() && !kind.isWall())
            points += std::int64_t{kind.points} * count;
        else if (kind.size > 0)
            points += std::int64_t{kind.points / kind.size} * roomSize * count;
    return points + bestRug;
}

/// Of those who live in the rooms, each by that share of his worth.
template <class Share>
float pointsOfLodgers(Player player, Share shareOf)
{
    // Rounding depends on the order of the additions, so the lodgers must be taken in the order in
    // which lodgersOf() has them.
    float points = 0;
    for (const Lodger& lodger : lodgersOf(player))
        if (lodger.slot != Lodger::kNoSlot)
            points += shareOf(lodger) * lodgerScore(player.world(), lodger);
    return points;
}

// The factor for the points of the furniture. It starts at 1 and grows by the value of each
// different type, however many pieces share it: types worth 0.05 and 0.1 make 1.15. The sorted set
// fixes the order of the additions.
float unitBonus(const World& world, const std::vector<Pieces>& placed)
{
    std::set<std::string> types;
    for (const Pieces& pieces : placed)
        types.insert(pieces.kind.decoType);
    float unit = 1;
    for (const std::string& type : types)
        unit += static_cast<float>(json::real(table(world, "HOUSE_DECO_TYPE_VALUE"), type));
    return unit;
}

// How many different kinds of each set are there. Three chairs of one kind count once, and kinds
// with set 0 belong to none.
std::map<int, int> kindsBySet(const std::vector<Pieces>& placed)
{
    std::map<int, int> kinds;
    for (const Pieces& pieces : placed)
        if (pieces.kind.set > 0)
            ++kinds[pieces.kind.set];
    return kinds;
}

/// 0 while something is missing.
int bonusOfWhole(const World& world, int set, int kinds)
{
    const std::string key = std::to_string(set);
    const Json::Value& whole = json::member(table(world, "HOUSE_SET_COUNT"), key);
    // A set that the table does not list can never be whole, hence the test for null.
    return !whole.isNull() && json::number(whole) <= kinds
               ? json::number(table(world, "HOUSE_SET_COMPLETE_BONUS"), key)
               : 0;
}

// What sets add to the score: forPieces sums over the sets that are far enough along, while
// forBestWhole takes the highest bonus of a single whole set.
struct SetBonuses
{
    int forPieces = 0;
    int forBestWhole = 0;
};

SetBonuses setBonuses(const World& world, const std::vector<Pieces>& placed)
{
    const std::map<int, int> kindsOf = kindsBySet(placed);
    const int fewest =
        json::number(world.data().section("house/house_factor_list"), "HOUSE_ROOM_SCORE_SET_ITEM_COUNT");
    SetBonuses bonuses;
    // A kind counts once here, whatever its number. If 3 kinds are needed and 4 of a set are
    // there, worth 10 each, they add 40; with 2 kinds the set adds nothing.
    for (const Pieces& pieces : placed)
        if (pieces.kind.set > 0 && kindsOf.at(pieces.kind.set) >= fewest)
            bonuses.forPieces +=
                json::number(table(world, "HOUSE_DECO_PURCHASE_TYPE_VALUE"), pieces.kind.purchaseType);
    for (const auto& [set, kinds] : kindsOf)
        bonuses.forBestWhole = std::max(bonuses.forBestWhole, bonusOfWhole(world, set, kinds));
    return bonuses;
}

/// Which share of its score an overfilled room loses.
float penaltyOf(const Json::Value& plan, const std::vector<Pieces>& placed)
{
    // Floors, walls, rugs and what hangs on the wall take up no space in this sum.
    int area = 0;
    for (const auto& [kind, count] : placed)
        if (!kind.isFloor() && !kind.isWall() && !kind.isRug() && !kind.hangsOnWall())
            area += kind.size * count;
    // Sorted by their lower ends, so that the shares are added in the same order however the plan
    // lists them.
    std::map<int, Json::Value> bands;
    for (const Json::Value& band : json::list(plan, "penalty"))
        bands.emplace(json::number(band, "min"), band);
    float share = 0;
    // Works like tax brackets: each band charges its percentage for the part of the area that lies
    // within it. With 1 percent from 101 to 120 and 2 percent from 121 on, an area of 125 loses 20
    // × 0.01 + 5 × 0.02, which is 0.3.
    for (const auto& [min, band] : bands)
        if (area >= min)
            share += static_cast<float>(json::real(band, "penalty")) * 0.01f *
                     static_cast<float>(std::min(area, json::number(band, "max")) - min + 1);
    return std::clamp(share, 0.0f, 1.0f);
}

// Cuts off the fraction and does not go below 0: 999 points with a penalty of 0.1 leave 899.
int withoutPenalty(float points, float penalty)
{
    return static_cast<int>(std::max(points - penalty * points, 0.0f));
}

// The master data's row for the room that is his home now. houseOf() refuses a player without a
// house, so callers ask hasHouse() first.
const Json::Value& shownPlan(Player player)
{
    House& house = houseOf(player);
    return roomPlan(player.world(), roomOf(house, house.shownRoom));
}

/// In percent.
int eventBonus(const Event& event, const std::string& type, int id)
{
    // The first entry that matches decides, and what the event does not mention gets 0.
    for (const Json::Value& detail : event.details())
        for (const Json::Value& item :
             json::list(json::member(detail, "condition"), "interior_score_bonus_list"))
            if (json::text(item, "type") == type && json::number(item, "id") == id)
                return json::number(item, "score_bonus");
    return 0;
}

} // namespace

int roomScore(Player player)
{
    if (!hasHouse(player))
        return 0;
    const World& world = player.world();
    const Json::Value& plan = shownPlan(player);
    const std::vector<Pieces> placed = allPlaced(player);
    const SetBonuses sets = setBonuses(world, placed);
    // Keep the order of these additions, since another one may round differently. The unit bonus
    // multiplies the points of the furniture, but not those of lodgers or sets.
    const float points =
        pointsOfLodgers(player, [](const Lodger&) { return 1.0f; }) +
        unitBonus(world, placed) * static_cast<float>(pointsOf(placed, json::number(plan, "expandSize"))) +
        static_cast<float>(sets.forPieces) + static_cast<float>(sets.forBestWhole);
    // The fraction goes before the penalty is taken, and once more after it.
    return withoutPenalty(std::trunc(points), penaltyOf(plan, placed));
}

int roomBonus(Player player)
{
    // Of several running events the first alone counts.
    const std::vector<Event> events = Calendar(player.world()).running("INTERIOR_SCORE_BONUS");
    if (events.empty() || !hasHouse(player))
        return 0;
    const std::vector<Pieces> placed = allPlaced(player);
    const auto shareOf = [&](const std::string& type, int id) {
        return static_cast<float>(eventBonus(events.front(), type, id)) * 0.01f;
    };
    // Unlike in roomScore(), floors and walls count with their plain points here, and nothing is
    // cut off before the penalty. With 20 percent on a kind, 3 pieces of 50 points bring 30.
    float points = 0;
    for (const auto& [kind, count] : placed)
        points +=
            shareOf("HOUSE_OBJECT", kind.id) * static_cast<float>(kind.points) * static_cast<float>(count);
    points +=
        pointsOfLodgers(player, [&](const Lodger& lodger) { return shareOf("HOUSE_RESIDENT", lodger.id); });
    return withoutPenalty(points, penaltyOf(shownPlan(player), placed));
}

// Counts pieces, not kinds: three equal chairs of the set make 3.
int placedOfSet(Player player, int set)
{
    int count = 0;
    for (const Pieces& pieces : allPlaced(player))
        count += pieces.kind.set == set ? pieces.count : 0;
    return count;
}

// In ascending order. A whole set whose bonus is 0 is not listed; of those listed, setBonuses()
// takes the best one alone.
std::vector<int> completeSets(Player player)
{
    std::vector<int> complete;
    for (const auto& [set, kinds] : kindsBySet(allPlaced(player)))
        if (bonusOfWhole(player.world(), set, kinds) > 0)
            complete.push_back(set);
    return complete;
}

} // namespace server
