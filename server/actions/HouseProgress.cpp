// What the house asks of its owner: achievements in steps, and missions of the day. All rewards are paid at
// once.
#include "server/Achievements.h"
#include "server/House.h"
#include "server/Lodgers.h"
#include "server/Missions.h"

namespace server {
namespace {

// Turns deeds into progress for the house's achievements and missions, and pays what is claimed.
// Deeds reported by other features come to count, which passes on those of the house. The state of
// the room is not told piece by piece: countRoom measures it anew and reports the heights, then
// countWholeSets compares the complete sets with those of the last time. Whoever changes furniture
// or lodgers must therefore call countRoom after the change.
constexpr const char* kAchievements = "house/house_achieve_list";
constexpr const char* kMissions = "house/house_daily_mission_list";
constexpr const char* kWholeSet = "HOUSE_INTERIOR_COMPLETE_BONUS";
constexpr const char* kPiecesOfSet = "HOUSE_SET_ITEM_POLL";
/// They tell how high something stands.
constexpr const char* kHeights[] = {"HOUSE_INTERIOR_POINT", kPiecesOfSet, "HOUSE_RESIDENT_POLL_COUNT"};

void pay(Player player, const Json::Value& rewards)
{
    for (const Json::Value& reward : rewards)
        player.credit({Goods::read(reward)});
}

// --- Achievements ------------------------------------------------------------------------------------------

struct HouseGoals
{
    static constexpr const char* kTopic = "house_achievements";

    std::vector<Achievement> begun;
    // Kept from one count to the next, so that a set counts when it becomes whole and not again
    // while it stands.
    std::vector<int> wholeSets; ///< that stand in the room

    void fields(auto&& field)
    {
        field("begun", begun);
        field("whole_sets", wholeSets);
    }
};

const Json::Value& conditionOf(const Json::Value& kind)
{
    return json::member(json::member(kind, "achieve_detail"), "condition");
}

/// Each that has become whole takes a player nearer to his next step, but not beyond it.
void countWholeSets(Player player)
{
    HouseGoals& goals = player.state<HouseGoals>();
    // The new list is stored and the old one handed back in one step. With sets 1 and 2 before and
    // 2 and 3 now, one has been added. A set that was broken up and made whole again counts once
    // more.
    const std::vector<int> before = std::exchange(goals.wholeSets, completeSets(player));
    const auto added = std::ranges::count_if(
        goals.wholeSets, [&before](int set) { return std::ranges::count(before, set) == 0; });
    for (const Json::Value& kind : player.world().data().rows(kAchievements, "achieve_type", kWholeSet)) {
        const Json::Value& steps = json::list(conditionOf(kind), "step");
        Achievement& progress = progressOf(goals.begun, json::number(kind, "achieve_id"));
        // claimedSteps is also the index of the next step, so past the last one there is nothing
        // to do. The next step is the ceiling: at 1 of 2, three new sets lead to 2. The inner
        // maximum keeps a value that is already higher from falling: 5 with a step of 3 stays 5.
        if (progress.claimedSteps < static_cast<int>(steps.size()))
            progress.value = std::min(raisedCount(progress.value, added),
                                      std::max(progress.value, json::number(steps[progress.claimedSteps])));
    }
}

Json::Value getAchievements(const Call& call)
{
    // The heights are measured first so that the list shows the room as it is now. Without a house
    // there is no room to measure.
    if (hasHouse(call.player))
        countRoom(call.player);
    return tellAchievements(call, kAchievements, call.player.state<HouseGoals>().begun);
}

Json::Value claimAchievementOfHouse(const Call& call)
{
    // The steps are claimed before the gems for sharing are added, so those come on top of a claim
    // that was accepted.
    pay(call.player, claimAchievement(call, kAchievements, call.player.state<HouseGoals>().begun));
    const bool isShared = call.flag("is_timeline");
    if (isShared)
        call.player.credit(
            {Goods::of(Currency::Gem, json::number(call.world.data().section("house/house_factor_list"),
                                                   "HOUSE_TIMELINE_REWARD_GEM"))});
    return record({{"is_timeline", isShared}});
}

// --- Missions of the day -----------------------------------------------------------------------------------

struct HouseDay : MissionDay
{
    static constexpr const char* kTopic = "house_missions";

    bool isAllClaimed = false; ///< the reward for all of them

