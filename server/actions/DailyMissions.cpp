// A handful of missions for each day, and the roulette that their points turn.
#include "server/Adverts.h"
#include "server/Calendar.h"
#include "server/Deeds.h"
#include "server/History.h"
#include "server/Missions.h"
#include "server/Orders.h"

#include <map>

namespace server {
namespace {

// Keeps one set of missions for each player, with the prize that his next spin will bring. Asking
// for the missions comes first: it gives the set its id, without which claims and spins are
// refused, and draws new missions once the old ones have run out. Deeds reported from elsewhere
// move the missions on through count(). A claim credits the reward of a mission, and a spin costs
// points, credits the prize drawn beforehand and draws the next.
constexpr const char* kAdvertMission = "AD_DAILY_MISSION_COUNT";
constexpr const char* kVisit = "VISIT_RESIDENT_REWARD_POINT";

/// The missions stay until the game asks for the next: a claim made just before midnight may come after it.
struct MissionDay
{
    static constexpr const char* kTopic = "daily_missions";

    Id id = 0; ///< for good: the game introduces the missions anew whenever it changes
    // Zero until the first request, so that getMissions finds the time past and draws at once.
    Time endsAt = 0;
    int nextPrize = 0; ///< drawn once: neither a restart nor a new day brings better luck
    std::vector<Mission> missions;

