// Residents: their places in the house, and what they bring their player and his visitors.
#include "server/Residents.h"
#include "server/Texts.h"

#include "server/Actions.h"
#include "server/Deeds.h"
#include "server/Events.h"
#include "server/Workers.h"

#include <algorithm>
#include <ctime>

namespace server {
namespace {

constexpr Id kUncle = 200;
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

/// Of a table of his kind that has an entry for each grade.
const Json::Value& atGrade(const World& world, const Resident& resident, const char* table)
{
    return json::member(json::member(residentKind(world, resident.id), table),
                        std::to_string(resident.grade));
}

bool canRise(const World& world, const Resident& resident)
{
    return resident.grade < json::number(residentKind(world, resident.id), "max_grade");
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

Json::Value recordOf(const World& world, const Resident& resident)
{
    Json::Value told = toJson(resident);
    told["autogen_reward"] = json::member(atGrade(world, resident, "autogen_conf"), "reward");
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
            list.append(recordOf(owner.world(), resident)); // whom the master data has dropped lies idle
    return record({{"result", true}, {"resident_list", list}});
}

// --- Rewards -----------------------------------------------------------------------------------------------

Goods drawBonus(Player player, const Resident& resident)
{
    World& world = player.world();
    if (world.chance(kRewardsPerBonus) != 0)
        return {};
    Rewards unlocked;
    for (const Json::Value& row : json::list(atGrade(world, resident, "bonus_conf"), "bonus_reward"))
        if (const Goods goods = Goods::read(row); unlockLevel(world, goods.type, goods.id) <= player.level())
            unlocked.push_back(goods);
    return unlocked.empty() ? Goods{} : unlocked[world.chance(static_cast<std::uint32_t>(unlocked.size()))];
}

void startWait(const World& world, Resident& resident, Time from)
{
    resident.rewardFrom = from;
    resident.rewardAt = from + json::integer(atGrade(world, resident, "autogen_conf"), "time");
}

void give(Player player, const Goods& goods)
{
    if (goods.amount > 0)
        player.credit({goods.type == "ETC" ? Goods::exp(goods.amount) : goods});
}

void grow(const World& world, Resident& resident)
{
    const int needed = json::number(atGrade(world, resident, "levelup_exp"));
    if (!canRise(world, resident) || ++resident.gathered < needed || needed < 1)
        return;
    resident.gathered -= needed;
    ++resident.grade;
}

/// Gives the time of the gathering, at which the next wait begins.
Time requireDue(const Call& call, const Resident& resident, Time due)
{
    const Time when = call.startTime("gather_time");
    require(!resident.isInStore(), kNotNow, "He brings nothing while he is in store.");
    require(when + World::kClockTolerance >= due, kNotNow, "His reward is not there yet.");
    return when;
}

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
    const Goods reward = Goods::read(json::member(atGrade(call.world, resident, "autogen_conf"), "reward"));
    const Goods bonus = std::exchange(resident.bonus, drawBonus(call.player, resident));
    settleWorkplace(call.player, resident, when);
    grow(call.world, resident);
    startWait(call.world, resident, when);
    const int id = resident.id; // a new level may bring another resident, and move this one
    give(call.player, reward);
    give(call.player, bonus);
    countReward(call.player, bonus);
    return withResident({}, call.player, id);
}

// --- Rewards of events -------------------------------------------------------------------------------------

struct EventKind
{
    const char* type;
    const char* listInDetail;
    const char* listInState;
};

constexpr EventKind kLimitedShop{"LIMITED_SHOP", "event_resident_list", "event_resident_info"};
constexpr EventKind kResidentEvent{"USER_CURRENCY_RESIDENT", "farm_resident_list", "user_farm_resident_list"};

/// Null when the event has nothing for him.
const Json::Value* offerOf(const EventKind& kind, const Event& event, int residentId)
{
    for (const Json::Value& detail : event.details())
        for (const Json::Value& row : json::list(json::member(detail, "reward"), kind.listInDetail))
            if (json::number(row, "resident_id") == residentId)
                return &row;
    return nullptr;
}

Time eventWaitFrom(const Resident& resident, const Event& event)
{
    return std::max(resident.eventFrom, event.start);
}

Json::Value eventRecordOf(const Resident& resident, const Event& event, const Json::Value& offer)
{
    return record({{"event_resident", record({{"resident_id", resident.id}})},
                   {"autogen_start_time", eventWaitFrom(resident, event)},
                   {"autogen_reward", json::member(offer, "autogen_reward")}});
}

/// The game sends it with its next batch, so the event may be over by now.
template <const EventKind& kind>
Json::Value gatherForEvent(const Call& call)
{
    Resident& resident = residentOf(call.player, call.number("resident_id"));
    const Time when = call.time("gather_time");
    for (const Event& event : Calendar(call.world).listed(kind.type)) {
        const Json::Value* offer = offerOf(kind, event, resident.id);
        if (!offer || when < event.start || when >= event.end + World::kClockTolerance)
            continue;
        resident.eventFrom =
            requireDue(call, resident, eventWaitFrom(resident, event) + json::integer(*offer, "cool_time"));
        const Json::Value result = eventRecordOf(resident, event, *offer);
        give(call.player, Goods::read(json::member(*offer, "autogen_reward")));
        return result;
    }
    throw Refusal{kNotNow, "No event has anything for him."};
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
    startRewards(call.player, resident, call.startTime("reg_time"));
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
    each("limited_event_resident_autogen_gather", "resident_list", gatherForEvent<kLimitedShop>),
    each("resident_event_autogen_gather", "resident_list", gatherForEvent<kResidentEvent>),
    // PENDING house residents: "resident_event_autogen_gather_house"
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
    if (known == all.end())
        return all.emplace_back(Resident{.id = id, .cameAt = player.world().now()});
    settleWorkplace(player, *known, player.world().now());
    known->grade += canRise(player.world(), *known);
    return *known;
}

Goods worthTo(Player player, const Goods& goods)
{
    const World& world = player.world();
    if (goods.type != "RESIDENT")
        return goods;
    const std::vector<Resident>& all = residentsOf(player);
    const auto known = std::ranges::find(all, goods.id, &Resident::id);
    return known == all.end() || canRise(world, *known)
               ? goods
               : Goods::read(world.data().section("base/json_factor_list")["RESIDENT_REPLACE_REWARD"]);
}

Json::Value withResident(Json::Value result, Player player, int id, const Json::Value& more)
{
    Json::Value told = recordOf(player.world(), residentOf(player, id));
    told.removeMember("building_slot_id"); // by the time it arrives, he may have left that work
    told["result"] = true;
    for (const std::string& key : more.getMemberNames())
        told[key] = more[key];
    return followedBy(std::move(result), "resident_get",
                      record({{"result_list", toJson(std::vector{told})}}));
}

void startRewards(Player player, Resident& resident, Time from)
{
    startWait(player.world(), resident, from);
    resident.eventFrom = from;
}

void stopRewards(Resident& resident)
{
    resident.rewardFrom = resident.rewardAt = resident.eventFrom = 0;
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
    for (const EventKind& kind : {kLimitedShop, kResidentEvent})
        if (event.type == kind.type)
            for (const Resident& resident : residentsOf(player))
                if (const Json::Value* offer = offerOf(kind, event, resident.id);
                    offer && !resident.isInStore())
                    state[kind.listInState].append(eventRecordOf(resident, event, *offer));
}

void settleSampleResidents(Player player)
{
    const Time now = player.world().now();
    for (Resident& resident : residentsOf(player)) {
        resident.cameAt += now - kDay;
        if (resident.isInStore())
            continue;
        const Time left = resident.rewardAt;
        startRewards(player, resident, now);
        if (left != 0)
            startWait(player.world(), resident, now + left - (resident.rewardAt - now));
    }
}

} // namespace server
