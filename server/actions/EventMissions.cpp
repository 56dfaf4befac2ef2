// The missions of timed events. How far a player has come stands in his state of the event, as the game reads
// it.
#include "server/Deeds.h"
#include "server/Events.h"
#include "server/Refusal.h"
#include "server/Session.h"
#include "server/World.h"

namespace server {
namespace {

constexpr std::string_view kGathering = "ITEM_GATHER_COUNT_";
const std::string kTimeLeft = "ORDER_MASS_DELIVER_REMAIN_TIME_COUNT";
const std::string kInDeadline = "ORDER_MASS_DELIVER_IN_DEADLINE_COUNT";

/// The names that an event has for its missions and their counts.
struct MissionEvent
{
    const char* type;
    const char* missions; ///< in the "condition" of its details
    const char* goal;
    const char* counts;           ///< in the player's state: by mission id, as "PROGRESS" or as records
    const char* progress = "";    ///< the key in such a record
    bool countsProducts = false;  ///< and not gatherings
    bool endsAtGoal = false;      ///< else what is too much goes towards the next reward
    bool countsFirstOnly = false; ///< of the missions that are still open, in their order
};

constexpr MissionEvent kEvents[] = {
    {.type = "LIMITED_SHOP", .missions = "mission_list", .goal = "mission_count", .counts = "mission"},
    {.type = "SECRET_SHOP",
     .missions = "activate_mission_info",
     .goal = "mission_count",
     .counts = "mission_info",
     .endsAtGoal = true},
    {.type = "BINGO_MISSION",
     .missions = "condition_list",
     .goal = "condition_value",
     .counts = "bingo",
     .progress = "progress_value",
     .countsProducts = true,
     .endsAtGoal = true},
    {.type = "WELCOME_MISSION",
     .missions = "mission_list",
     .goal = "mission_count",
     .counts = "mission",
     .countsFirstOnly = true},
};

constexpr std::size_t kNowhere = -1;

/// Where the mission's condition comes among what the deed is about: 0 also when either names nothing.
std::size_t placeAmong(const Deed& deed, const std::string& condition, const MasterData& data)
{
    if (deed.type == kTimeLeft) {
        const std::int64_t least =
            condition.empty() ? data.factor("EVENT_BINGO_REMAIN_TIME_SEC") : std::atoll(condition.c_str());
        return deed.amount + kTimeInTransit >= least ? 0 : kNowhere; // the game has looked when it left
    }
    if (!deed.fits(condition))
        return kNowhere;
    const auto found = std::ranges::find(deed.about, condition);
    return found == deed.about.end() ? 0 : found - deed.about.begin();
}

std::size_t placeAmong(const Deed& deed, const Json::Value& mission, const MasterData& data)
{
    const Json::Value& conditions = json::member(mission, "mission_condition");
    if (!conditions.isArray() || conditions.empty())
        return placeAmong(deed, json::text(conditions), data);
    std::size_t place = kNowhere;
    for (const Json::Value& condition : conditions)
        place = std::min(place, placeAmong(deed, json::text(condition), data));
    return place;
}

std::string idOf(const Json::Value& mission)
{
    return std::to_string(json::number(mission, "mission_id"));
}

/// Whether it can still bring this player anything.
bool isOpenFor(const Json::Value& state, const Json::Value& mission)
{
    const int mostClaims = json::number(mission, "max_repeat");
    return json::text(mission, "mission_target_type") == json::text(state, "target_type") &&
           (mostClaims < 1 ||
            json::number(json::member(state, "mission_reward_count"), idOf(mission)) < mostClaims);
}

/// Null for the counts of a player who has none yet.
Json::Value& countOf(const MissionEvent& event, Json::Value& state, const Json::Value& mission)
{
    Json::Value& entry = state[event.counts][idOf(mission)];
    return *event.progress ? entry[event.progress] : entry;
}

/// Also when its series has been broken since.
bool isDone(const MissionEvent& event, const Json::Value& state, const Json::Value& mission)
{
    return *event.progress &&
           json::flag(json::member(json::member(state, event.counts), idOf(mission)), "is_complete");
}

/// The time for it begins with the first train, and anew with the first that comes too late.
void keepDeadline(World& world, Json::Value& record)
{
    const Time length = world.data().factor("EVENT_BINGO_IN_DEADLINE_TIME_SEC");
    if (json::integer(record, "start_time") + length >= world.now())
        return;
    record["start_time"] = world.now();
    record["progress_value"] = 0;
}

void countFor(const MissionEvent& event, World& world, Json::Value& state, const Json::Value& mission,
              const Deed& deed)
{
    const int goal = json::number(mission, event.goal);
    Json::Value& count = countOf(event, state, mission);
    if (event.endsAtGoal && (json::number(count) >= goal || isDone(event, state, mission)))
        return;
    if (deed.type == kInDeadline)
        keepDeadline(world, state[event.counts][idOf(mission)]);
    const bool isOnce =
        deed.type == kTimeLeft || (!event.countsProducts && deed.type.starts_with(kGathering));
    count = raisedCount(json::number(count), isOnce ? 1 : deed.amount);
    if (!event.endsAtGoal || json::number(count) < goal)
        return;
    count = goal;
    if (*event.progress)
        state[event.counts][idOf(mission)]["is_complete"] = true;
}

void countFor(const MissionEvent& kind, Player player, const Event& event, const Deed& deed)
{
    struct Match
    {
        std::size_t place;
        int order;
        const Json::Value* mission;
    };
    World& world = player.world();
    std::vector<Match> matches;
    for (const Json::Value& detail : event.details())
        for (const Json::Value& mission : json::list(json::member(detail, "condition"), kind.missions))
            if (json::text(mission, "mission_type") == deed.type)
                if (const std::size_t place = placeAmong(deed, mission, world.data()); place != kNowhere)
                    matches.push_back({place, json::number(mission, "order_seq"), &mission});
    if (matches.empty())
        return;

    Json::Value& state = eventState(player, event);
    if (kind.countsFirstOnly) {
        std::erase_if(matches, [&](const Match& match) { return !isOpenFor(state, *match.mission); });
        std::ranges::sort(matches, {},
                          [](const Match& match) { return std::pair(match.place, match.order); });
        matches.resize(std::min<std::size_t>(matches.size(), 1));
    }
    for (const Match& match : matches)
        countFor(kind, world, state, *match.mission, deed);
}

void count(Player player, const Deed& deed)
{
    for (const MissionEvent& kind : kEvents)
        if (const auto event = countingEvent(player.world(), kind.type))
            countFor(kind, player, *event, deed);
}

const AddDeedList kList{count};

/// From the last detail that has the list, as the game reads them.
const Json::Value& missionOf(const Event& event, int id)
{
    const Json::Value& detail = json::element(event.details(), event.details().size() - 1);
    for (const Json::Value& mission : json::list(json::member(detail, "condition"), "mission_list"))
        if (json::number(mission, "mission_id") == id)
            return mission;
    throw Refusal{kUnknown, "The event has no mission " + std::to_string(id) + "."};
}

} // namespace

bool hasMissionReward(Player player, const Event& event, int missionId)
{
    const Json::Value& mission = missionOf(event, missionId);
    const Json::Value& state = eventState(player, event);
    const int goal = json::number(mission, "mission_count");
    return goal > 0 && isOpenFor(state, mission) &&
           json::number(json::member(state, "mission"), std::to_string(missionId)) >= goal;
}

/// What is too much goes towards the next claim; the last one ends the mission.
Goods claimEventMission(Player player, const Event& event, int missionId)
{
    require(hasMissionReward(player, event, missionId), kNotNow, "No reward of this mission waits for him.");
    const Json::Value& mission = missionOf(event, missionId);
    Json::Value& state = eventState(player, event);
    Json::Value& claims = state["mission_reward_count"][std::to_string(missionId)];
    claims = json::number(claims) + 1;
    if (json::number(claims) != json::number(mission, "max_repeat")) {
        Json::Value& progress = state["mission"][std::to_string(missionId)];
        progress = json::number(progress) - json::number(mission, "mission_count");
    }
    return {json::text(mission, "reward_type"), json::number(mission, "reward_id"),
            json::integer(mission, "reward_value")};
}

void breakSeries(Player player, const std::string& type)
{
    for (const MissionEvent& kind : kEvents)
        for (const Event& event : Calendar(player.world()).running(kind.type))
            for (const Json::Value& detail : event.details())
                for (const Json::Value& mission :
                     json::list(json::member(detail, "condition"), kind.missions))
                    if (json::text(mission, "mission_type") == type)
                        countOf(kind, eventState(player, event), mission) = 0;
}

} // namespace server