    void fields(auto&& field)
    {
        // The fields of the base are named first, so the day's missions and this flag are kept and
        // told together.
        MissionDay::fields(field);
        field("is_all_complete_reward", isAllClaimed);
    }
};

Json::Value getMissions(const Call& call)
{
    HouseDay& day = call.player.state<HouseDay>();
    // The flag belongs to one set of missions. When begin reports a new one, the reward for all of
    // them can be earned again.
    if (day.begin(call.player, "house_missions", call.player.level()))
        day.isAllClaimed = false;
    return toJson(day);
}

/// The game names the farm's missions with it, so only the slot tells which one he means.
void claimHouseMission(const Call& call)
{
    const Mission& mission = claimMission(call.player.state<HouseDay>().missions, call.number("slot"));
    // A mission has a single reward, while pay goes through a list, so it is wrapped in a list of
    // one.
    pay(call.player,
        toJson(std::vector{call.world.data().row(kMissions, "mission_id", mission.kind)["reward"]}));
}

void claimAllMissions(const Call& call)
{
    HouseDay& day = call.player.state<HouseDay>();
    // The test for an empty list is needed because all_of is true of nothing: without it a player
    // with no missions yet could claim the reward.
    require(!day.isAllClaimed && !day.missions.empty() &&
                std::ranges::all_of(day.missions, &Mission::isClaimed),
            kNotNow, "No reward waits there.");
    day.isAllClaimed = true;
    call.player.credit({Goods::read(json::member(call.world.data().section("house/house_json_factor_list"),
                                                 "HOUSE_DAILY_MISSION_ALL_COMPLETE_REWARD"))});
}

void count(Player player, const Deed& deed)
{
    // Deeds of the house are known by the start of their name; visits are the one exception.
    // DIA_COUPON_GACHA_COUNT, which the gacha reports, is passed over here.
    if (!deed.type.starts_with("HOUSE_") && deed.type != "ROOM_VISIT_COUNT")
        return;
    World& world = player.world();
    std::vector<Achievement>& begun = player.state<HouseGoals>().begun;
    // A height replaces, a count adds up. Interior points told as 120 and then as 130 stand at
    // 130, not at 250.
    const bool isHeight = std::ranges::count(kHeights, deed.type) > 0;
    (isHeight ? raiseAchievements : countForAchievements)(world, kAchievements, begun, deed);
    // The missions are those whose type is the deed's own name, so a new deed needs no change
    // here, just a row in the data.
    countForMissions(player.state<HouseDay>().missions,
                     world.data().rows(kMissions, "mission_type", deed.type), deed);
}

// This hands count to the deeds; without it countDeed would bring the house no progress.
const AddDeedList kList{count};
const AddActions kActions{each("house_achieve_get", "user_list", getAchievements),
                          once("house_achieve_reward", within("achieve_info", claimAchievementOfHouse)),
                          once("house_daily_mission_get", getMissions),
                          once("house_daily_mission_reward", within("mission_info", claimHouseMission)),
                          once("house_daily_mission_all_complete_reward", claimAllMissions)};

} // namespace

// Call this once the piece is in its place, since countRoom looks at the room as it stands. The
// first deed is named after the type: HOUSE_TILE_DECO becomes HOUSE_TILE_DECO_POLL_COUNT. The
// second carries the kind's id as text.
void countFurnishing(Player player, const FurnitureKind& kind)
{
    countDeed(player, {kind.type + "_POLL_COUNT"});
    countDeed(player, {"HOUSE_MAP_OBJECT_POLL_COUNT_BY_OBJECT_ID", 1, {std::to_string(kind.id)}});
    countRoom(player);
}

// It reports totals and not differences, so calling it again with nothing changed adds nothing.
void countRoom(Player player)
{
    countDeed(player, {"HOUSE_INTERIOR_POINT", roomScore(player) + roomBonus(player)});
    // The house number serves as the test: zero means no room, anything else counts as housed.
    countDeed(player,
              {"HOUSE_RESIDENT_POLL_COUNT", std::ranges::count_if(lodgersOf(player), &Lodger::house)});
    for (const Json::Value& kind : player.world().data().rows(kAchievements, "achieve_type", kPiecesOfSet)) {
        // The set is needed twice: as a number to count its placed pieces and as text to tell
        // which achievement the deed is for.
        const std::string set = json::text(conditionOf(kind), "value");
        countDeed(player, {kPiecesOfSet, placedOfSet(player, std::atoi(set.c_str())), {set}});
    }
    countWholeSets(player);
}

} // namespace server
