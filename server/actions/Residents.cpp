// Residents: their places in the house, and what they bring their player and his visitors.
#include "server/Residents.h"
#include "server/Texts.h"

#include "server/Actions.h"
#include "server/Deeds.h"
#include "server/Events.h"
#include "server/Social.h"
#include "server/Workers.h"

#include <algorithm>
#include <ctime>

namespace server {
namespace {

/// One reward in so many comes with a bonus.
constexpr std::uint32_t kRewardsPerBonus = 4;

struct Residents
{
    static constexpr const char* kTopic = "residents";

    std::vector<Resident> list;

    void fields(auto&& field) { field("resident_list", list); }
};

struct VisitRewards
{
    static constexpr const char* kTopic = "visit_rewards";

    std::int64_t day = 0;
    std::int64_t points = 0;

    void fields(auto&& field)
    {
        field("day", day);
        field("points", points);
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
    int level = 0;
    for (const Json::Value& row : world.data().rows("base/unlock_user_level", "target_id", id))
        if (const int from = json::number(row, "user_level"); json::text(row, "type") == type)
            level = level == 0 ? from : std::min(level, from);
    return level;
}

int houseGrade(Player player)
{
    return std::max(json::number(player["house_grade"]), 1);
}

// --- Records -----------------------------------------------------------------------------------------------

Json::Value recordOf(Player owner, const Resident& resident)
{
    Json::Value told = toJson(resident);
    told["autogen_reward"] = toJson(rewardOf(kindOf(owner, resident), resident));
    told.removeMember("event_start_time");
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
    if (world.chance(kRewardsPerBonus) != 0)
        return {};
    Rewards unlocked;
    for (const Json::Value& row :
         json::list(atGrade(kindOf(player, resident), resident, "bonus_conf"), "bonus_reward"))
        if (const Goods goods = Goods::read(row); unlockLevel(world, goods.type, goods.id) <= player.level())
            unlocked.push_back(goods);
    return unlocked.empty() ? Goods{} : unlocked[world.chance(static_cast<std::uint32_t>(unlocked.size()))];
}

void give(Player player, const Goods& goods)
{
    if (goods.amount > 0)
        player.credit({goods.type == "ETC" ? Goods::exp(goods.amount) : goods});
}

void countReward(Player player, const Goods& bonus)
{
    countDeed(player, {"FARM_RESIDENT_REWARD_COUNT"});
    if (bonus.type == "OBJECT") // the game counts these twice
        countDeed(player, {"FARM_RESIDENT_REWARD_COUNT"});
    if (bonus.type == "ITEM" || bonus.type == "OBJECT")
        countDeed(player, {"FARM_RESIDENT_SPECIAL_REWARD_COUNT"});
}

void requireOut(const Resident& resident)
{
    require(!resident.isInStore(), kNotNow, "He brings nothing while he is in store.");
}

Json::Value gather(const Call& call)
{
    Resident& resident = residentOf(call.player, call.number("resident_id"));
    requireOut(resident);
    const Time when = requireDue(call, resident.rewardAt);
    const Json::Value& kind = kindOf(call.player, resident);
    const Goods reward = rewardOf(kind, resident);
    const Goods bonus = std::exchange(resident.bonus, drawBonus(call.player, resident));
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

template <const EventList& list>
Json::Value gatherOf(const Call& call)
{
    Resident& resident = residentOf(call.player, call.number("resident_id"));
    requireOut(resident);
    return gatherForEvent(call, resident, {list});
}

// --- Places ------------------------------------------------------------------------------------------------

Json::Value moveIn(const Call& call)
{
    Resident& resident = residentOf(call.player, call.number("resident_id"));
    const int slot = call.number("slot");
    const Json::Value& house = call.world.data().row("base/house_list", "grade", houseGrade(call.player));
    require(resident.isInStore(), kNotNow, "He is not in store.");
    require(slot >= 1 && slot <= json::number(house, "slot_count"), kNoRoom, "The house has no such place.");
    require(std::ranges::count(residentsOf(call.player), slot, &Resident::slot) == 0, kNoRoom,
            "The place is taken.");
    resident.slot = slot;
    startRewards(kindOf(call.player, resident), resident, call.startTime("reg_time"));
    return withResident({}, call.player, resident.id);
}

void moveOut(const Call& call)
{
    Resident& resident = residentOf(call.player, call.number("resident_id"));
    require(resident.slot != Resident::kNoSlot && resident.slot == call.number("slot"), kNotNow,
            "He does not have that place.");
    resident.slot = Resident::kNoSlot;
    stopRewards(resident);
}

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
    require(host.id() != call.player.id() && host.id() != kUncle, kForbidden, "These bring him nothing.");
    require(std::ranges::any_of(residentsOf(host), [](const Resident& one) { return one.slot > 0; }), kNotNow,
            "Nobody lives there.");
    const MasterData& data = call.world.data();
    const std::int64_t before = visitPointsToday(call.player);
    require(before < data.factor("SOCIAL_VISIT_RESIDENT_REWARD_MAX_FRIEND_POINT"), kNotNow,
            "He has had all of today's.");
    const std::int64_t points = data.factor("SOCIAL_VISIT_RESIDENT_REWARD_FRIEND_POINT");
    call.player.credit({Goods::of(Currency::FriendshipPoint, points)});
    call.player.state<VisitRewards>() = {call.world.now() / kDay, before + points};
    countDeed(call.player, {"VISIT_RESIDENT_REWARD_POINT", points});
    return record({{"daily_visit_reward", before + points}});
}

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
    std::vector<Resident>& all = residentsOf(player);
    const auto found = std::ranges::find(all, id, &Resident::id);
    require(found != all.end(), kUnknown, "He has no such resident.");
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
    const auto known = std::ranges::find(all, id, &Resident::id);
    if (known == all.end()) {
        Resident& came = all.emplace_back();
        came.id = id;
        came.cameAt = player.world().now();
        return came;
    }
    settleWorkplace(player, *known, player.world().now());
    known->grade += canRise(kindOf(player, *known), *known);
    return *known;
}

Goods worthTo(Player player, const Goods& goods)
{
    if (goods.type != "RESIDENT")
        return goods;
    const std::vector<Resident>& all = residentsOf(player);
    const auto known = std::ranges::find(all, goods.id, &Resident::id);
    return known == all.end() || canRise(kindOf(player, *known), *known)
               ? goods
               : replacementOfResident(player.world());
}

Goods replacementOfResident(const World& world)
{
    return Goods::read(world.data().section("base/json_factor_list")["RESIDENT_REPLACE_REWARD"]);
}

Json::Value withResident(Json::Value result, Player player, int id, const Json::Value& more)
{
    Json::Value told = recordOf(player, residentOf(player, id));
    told.removeMember("building_slot_id"); // by the time it arrives, he may have left that work
    told["result"] = true;
    for (const std::string& key : more.getMemberNames())
        told[key] = more[key];
    return followedBy(std::move(result), "resident_get",
                      record({{"result_list", toJson(std::vector{told})}}));
}

Json::Value allResidents(Player owner)
{
    return record({{"result_list", toJson(std::vector{listOf(owner)})}});
}

std::int64_t visitPointsToday(Player player)
{
    const VisitRewards& taken = player.state<VisitRewards>();
    return taken.day == player.world().now() / kDay ? taken.points : 0;
}

std::string visitResetDate(World& world)
{
    return dateOf((world.now() / kDay + 1) * kDay);
}

void addEventResidents(Player player, const Event& event, Json::Value& state)
{
    for (const EventList& list : {kOfLimitedShop, kOfResidentEvent})
        for (const Resident& resident : residentsOf(player))
            if (const Json::Value* offer = offerOf(list, event, resident.id); offer && !resident.isInStore())
                state[list.states].append(eventStateOf(resident, event, *offer));
}

void settleSampleResidents(Player player)
{
    const Time now = player.world().now();
    for (Resident& resident : residentsOf(player)) {
        resident.cameAt += now - kDay;
        if (!resident.isInStore())
            settleRewards(kindOf(player, resident), resident, now);
    }
}

} // namespace server
