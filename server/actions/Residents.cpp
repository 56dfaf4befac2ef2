// Residents: their places in the house, and what they bring their player and his visitors.
#include "server/Residents.h"
#include "server/Texts.h"

#include "server/Deeds.h"
#include "server/Events.h"
#include "server/Social.h"
#include "server/Workers.h"

#include <algorithm>

namespace server {
namespace {

/// One reward in so many comes with a bonus.
constexpr std::uint32_t kRewardsPerBonus = 4;

// The list is a vector, so adding a resident may move the others. References from residentsOf stay
// good, but those from residentOf may not outlive a grantResident.
struct Residents
{
    static constexpr const char* kTopic = "residents";

    std::vector<Resident> list;

    void fields(auto&& field) { field("resident_list", list); }
};

// Uses the day and amount of VisitGifts under a topic of its own, and stores the amount as
// "points".
struct VisitRewards : VisitGifts
{
    static constexpr const char* kTopic = "visit_rewards";

    void fields(auto&& field)
    {
        field("day", day);
        field("points", amount);
    }
};

// --- The master data ---------------------------------------------------------------------------------------

const Json::Value& kindOf(Player player, const Resident& resident)
{
    return residentKind(player.world(), resident.id);
}

/// 0 for what is there from the start.
int unlockLevel(const World& world, const std::string& type, int id)
{
    // Several rows may unlock the same thing, and the lowest level wins: rows of 12 and 8 give 8.
    // The id alone does not settle it, since the type of each row is compared too.
    int level = 0;
    for (const Json::Value& row : world.data().rows("base/unlock_user_level", "target_id", id))
        if (const int from = json::number(row, "user_level"); json::text(row, "type") == type)
            level = level == 0 ? from : std::min(level, from);
    return level;
}

// A player who has never enlarged his house has no grade stored and counts as grade 1.
int houseGrade(Player player)
{
    return std::max(json::number(player["house_grade"]), 1);
}

// --- Records -----------------------------------------------------------------------------------------------

Json::Value recordOf(Player owner, const Resident& resident)
{
    Json::Value told = dwellerRecord(kindOf(owner, resident), resident);
    if (resident.building == 0)
        told.removeMember("building_slot_id");
    return told;
}

Json::Value listOf(Player owner)
{
    Json::Value list(Json::arrayValue);
    for (const Resident& resident : residentsOf(owner))
        if (!owner.world().data().rows("base/resident_list", "resident_id", resident.id).empty())
            list.append(recordOf(owner, resident)); // whom the master data has dropped lies idle
    return record({{"result", true}, {"resident_list", list}});
}

// --- Rewards -----------------------------------------------------------------------------------------------

Goods drawBonus(Player player, const Resident& resident)
{
    World& world = player.world();
    Lots& lots = world.lots("residents");
    // Three draws in four end here with empty goods.
    if (lots.below(kRewardsPerBonus) != 0)
        return {};
    // What his level has not unlocked is left out before the draw, so the chance is shared among
    // the rest. If nothing remains, there is no bonus.
    Rewards unlocked;
    for (const Json::Value& row :
         json::list(atGrade(kindOf(player, resident), resident, "bonus_conf"), "bonus_reward"))
        if (const Goods goods = Goods::read(row); unlockLevel(world, goods.type, goods.id) <= player.level())
            unlocked.push_back(goods);
    return unlocked.empty() ? Goods{} : lots.anyOf(unlocked);
}

// Goods without an amount, such as a bonus that was not drawn, credit nothing. "ETC" is paid out
// as experience.
void give(Player player, const Goods& goods)
{
    if (goods.amount > 0)
        player.credit({goods.type == "ETC" ? Goods::exp(goods.amount) : goods});
}

// Every reward counts once, with or without a bonus. An "OBJECT" adds 2 to the rewards and 1 to
// the special ones, an "ITEM" 1 to each.
void countReward(Player player, const Goods& bonus)
{
    countDeed(player, {"FARM_RESIDENT_REWARD_COUNT"});
    if (bonus.type == "OBJECT") // the game counts these twice
        countDeed(player, {"FARM_RESIDENT_REWARD_COUNT"});
    if (bonus.type == "ITEM" || bonus.type == "OBJECT")
        countDeed(player, {"FARM_RESIDENT_SPECIAL_REWARD_COUNT"});
}

Json::Value gather(const Call& call)
{
    Resident& resident = residentOf(call.player, call.number("resident_id"));
    const Time when = requireDue(call, resident, resident.rewardAt);
    const Json::Value& kind = kindOf(call.player, resident);
    // Worked out before grow can change him, so it belongs to the wait that has just ended.
    const Goods reward = rewardOf(kind, resident);
    // Pays the bonus drawn at the last gathering and stores a new one for the next, so the bonus
    // of a wait is settled when that wait begins.
    const Goods bonus = std::exchange(resident.bonus, drawBonus(call.player, resident));
    // Has to come before grow, so that his work up to now is settled with the level he had;
    // grantResident keeps the same order.
    settleWorkplace(call.player, resident, when);
    grow(kind, resident);
    startWait(kind, resident, when);
    const int id = resident.id; // a new level may bring another resident, and move this one
    give(call.player, reward);
    give(call.player, bonus);
    countReward(call.player, bonus);
    return withResident({}, call.player, id);
}

// --- Rewards of events -------------------------------------------------------------------------------------

constexpr EventList kOfResidentEvent{"USER_CURRENCY_RESIDENT", "farm_resident_list",
                                     "user_farm_resident_list"};

// The list is a template argument so that each event gets a plain function of its own for the
// table of actions.
template <const EventList& list>
Json::Value gatherOf(const Call& call)
{
    Resident& resident = residentOf(call.player, call.number("resident_id"));
    return gatherForEvent(call, resident, {list});
}

// --- Places ------------------------------------------------------------------------------------------------

Json::Value moveIn(const Call& call)
{
    Resident& resident = residentOf(call.player, call.number("resident_id"));
    // The grade of the house decides how many places there are, and takePlace is given that number
    // as its limit.
    const Json::Value& house = call.world.data().row("base/house_list", "grade", houseGrade(call.player));
    takePlace(call, residentsOf(call.player), resident, kindOf(call.player, resident),
              json::number(house, "slot_count"));
    return withResident({}, call.player, resident.id);
}

void moveOut(const Call& call)
{
    leavePlace(call, residentOf(call.player, call.number("resident_id")));
}

// Goes up one grade at a time. The new grade is written last, after the level has been checked and
// the price paid.
void upgradeHouse(const Call& call)
{
    const int grade = houseGrade(call.player) + 1;
    const Json::Value& house = call.world.data().row("base/house_list", "grade", grade);
    require(unlockLevel(call.world, "HOUSE", grade) <= call.player.level(), kNotNow,
            "The level allows no larger house.");
    call.player.pay({Goods::read(json::member(house, "price"))}, call.shortfallOfObject());
    call.player["house_grade"] = grade;
}

// --- Visits ------------------------------------------------------------------------------------------------

Json::Value takeVisitReward(const Call& call)
{
    const Player host = call.world.player(call.integer("user_id"));
    // Neither his own house nor that of kUncle pays. The next check wants at least one resident
    // with a slot above 0.
    require(host.id() != call.player.id() && host.id() != kUncle, kForbidden, "These bring him nothing.");
    require(std::ranges::any_of(residentsOf(host), [](const Resident& one) { return one.slot > 0; }), kNotNow,
            "Nobody lives there.");
    const MasterData& data = call.world.data();
    const std::int64_t points = data.factor("SOCIAL_VISIT_RESIDENT_REWARD_FRIEND_POINT");
    // The daily maximum is passed along with the points, and the reply gives the day's sum, not
    // what this visit added.
    call.player.state<VisitRewards>().add(call, Currency::FriendshipPoint, points,
                                          data.factor("SOCIAL_VISIT_RESIDENT_REWARD_MAX_FRIEND_POINT"));
    countDeed(call.player, {"VISIT_RESIDENT_REWARD_POINT", points});
    return record({{"daily_visit_reward", visitPointsToday(call.player)}});
}

// Actions made with each name the list in the request whose entries go to the handler one by one,
// which is why those handlers read a single resident_id. Both names of the house upgrade lead to
// the same function.
const AddActions kActions{
    once("resident_all_get", [](const Call& call) { return listOf(call.player); }),
    each("resident_poll", "resident_list", moveIn),
    each("resident_keep", "resident_list", moveOut),
    each("resident_autogen_gather", "resident_list", gather),
    each("limited_event_resident_autogen_gather", "resident_list", gatherOf<kOfLimitedShop>),
    each("resident_event_autogen_gather", "resident_list", gatherOf<kOfResidentEvent>),
    once("house_upgrade", upgradeHouse),
    once("house_upgrade_cost", upgradeHouse),
    once("social_visit_resident_reward", takeVisitReward),
};

} // namespace

// --- For other features ------------------------------------------------------------------------------------

std::vector<Resident>& residentsOf(Player player)
{
    return player.state<Residents>().list;
}

Resident& residentOf(Player player, int id)
{
    Resident* found = find(residentsOf(player), id);
    require(found, kUnknown, "He has no such resident.");
    return *found;
}

const Json::Value& residentKind(const World& world, int id)
{
    return world.data().row("base/resident_list", "resident_id", id);
}

Resident& grantResident(Player player, int id)
{
    residentKind(player.world(), id);
    std::vector<Resident>& all = residentsOf(player);
    // A resident he already has is not added twice but rises by one grade, if he still can. His
    // work is settled first, at the old grade.
    if (Resident* known = find(all, id)) {
        settleWorkplace(player, *known, player.world().now());
        known->grade += canRise(kindOf(player, *known), *known);
        return *known;
    }
    // Returns a reference into the list, which holds until the next resident is added.
    Resident& came = all.emplace_back();
    came.id = id;
    came.cameAt = player.world().now();
    return came;
}

// Says what goods would come to before they are credited: a resident who is new or can still rise
// stays as he is, and one who cannot is exchanged for the replacement. It changes nothing itself.
Goods worthTo(Player player, const Goods& goods)
{
    if (goods.type != "RESIDENT")
        return goods;
    const Resident* known = find(residentsOf(player), goods.id);
    return !known || canRise(kindOf(player, *known), *known) ? goods : replacementOfResident(player.world());
}

Goods replacementOfResident(const World& world)
{
    return Goods::read(world.data().section("base/json_factor_list")["RESIDENT_REPLACE_REWARD"]);
}

Json::Value withResident(Json::Value result, Player player, int id, const Json::Value& more)
{
    // Looked up again by id, so callers may pass the id of a resident who has since moved within
    // the list.
    Json::Value told = recordOf(player, residentOf(player, id));
    told.removeMember("building_slot_id"); // by the time it arrives, he may have left that work
    return followedByRecord(std::move(result), "resident_get", std::move(told), more);
}

Json::Value allResidents(Player owner)
{
    return record({{"result_list", toJson(std::vector{listOf(owner)})}});
}

std::int64_t visitPointsToday(Player player)
{
    return player.state<VisitRewards>().today(player);
}

std::string visitResetDate(World& world)
{
    // The start of the next day: the division drops the part of today that has passed. At 10.4
    // days it gives day 11, and at exactly 10 also day 11.
    return dateOf((world.now() / kDay + 1) * kDay);
}

void addEventResidents(Player player, const Event& event, Json::Value& state)
{
    addEventStates(residentsOf(player), event, {kOfLimitedShop, kOfResidentEvent}, state);
}

void settleSampleResidents(Player player)
{
    const Time now = player.world().now();
    for (Resident& resident : residentsOf(player)) {
        // Until now cameAt counts from the start of a sample day; this moves it to the day that
        // ends now, so 300 becomes 300 after this time yesterday. It adds to the old value, so a
        // second call would shift it again.
        resident.cameAt += now - kDay;
        // Those in store are left without rewards to settle.
        if (!resident.isInStore())
            settleRewards(kindOf(player, resident), resident, now);
    }
}

} // namespace server
