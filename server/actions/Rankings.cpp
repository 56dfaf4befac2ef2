/*
 * Keeps the points that players gain in ranked events, lists players by place, and mails the
 * rewards for scores and places. Points pass through addPoints, which checks the event's time, to
 * setPoints, which stores the standing and moves the event's total with it. Sample neighbours gain
 * theirs when somebody looks, so getRanking and totalPoints bring them up to the clock before they
 * read anything. payScore sends what a score has earned, on a claim or at the end, when
 * settlePlace also pays for the place and the common goal. What looks up kKinds by an event's type
 * needs a type that is among its keys.
 */
#include "server/Rankings.h"

#include "server/Actions.h"
#include "server/Events.h"
#include "server/History.h"
#include "server/Mail.h"
#include "server/Residents.h"
#include "server/Social.h"

#include <algorithm>
#include <map>
#include <optional>

namespace server {
namespace {

// Caps the count that a request may ask for, since each row listed costs several reads of the
// store.
constexpr int kMostListed = 100;
/// Before the player, and behind him.
constexpr int kNeighbours = 10;
/// A sample neighbour gains his points in so many parts, the first at once.
constexpr std::int64_t kParts = 40;
/// His are these percentages of what the event's last reward asks for.
constexpr int kAims[] = {45, 75, 105, 130};

// What differs between the types of ranked events: the names under which the game reads score and
// rewards, and the texts of the mails.
struct Kind
{
    const char* pointsKey;  ///< in "event_value"
    const char* paidKey;    ///< the same
    const char* rewardsKey; ///< among the event's rewards
    MailText pointsText;
    MailText placeText;
    // Left empty where places are not noted, as for "BATTLE_RANKING"; settlePlace then skips
    // notePlace.
    std::optional<Ranking> history = {};
};

const std::map<std::string, Kind, std::less<>> kKinds = {
    {"RANKING_ORDER_MASS",
     {"score", "last_reward_score", "score_reward", MailText::TrainPoints, MailText::TrainPlace,
      Ranking::Trains}},
    {"ORDER_EVERY_COUNT",
     {"count", "reward_count", "count_reward", MailText::GoalPart, MailText::GoalPlace, Ranking::CommonGoal}},
    {"BATTLE_RANKING",
     {"score", "last_reward_score", "score_reward", MailText::RaidPoints, MailText::RaidPlace}}};
// An event whose type ends so has no standings of its own; rankedEvent leads from it to the event
// that it shows.
constexpr std::string_view kView = "_VIEW";
constexpr const char* kTrains = "RANKING_ORDER_MASS";

/// Under the id of the event. The database orders them.
struct Standing
{
    static constexpr const char* kTopic = Database::kRankedTopic;

    std::int64_t points = 0;
    Time reachedAt = 0;
    // The highest goal that has been paid, not the score at the time of paying. Goals above it and
    // up to points are still owed.
    std::int64_t paidPoints = 0;