    void fields(auto&& field)
    {
        // These names are also what the game reads, since getMissions answers with this struct as
        // JSON.
        field("server_action_id", id);
        field("next_reset_time", endsAt);
        field("next_roulette_reward_id", nextPrize);
        field("mission_list", missions);
    }
};

const Json::Value& kindOf(World& world, const Mission& mission)
{
    return world.data().row("base/daily_mission", "mission_id", mission.kind);
}

// --- A new day ---------------------------------------------------------------------------------------------

bool hasOpen(Player player, int kind)
{
    const Farm farm = player.farm();
    return std::ranges::any_of(farm.objects().idsWith("object_id", kind),
                               [&](Id id) { return farm.object(id).isOpen; });
}

/// What the line of the plan may ask of this player; nothing when it is beyond him.
std::vector<Mission> missionsFrom(const Json::Value& plan, Player player, const std::vector<int>& makeable)
{
    const int levelsAbove = player.level() - json::number(plan, "from_level");
    const int needed = json::number(plan, "needs_open_object");
    if (levelsAbove < 0 || (needed != 0 && !hasOpen(player, needed)))
        return {};
    // The goal grows with the player: with from_level 10, goal 3 and one more every 5 levels,
    // level 22 is 12 above, 12 / 5 gives 2, and the goal is 5. A pace of zero means no growth and
    // must not reach the division.
    const int pace = json::number(plan, "one_more_every_levels");
    const Mission mission{.slot = json::number(plan, "slot"),
                          .kind = json::number(plan, "mission_id"),
                          .condition = json::text(plan, "condition"),
                          .goal = json::number(plan, "goal") + (pace > 0 ? levelsAbove / pace : 0)};
    const std::string makerType = json::text(plan, "item_made_by");
    if (makerType.empty())
        return {mission};

    const MasterData& data = player.world().data();
    std::vector<Mission> choices;
    // A line that names a type of maker becomes one choice for each item that the player can make
    // there in the time allowed. If there is none, the list stays empty and drawMissions passes
    // over the line.
    for (const int id : makeable)
        if (const ItemKind item = data.item(id); data.object(item.madeBy).type == makerType &&
                                                 item.makeTime <= json::number(plan, "longest_make_time")) {
            Mission& choice = choices.emplace_back(mission);
            choice.condition = std::to_string(id);
            // The goal was in batches and becomes a number of items: 3 batches of an item made 2
            // at a time ask for 6.
            choice.goal *= item.makeCount;
        }
    return choices;
}

std::vector<Mission> drawMissions(Player player)
{
    World& world = player.world();
    const std::vector<int> makeable = orderableItems(player);
    Lots& lots = world.lots("daily missions");
    // Two draws: first one item for each line of the plan, then one line for each slot. A line
    // thus enters its slot's draw once, however many items suit it. A slot for which no line suits
    // the player is left out, and the map keeps the rest in order of slot.
    std::map<int, std::vector<Mission>> bySlot;
    for (const Json::Value& plan : world.data().section("daily_missions"))
        if (const auto choices = missionsFrom(plan, player, makeable); !choices.empty())
            bySlot[choices.front().slot].push_back(lots.anyOf(choices));

    std::vector<Mission> drawn;
    for (const auto& [slot, choices] : bySlot)
        drawn.push_back(lots.anyOf(choices));
    return drawn;
}

int drawPrize(World& world)
{
    return json::number(world.lots("wheel").rowByWeight(world.data().section("roulette")),
                        "roulette_reward_id");
}

Json::Value getMissions(const Call& call)
{
    require(call.player.level() >= call.world.data().factor("DAILY_MISSION_UNLOCK_LEVEL"), kNotNow,
            "The level does not allow this yet.");
    MissionDay& day = call.player.state<MissionDay>();
    if (day.id == 0) {
        day.id = call.player.newServerId();
        day.nextPrize = drawPrize(call.world);
    }
    // Days on which the player did not ask are not made up for: one draw replaces the old set, and
    // unclaimed missions go with it.
    if (call.world.hasCome(day.endsAt)) {
        day.endsAt = nextMissionsAt(call.world);
        day.missions = drawMissions(call.player);
    }

    Json::Value told = toJson(day);
    // Only the id and the reward are copied, so the weights by which drawPrize chooses are not
    // told.
    for (const Json::Value& field : call.world.data().section("roulette"))
        told["roulette_reward_list"].append(
            record({{"roulette_reward_id", field["roulette_reward_id"]}, {"reward", field["reward"]}}));
    return told;
}

void count(Player player, const Deed& deed)
{
    Deed counted = deed;
    if (deed.type == kVisit)
        counted.amount = 1; // however many points it brings
    const MasterData::Rows& kinds =
        player.world().data().rows("base/daily_mission", "mission_type", deed.type);
    // Deeds of a type that no daily mission counts end here, before the player's state is touched.
    if (!kinds.empty())
        countForMissions(player.state<MissionDay>().missions, kinds, counted);
}

const AddDeedList kList{count};

// --- Rewards -----------------------------------------------------------------------------------------------

MissionDay& namedDay(const Call& call)
{
    MissionDay& day = call.player.state<MissionDay>();
    // Without the test for zero, a request that names id 0 would match a player who has never been
    // given missions.
    require(day.id != 0 && day.id == call.integer("server_action_id"), kUnknown,
            "There are no such missions.");
    return day;
}

void claim(const Call& call)
{
    const Mission& mission = claimMission(namedDay(call).missions, call.number("slot"));
    countInHistory(call.player, Tally::DailyMissions);

    const Json::Value& kind = kindOf(call.world, mission);
    Goods reward = Goods::read(kind["reward"]);
    // Missions for watching adverts pay their plain reward; the bonus of an event goes to the
    // others only.
    if (json::text(kind, "mission_type") != kAdvertMission)
        reward = withEventBonus(call.world, reward);
    call.player.credit({reward});
    // count() looks this text up as a mission_type exactly as it is spelled, so it must agree with
    // the data.
    countDeed(call.player, {"DAILY_MISSOIN_COMPLETE_COUNT"});
}

void countAdvert(const Call& call)
{
    takeAdReward(call.player, "DAILY_MISSION", call.data, call.world.now());
    countDeed(call.player, {kAdvertMission});
}

std::int64_t priceOfSpin(World& world)
{
    std::int64_t onSale = 0;
    // Only the first running sale is asked, and of its details the last one decides. If that gives
    // no cost above zero, the usual price holds.
    if (const auto sales = Calendar(world).running("DAILY_MISSION_ROULETTE_SALE"); !sales.empty())
        for (const Json::Value& detail : sales.front().details())
            onSale = json::integer(json::member(detail, "reward"), "discounted_cost");
    return onSale > 0 ? onSale : world.data().factor("DAILY_MISSION_POINT_TO_PLAY_ROULETTE");
}

Json::Value spin(const Call& call)
{
    MissionDay& day = namedDay(call);
    // Paid before the prize is touched, so a player who cannot pay keeps the same prize waiting.
    call.player.pay({Goods::of(Currency::DailyMissionPoint, priceOfSpin(call.world))}, call.shortfall());
    // The prize was settled by the draw before: if 4 is waiting, this spin credits 4, draws
    // perhaps 7 and answers 7, which the next spin will credit.
    const Json::Value& field = call.world.data().row("roulette", "roulette_reward_id", day.nextPrize);
    call.player.credit({Goods::read(field["reward"])});
    day.nextPrize = drawPrize(call.world);
    countDeed(call.player, {"DAILY_MISSOIN_ROULETTE_COUNT"});
    return record({{"next_roulette_reward_id", day.nextPrize}});
}

const AddActions kActions{
    once("daily_mission_get", getMissions), each("daily_mission_reward", "mission_list", claim),
    once("daily_mission_after_ad", countAdvert), each("daily_mission_roulette_play", "roulette_list", spin),
    each("daily_mission_roulette_play_cost", "roulette_list", spin)};

} // namespace
} // namespace server