    void fields(auto&& field)
    {
        field("points", points);
        field("reached", reachedAt);
        field("paid", paidPoints);
    }
};

// --- Rewards -----------------------------------------------------------------------------------------------

/// By the score that earns them, or by the last place that does.
std::map<std::int64_t, Rewards> rewardsOf(const Event& event, const char* key)
{
    // The keys become numbers, so that steps run in numeric order: as text "1000" would come
    // before "90". Details that name the same step add their rewards to one list.
    std::map<std::int64_t, Rewards> steps;
    for (const Json::Value& detail : event.details()) {
        const Json::Value& byGoal = json::member(json::member(detail, "reward"), key);
        for (auto step = byGoal.begin(); step != byGoal.end(); ++step)
            for (const Json::Value& reward : *step)
                steps[std::atoll(step.name().c_str())].push_back(Goods::read(reward));
    }
    return steps;
}

void send(Player player, MailText text, const Rewards& rewards, const Envelope& envelope = {})
{
    for (const Goods& reward : rewards)
        sendMail(player, text, reward, envelope);
}

// --- Points ------------------------------------------------------------------------------------------------

void setPoints(Player player, const Event& event, std::int64_t points, Time reachedAt)
{
    // Takes the new score, not a gain. The event's total moves by the difference and so must be
    // worked out before the standing is overwritten: with a total of 500, going from 120 to 150
    // points gives 530. A new standing starts at 0 and adds its whole score.
    const Records<Standing> standings = player.records<Standing>();
    Standing* known = standings.find(event.id);
    Standing& standing = known ? *known : standings.put(event.id, {});
    Json::Value& total = player.world()["event_totals"][std::to_string(event.id)];
    total = json::integer(total) + points - standing.points;
    standing.points = points;
    standing.reachedAt = reachedAt;
}

/// They play by the clock: what they have is worked out when somebody looks.
void letNeighboursPlay(World& world, const Event& event)
{
    const auto steps = rewardsOf(event, kKinds.find(event.type)->second.rewardsKey);
    // Held to the last moment before the end, so that the part below stays under kParts however
    // late somebody looks.
    const Time now = std::min(world.now(), event.end - 1);
    // Without steps there is no last goal to aim for, and rbegin() below needs one.
    if (steps.empty() || now < event.start)
        return;
    const std::int64_t part = (now - event.start) * kParts / (event.end - event.start);
    for (const Id id : world.sampleNeighbours()) {
        const Player neighbour = world.player(id);
        // Drawn from the two ids, so a neighbour keeps the same aim through the whole event.
        const int aim = kAims[static_cast<std::size_t>(id + event.id) % std::size(kAims)];
        // Multiplied out before the division so that little is lost to rounding. With a last goal
        // of 1000, an aim of 75 and part 9, he has 1000 * 75 * 10 / 4000 = 187 points.
        const std::int64_t points = steps.rbegin()->first * aim * (part + 1) / (100 * kParts);
        // Looking again within the same part changes nothing. The time stored is when the part
        // began, not when somebody looked, so it does not depend on the looking.
        if (points > pointsOf(neighbour, event))
            setPoints(neighbour, event, points, event.start + part * (event.end - event.start) / kParts);
    }
}

// --- The end -----------------------------------------------------------------------------------------------

/// All that his score has earned and he has not been sent.
Rewards payScore(Player player, const Event& event)
{
    // Goals come in rising order and paidPoints climbs with them. With 100 paid and 350 points,
    // goals of 200 and 300 are sent, 400 is not, and paidPoints ends at 300; a second call then
    // sends nothing.
    Rewards paid;
    Standing* standing = player.records<Standing>().find(event.id);
    if (!standing)
        return paid;
    const Kind& kind = kKinds.find(event.type)->second;
    for (const auto& [goal, rewards] : rewardsOf(event, kind.rewardsKey))
        if (standing->paidPoints < goal && goal <= standing->points) {
            send(player, kind.pointsText, rewards);
            standing->paidPoints = goal;
            paid.insert(paid.end(), rewards.begin(), rewards.end());
        }
    return paid;
}

// --- Trains ------------------------------------------------------------------------------------------------

// In single precision, step by step as the game does it: it shows the points before the server counts them.

float share(World& world, float worth, const char* divisor)
{
    // The divisor is the name of a factor in the master data. One that is 0 or less gives 0 points
    // instead of a division by zero.
    const std::int64_t parts = world.data().factor(divisor);
    return parts > 0 ? worth / static_cast<float>(parts) : 0;
}

int bonusFor(const Event& event, const char* key, int number)
{
    // The first detail with an entry for the number decides; later ones are not added to it. No
    // entry means no bonus.
    for (const Json::Value& detail : event.details())
        if (const Json::Value& bonus = json::member(json::member(json::member(detail, "condition"), key),
                                                    std::to_string(number).c_str());
            !bonus.isNull())
            return json::number(bonus);
    return 0;
}

/// Of the residents who have a place in the house; those at work have none.
float residentsFactor(Player player, const Event& event)
{
    // Percentages are summed, not multiplied: residents with 10 + 5 and 20 + 0 give 35, a factor
    // of 1.35. The bonus for the level counts just for those who have a bonus of their own, and
    // grade 0 is looked up as 1.
    int percent = 0;
    for (const Resident& resident : residentsOf(player))
        if (const int bonus = bonusFor(event, "resident_bonus", resident.id);
            bonus > 0 && resident.slot != Resident::kNoSlot)
            percent += bonus + bonusFor(event, "resident_level_bonus", std::max(resident.grade, 1));
    return static_cast<float>(percent) / 100 + 1;
}

// --- The list ----------------------------------------------------------------------------------------------

/// After an event, another shows its result.
Event rankedEvent(const Call& call, std::int64_t id)
{
    const Calendar calendar(call.world);
    const Event event = calendar.event(id);
    if (!event.type.ends_with(kView))
        return event;
    // The type without its suffix is the type of the event shown: "RANKING_ORDER_MASS_VIEW" leads
    // to "RANKING_ORDER_MASS". The search is given the start of the view, not the present time.
    const auto latest =
        latestEvent(call.world, event.type.substr(0, event.type.size() - kView.size()), event.start);
    require(latest.has_value(), kNotNow, "There was no such event.");
    return *latest;
}

/// It only reads, so it takes copies: records that could change would cost several times as much.
Json::Value entryOf(Player reader, const Database::Ranked& ranked, int place)
{
    World& world = reader.world();
    const auto read = [&](const char* topic) { return world.store().get({ranked.owner, topic}); };
    return record({{"user_id", ranked.owner},
                   {"mid", json::text(read("account"), "mid")},
                   {"nickname", nameFor(reader, ranked.owner, json::text(read("nickname")))},
                   {"level", json::number(read("status"), "level")},
                   {"ranking", place},
                   {"score", ranked.points},
                   {"img_url", pictureOf({world, ranked.owner})}});
}

// Places count from 1, while the search takes how many to skip. The rows are numbered on from the
// first place, which agrees with placeOf.
Json::Value entriesFrom(Player reader, const Event& event, int place, int most)
{
    Json::Value entries(Json::arrayValue);
    for (const Database::Ranked& ranked : reader.world().store().search().ranked(event.id, place - 1, most))
        entries.append(entryOf(reader, ranked, place++));
    return entries;
}

Json::Value getRanking(const Call& call)
{
    const Json::Value& page = json::member(call.data, "data");
    const Event event = rankedEvent(call, json::integer(page, "event_id"));
    // Checked after a view has been replaced by its event, because the types of views are not
    // among kKinds.
    require(isRanked(event.type), kUnknown, "This event has no ranking.");
    require(call.world.hasCome(event.start), kNotNow, "The event has not begun.");
    // Must come before places and lists are read, or they would show the neighbours as they stood
    // at the last look.
    letNeighboursPlay(call.world, event);

    const int first = std::max(json::number(page, "start"), 1);
    const int count = std::clamp(json::number(page, "count"), 0, kMostListed);
    const int place = placeOf(call.player, event);
    // For place 37 the near list starts at 27 and holds 37 - 27 + 1 + 10 = 21 rows. For place 4 it
    // starts at 1 and holds 14, so the missing rows ahead are not made up behind.
    const int firstNear = std::max(place - kNeighbours, 1);
    // The reply repeats the id that was asked for, even when the standings belong to the event
    // behind a view.
    return record(
        {{"event_id", json::integer(page, "event_id")},
         {"ranking", record({{"my_ranking", place},
                             {"my_score", pointsOf(call.player, event)},
                             {"users", entriesFrom(call.player, event, first, count)},
                             {"my_near", place == 0 ? Json::Value(Json::arrayValue)
                                                    : entriesFrom(call.player, event, firstNear,
                                                                  place - firstNear + 1 + kNeighbours)}})}});
}

const AddActions kActions{once("ranking_get", getRanking)};

} // namespace

bool isRanked(const std::string& eventType)
{
    return kKinds.contains(eventType);
}

void addPoints(Player player, const Event& event, std::int64_t points)
{
    const Time now = player.world().now();
    // The moment of the end no longer counts, just as letNeighboursPlay stops one before it.
    if (points < 1 || now < event.start || event.end <= now)
        return;
    const std::int64_t before = pointsOf(player, event);
    // Points never fall to 0 here once gained, so the settling is arranged once, with the first
    // points. That is why the old score is read before setPoints.
    if (before == 0)
        settleLater(player, event);
    setPoints(player, event, before + points, now);
}

void addPoints(Player player, std::string_view eventType, std::int64_t points)
{
    if (const auto running = Calendar(player.world()).running(eventType); !running.empty())
        addPoints(player, running.front(), points); // the game knows no other
}

void rankBox(Player player, std::int64_t worth)
{
    const auto running = Calendar(player.world()).running(kTrains);
    if (running.empty() || worth < 1)
        return;
    const float plain =
        share(player.world(), static_cast<float>(worth), "EVENT_RANKING_ORDER_MASS_ITEM_SCORE_DIVIDE");
    // The minimum lifts the base alone, and the residents' extra comes on top. With a worth of
    // 250, a divisor of 100 and a factor of 1.5, the base is 2 and the extra 3 - 2 = 1; a minimum
    // of 5 makes it 6 points.
    const auto base = static_cast<std::int64_t>(plain);
    const auto extra = static_cast<std::int64_t>(residentsFactor(player, running.front()) * plain) - base;
    const std::int64_t least = player.world().data().factor("EVENT_RANKING_ORDER_MASS_ITEM_SCORE_MIN");
    addPoints(player, running.front(), std::max(base, least) + extra);
}

void rankTrain(Player player, std::int64_t exp, std::size_t boxes)
{
    const auto running = Calendar(player.world()).running(kTrains);
    if (running.empty())
        return;
    // The fraction is cut off once, after the division, and there is no minimum: 1.5 * 30 * 4 =
    // 180 over a divisor of 50 gives 3 points. A result of 0 is dropped by addPoints.
    const float worth =
        residentsFactor(player, running.front()) * static_cast<float>(exp) * static_cast<float>(boxes);
    addPoints(
        player, running.front(),
        static_cast<std::int64_t>(share(player.world(), worth, "EVENT_RANKING_ORDER_MASS_SCORE_DIVIDE")));
}

std::int64_t pointsOf(Player player, const Event& event)
{
    const Standing* standing = player.records<Standing>().find(event.id);
    return standing ? standing->points : 0;
}

std::int64_t totalPoints(World& world, const Event& event)
{
    letNeighboursPlay(world, event);
    return json::integer(world["event_totals"], std::to_string(event.id));
}

// 0 means that he has no points and so no place. Neighbours are not brought up to date here; a
// caller who needs that does it first.
int placeOf(Player player, const Event& event)
{
    if (pointsOf(player, event) < 1)
        return 0;
    return player.world().store().search().countBefore(event.id, player.id()) + 1;
}

// Writes zeros for a player without a standing, so both keys are there for the game in either
// case.
void addScore(Player player, const Event& event, Json::Value& state)
{
    const Kind& kind = kKinds.find(event.type)->second;
    const Standing* standing = player.records<Standing>().find(event.id);
    state[kind.pointsKey] = standing ? standing->points : 0;
    state[kind.paidKey] = standing ? standing->paidPoints : 0;
}

Json::Value claimScoreRewards(Player player, const std::string& eventType)
{
    Json::Value paid(Json::arrayValue);
    // Also in events that are over: a claim whose reply was lost comes again at the next start.
    for (const Event& event : Calendar(player.world()).listed(eventType))
        for (const Goods& reward : payScore(player, event))
            paid.append(toJson(reward));
    return paid;
}

void settlePlace(Player player, const Event& event)
{
    payScore(player, event); // the game may have ended before it could claim that
    const Kind& kind = kKinds.find(event.type)->second;
    // Comes before placeOf for its effect too: the neighbours' last points may push the player
    // back.
    const std::int64_t total = totalPoints(player.world(), event); // the neighbours have played to the end
    const int place = placeOf(player, event);
    if (kind.history)
        notePlace(player, *kind.history, place);
    // Keys are the last places that earn a step, so the first key not below the place is his: with
    // steps 1, 3 and 10, place 5 gets the reward of 10 and place 11 nothing. Place 0 would match
    // the first step, so he must have points by now.
    const auto byPlace = rewardsOf(event, "ranking_reward");
    if (const auto rewards = byPlace.lower_bound(place); rewards != byPlace.end())
        send(player, kind.placeText, rewards->second, {.params = {std::to_string(place)}});
    // The common goal is measured by the total of all standings, the neighbours' included. A
    // detail without a goal above 0 is passed over.
    for (const Json::Value& detail : event.details())
        if (const std::int64_t goal = json::integer(json::member(detail, "condition"), "total_count");
            goal > 0 && total >= goal)
            for (const Json::Value& reward : json::list(json::member(detail, "reward"), "clear_reward"))
                sendMail(player, MailText::GoalReached, Goods::read(reward));
}

} // namespace server
