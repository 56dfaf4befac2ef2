// The raid: robots that come to a player's farm, his party, and his battles. What a robot leaves behind is
// drawn when it comes, for the game shows it. A battle is told at its start and at its end, and both may
// arrive late and together; it counts when this party can have fought it in that time.
#include "server/Raid.h"

#include "server/Actions.h"
#include "server/Rankings.h"
#include "server/Residents.h"
#include "server/Session.h"

#include <array>
#include <utility>

namespace server {
namespace {

// Keeps one Raid for each player and event. addRaid brings the next robot when it is due and
// writes the state for the game, while three actions set the party, begin a battle and end it.
// Beginning copies the robot into fought, because raid.robot may be replaced before the end is
// told; ending judges the told numbers by that copy, then pays, counts, and wounds or replaces the
// robot. A robot must have landed and the attackers' places be filled before a battle can begin.
// The rules are read anew from the event each time.
const std::string kRaid = "BATTLE_COMBAT";
const Prices kEntry{{"EVENT_SHARE_DATA", 10005, 1}};
constexpr std::size_t kPlaces = 4; ///< the first supports, the others attack
// A rank found in here is drawn as a high one; C and D are low.
constexpr std::string_view kHighRanks = "SAB";
/// A battle begins with a countdown, in which the robot's time may end.
constexpr Time kCountdown = 3;

/// One that has landed, or will, as the game reads it.
struct Robot
{
    int landing = 0; ///< names it in the game's requests; 0 for none
    int id = 0;
    // What it has left. A lost battle takes its damage from this, and the next battle goes on from
    // there.
    int hp = 0;
    Time from = 0;
    Time until = 0;
    std::string attribute;
    // Only the battles that it has survived, with the taps of those below.
    int battles = 0;
    int blows = 0;
    Goods drop;  ///< for the next battle, however it ends
    Goods prize; ///< for its fall

    void fields(auto&& field)
    {
        field("idx", landing);
        field("appearRobotId", id);
        field("appearRobotHp", hp);
        field("appearTime", from);
        field("disappearTime", until);
        field("robotAttributeType", attribute);
        field("totalEndCount", battles);
        field("totalHitCount", blows);
        field("randomPrdType", drop.type);
        field("randomPrdId", drop.id);
        field("randomPrdValue", drop.amount);
        field("winningPrdType", prize.type);
        field("winningPrdId", prize.id);
        field("winningPrdValue", prize.amount);
    }
};

/// Of robots, by their rank.
struct Counts
{
    int s = 0, a = 0, b = 0, c = 0, d = 0;

    void fields(auto&& field)
    {
        field("S", s);
        field("A", a);
        field("B", b);
        field("C", c);
        field("D", d);
    }
    int& of(const std::string& rank)
    {
        // Whatever is none of the first four ranks is counted as D.
        return rank == "S" ? s : rank == "A" ? a : rank == "B" ? b : rank == "C" ? c : d;
    }
};

struct Raid
{
    static constexpr const char* kTopic = "raid";

    Robot robot;
    Robot fought; ///< as it was when the battle began that has not ended yet
    // As the game told it, not when the request arrived; it limits how long the battle can have
    // lasted.
    Time battleFrom = 0;
    // Residents by place, with 0 for an empty one. It has kPlaces entries at all times, and
    // tapDamage relies on that.
    std::vector<int> party = std::vector<int>(kPlaces);
    Counts destroyed;
    Counts rewarded;
    int charge = 0; ///< of the skill, in taps
    std::int64_t damage = 0;

    void fields(auto&& field)
    {
        field("robot", robot);
        field("fought", fought);
        field("battle_from", battleFrom);
        field("party", party);
        field("destroyed", destroyed);
        field("rewarded", rewarded);
        field("charge", charge);
        field("damage", damage);
    }
};

// The rules of one raid, read from the condition of its event under the names that the event uses.
struct Terms
{
    int level = 0;
    int keyMan = 0;
    Time restAfterWin = 0;
    Time restAfterLoss = 0;
    int seconds = 0;
    int mostTaps = 0; ///< in a whole battle
    // The two weights count against their sum, which need not be 100.
    int highRankWeight = 0;
    int lowRankWeight = 0;
    int skillRatio = 0;
    int skillCount = 0;
    int fullCharge = 0;

    void fields(auto&& field)
    {
        field("level", level);
        field("key_man_attack_power", keyMan);
        field("win_cool_time", restAfterWin);
        field("lose_cool_time", restAfterLoss);
        field("battle_time", seconds);
        field("max_hit_count", mostTaps);
        field("high_rank_appear_rate", highRankWeight);
        field("low_rank_appear_rate", lowRankWeight);
        field("skill_damage_ratio", skillRatio);
        field("skill_damage_count", skillCount);
        field("skill_activate_count", fullCharge);
    }
};

const Json::Value& conditionOf(const Event& event)
{
    // Only the first entry of the details is used, here and for the rewards.
    return json::member(json::element(event.details(), 0), "condition");
}

/// Null for a row that the list lacks.
const Json::Value& rowOf(const Json::Value& list, const char* key, const Json::Value& value)
{
    for (const Json::Value& row : list)
        if (json::member(row, key) == value)
            return row;
    return Json::Value::nullSingleton();
}

const Json::Value& robotKind(const Event& event, int id)
{
    return rowOf(json::list(conditionOf(event), "robot_info_list"), "robot_id", id);
}

Raid& raidOf(Player player, const Event& event)
{
    // The first touch of an event makes an empty raid. Callers change the stored one through this
    // reference.
    const Records<Raid> all = player.records<Raid>();
    Raid* known = all.find(event.id);
    return known ? *known : all.put(event.id, {});
}

// --- Robots ------------------------------------------------------------------------------------------------

Goods drawReward(World& world, const Event& event, const char* list, int robotId)
{
    // Several rows may name the same robot, and one of them is drawn. Without any, the empty Goods
    // stands for no reward.
    std::vector<const Json::Value*> rewards;
    for (const Json::Value& row : json::list(json::member(json::element(event.details(), 0), "reward"), list))
        if (json::number(row, "robot_id") == robotId)
            rewards.push_back(&row);
    return rewards.empty() ? Goods{} : Goods::read(*world.lots("raid").anyOf(rewards));
}

Goods drawDrop(World& world, const Event& event, int robotId)
{
    constexpr int kCertain = 100;
    // The rate is in percent: at 30, a draw of 0 to 29 brings a reward and one of 30 to 99 brings
    // none.
    const int rate = json::number(robotKind(event, robotId), "random_reward_rate");
    return world.lots("raid").below(kCertain) < rate ? drawReward(world, event, "random_reward_list", robotId)
                                                     : Goods{};
}

/// Who has met none yet gets the first of the list.
const Json::Value& drawKind(World& world, const Event& event, bool isFirst)
{
    const Json::Value& kinds = json::list(conditionOf(event), "robot_info_list");
    const auto terms = fromJson<Terms>(conditionOf(event));
    // With weights of 30 and 70, a draw below 30 out of 100 asks for a high rank. If the list has
    // no robot of the side drawn, its first one comes instead.
    const int weights = terms.highRankWeight + terms.lowRankWeight;
    const bool isHigh = world.lots("raid").below(weights) < terms.highRankWeight;
    std::vector<const Json::Value*> drawn;
    for (const Json::Value& kind : kinds)
        if ((kHighRanks.find(json::text(kind, "robot_rank")) != kHighRanks.npos) == isHigh)
            drawn.push_back(&kind);
    return isFirst || drawn.empty() ? json::element(kinds, 0) : *world.lots("raid").anyOf(drawn);
}

Robot land(World& world, const Event& event, int landing, Time from)
{
    const Json::Value& kind = drawKind(world, event, landing == 1);
    const int id = json::number(kind, "robot_id");
    // The landing may lie ahead, after a rest. The stay is cut at the end of the event: from 1000
    // with 600 seconds to stay, it ends at 1400 if the event does.
    return {.landing = landing,
            .id = id,
            .hp = json::number(kind, "hp"),
            .from = from,
            .until = std::min(event.end, from + json::integer(kind, "active_time")),
            .attribute = json::text(kind, "attribute_type"),
            .drop = drawDrop(world, event, id),
            .prize = drawReward(world, event, "winning_reward_list", id)};
}

/// The next one comes when this one has gone. For a player who was away, it is there when he is back.
void bringRobot(Raid& raid, World& world, const Event& event)
{
    const Robot& robot = raid.robot;
    // hasCome lets the event begin up to two seconds early, but no robot lands before its start.
    const Time now = std::max(world.now(), event.start);
    // With a robot gone at 1000 and a rest of 300, a player who looks at 1010 finds the next
    // landing at 1300, and one who looks at 5000 finds it at 5000. However long he was away, the
    // number rises by one only.
    if (robot.landing == 0)
        raid.robot = land(world, event, 1, now);
    else if (world.hasCome(robot.until) && now < event.end)
        raid.robot = land(world, event, robot.landing + 1,
                          std::max(now, robot.until + fromJson<Terms>(conditionOf(event)).restAfterLoss));
}

// --- The party ---------------------------------------------------------------------------------------------

const Json::Value& supportOf(const Event& event, int residentId)
{
    // Null for a resident who is no supporter; setParty tells the two sorts apart by this.
    return rowOf(json::list(conditionOf(event), "support_resident_list"), "resident_id", residentId);
}

/// In single precision, as the game does it.
int powerOf(Player player, const Event& event, int residentId, const std::string& robotAttribute)
{
    constexpr float kEdge = 0.2f;
    constexpr std::pair<std::string_view, std::string_view> kWins[] = {
        {"ROCK", "SCISSORS"}, {"SCISSORS", "PAPER"}, {"PAPER", "ROCK"}};
    const Json::Value& condition = conditionOf(event);
    const Json::Value& kind = residentKind(player.world(), residentId);
    const std::string attribute = json::text(kind, "attribute_type");
    // The sum of what his rank and his grade give.
    const auto base =
        static_cast<float>(json::number(rowOf(json::list(condition, "resident_attack_power_by_rank_list"),
                                              "resident_rank", kind["rank"]),
                                        "attack_power") +
                           json::number(rowOf(json::list(condition, "resident_attack_power_by_level_list"),
                                              "resident_level", residentOf(player, residentId).grade),
                                        "attack_power"));
    // ROCK against a robot of SCISSORS makes 120 of a base of 100, and SCISSORS against ROCK makes
    // 80. Equal attributes change nothing.
    float edge = 0;
    for (const auto& [winner, loser] : kWins)
        edge += winner == attribute && loser == robotAttribute   ? kEdge
                : winner == robotAttribute && loser == attribute ? -kEdge
                                                                 : 0;
    return static_cast<int>(base * edge + base);
}

std::int64_t tapDamage(Player player, const Event& event, const Raid& raid)
{
    // The supporter adds no power of his own but a percentage of the whole: 50 of the key man and
    // attackers of 120, 100 and 80 make 350, and a rate of 10 makes that 385. The attribute is
    // that of the robot fought, so this has a meaning only once a battle has begun.
    std::int64_t power = fromJson<Terms>(conditionOf(event)).keyMan;
    for (std::size_t place = 1; place < kPlaces; ++place)
        if (raid.party[place] != 0)
            power += powerOf(player, event, raid.party[place], raid.fought.attribute);
    const std::int64_t bonus = power * json::number(supportOf(event, raid.party[0]), "attack_plus_rate");
    return static_cast<std::int64_t>(static_cast<float>(bonus) / 100 + static_cast<float>(power));
}

/// Also of one that has just ended: the game's requests wait for its next batch.
Event raidEvent(const Call& call)
{
    const Event event = Calendar(call.world).event(call.integer("event_id"));
    require(event.type == kRaid && call.world.hasCome(event.start) &&
                call.world.now() < event.end + kTimeInTransit,
            kNotNow, "There is no such raid.");
    return event;
}

void setParty(const Call& call)
{
    const Event event = raidEvent(call);
    const Json::Value& told = json::member(call.data, "resident_info");
    // Gathered apart and stored only when all places have passed, so that a refusal leaves the old
    // party as it was.
    std::vector<int> party;
    for (std::size_t place = 0; place < kPlaces; ++place) {
        // The game counts places from "1", the party from 0. A 0 leaves the place empty.
        const int id = json::number(told, std::to_string(place + 1));
        if (id != 0) {
            require(std::ranges::count(party, id) == 0, kForbidden, "Nobody has two places.");
            residentOf(call.player, id);
            // The first place takes only those on the event's list of supporters. The others take
            // none of these, and only residents whose side the event admits.
            const bool isSupporter = !supportOf(event, id).isNull();
            const Json::Value& side = residentKind(call.world, id)["collabo_type"];
            require(place == 0
                        ? isSupporter
                        : !isSupporter && !rowOf(json::list(conditionOf(event), "resident_collabo_type_list"),
                                                 "collabo_type", side)
                                               .isNull(),
                    kForbidden, "This place is not for him.");
        }
        party.push_back(id);
    }
    raidOf(call.player, event).party = party;
}

// --- Battles -----------------------------------------------------------------------------------------------

/// It takes an entry only once it has ended.
void startBattle(const Call& call)
{
    const Event event = raidEvent(call);
    Raid& raid = raidOf(call.player, event);
    const Robot& robot = raid.robot;
    const Time from = call.startTime("client_start_time"); // after the end of the last one
    // For a robot there from 1000 to 1600, a start from 998 to 1605 counts: two seconds for the
    // clocks at both ends, and three for the countdown. Landing 0 is refused by itself, or a
    // request with 0 would match a raid that has no robot yet.
    require(robot.landing != 0 && call.number("idx") == robot.landing && robot.hp > 0 &&
                robot.from <= from + World::kClockTolerance &&
                from <= robot.until + kCountdown + World::kClockTolerance,
            kNotNow, "This robot is not there.");
    require(call.player.level() >= fromJson<Terms>(conditionOf(event)).level, kForbidden,
            "His level is too low.");
    // Only the attackers are asked for; the supporter's place may stay empty.
    require(std::ranges::count(raid.party.begin() + 1, raid.party.end(), 0) == 0, kForbidden,
            "The party is not complete.");
    // The copy keeps the health, drop and prize that this battle is about. A battle begun anew
    // takes the place of one that was never ended.
    raid.fought = robot;
    raid.battleFrom = from;
}

// What the game tells of a battle at its end. Nothing of it counts before requireFair has passed
// it.
struct Battle
{
    Time end = 0;
    int seconds = 0; ///< without those in which a skill was shown
    int taps = 0;
    int skills = 0;
    int damage = 0;

    // Equality is enough, since requireFair refuses more damage than the robot had health.
    bool hasWon(const Robot& robot) const { return damage == robot.hp; }
};

// Refuses what this party cannot have done in the time. Only a win ends a battle early: where 60
// seconds are set, one of 40 needs damage equal to the robot's health. Begun at 1000 and ended at
// 1039, it can have lasted 40 seconds at most, one of them for rounding.
void requireFair(const Battle& battle, Player player, const Event& event, const Raid& raid)
{
    const auto terms = fromJson<Terms>(conditionOf(event));
    const std::int64_t perTap = tapDamage(player, event, raid);
    // With 385 for a tap, a ratio of 3 and a count of 2, one skill may do 2310.
    const std::int64_t perSkill = perTap * terms.skillRatio * terms.skillCount;
    require(std::min({battle.seconds, battle.taps, battle.skills, battle.damage}) >= 0, kMalformed,
            "This cannot be negative.");
    // The game rounds the seconds.
    require(battle.seconds <= std::min<Time>(terms.seconds, battle.end - raid.battleFrom + 1) &&
                (battle.seconds == terms.seconds || battle.hasWon(raid.fought)),
            kForbidden, "The battle was too short.");
    // Multiplied out, so that no fraction is lost. With 600 taps allowed in 60 seconds, a battle
    // of 9 seconds may have 100, as one second is added for the rounding.
    require(std::int64_t{battle.taps} * terms.seconds <= std::int64_t{terms.mostTaps} * (battle.seconds + 1),
            kForbidden, "Nobody taps so fast.");
    // Taps charge the skill, and what was left from earlier battles counts: 30 kept and 80 taps
    // pay for two skills at 50 each, but not for three.
    require(std::int64_t{battle.skills} * terms.fullCharge <= std::int64_t{raid.charge} + battle.taps,
            kForbidden, "The skill was not charged.");
    // An upper bound only; a battle may well do less than its taps and skills allow.
    require(battle.damage <= raid.fought.hp &&
                battle.damage <= battle.taps * perTap + battle.skills * perSkill,
            kForbidden, "This party is not so strong.");
}

void grant(Player player, Goods reward)
{
    if (reward.type == "RESIDENT")
        reward.type = "RESIDENT_MAIL"; // no reply has a record of him
    if (reward.amount > 0)
        player.credit({reward});
}

void countWin(Player player, const Event& event, Raid& raid)
{
    const Json::Value& kind = robotKind(event, raid.fought.id);
    const std::string rank = json::text(kind, "robot_rank");
    grant(player, raid.fought.prize);
    // The count is kept by rank and goes on rising, so the extra reward comes exactly once: with a
    // limit of 3 the third win brings it, and the fourth only its own prize.
    if (++raid.destroyed.of(rank) != json::number(kind, "max_destroy_count"))
        return;
    ++raid.rewarded.of(rank);
    const Json::Value& reward =
        rowOf(json::list(json::member(json::element(event.details(), 0), "reward"), "destroy_reward_list"),
              "robot_id", raid.fought.id);
    grant(player, {json::text(reward, "product_type"), json::number(reward, "product_id"),
                   json::integer(reward, "product_value")});
}

void endBattle(const Call& call)
{
    const Event event = raidEvent(call);
    Raid& raid = raidOf(call.player, event);
    // fought is emptied when a battle ends, so an end that is told twice is refused the second
    // time and neither takes an entry nor pays again.
    require(raid.fought.landing != 0 && call.number("idx") == raid.fought.landing, kNotNow,
            "No such battle has begun.");
    const Battle battle{call.time("end_time"), call.number("play_time"), call.number("click_count"),
                        call.number("skill_action_count"), call.number("damage")};
    requireFair(battle, call.player, event, raid);
    const auto terms = fromJson<Terms>(conditionOf(event));
    const bool hasWon = battle.hasWon(raid.fought);

    call.player.pay(kEntry);
    if (hasWon)
        countWin(call.player, event, raid);
    // Won or lost, the drop is his; so are the damage and the ranking points below.
    grant(call.player, raid.fought.drop);
    raid.damage += battle.damage;
    addPoints(call.player, "BATTLE_RANKING", battle.damage);
    // The game's own count is taken as far as it can be true. With 30 kept, 80 taps and one skill
    // at 50, up to 60 would be left, but a full charge of 50 is the limit. requireFair has made
    // sure that this limit is not below 0, which clamp needs.
    raid.charge =
        std::clamp(call.number("skill_activate_count"), 0,
                   std::min(terms.fullCharge, raid.charge + battle.taps - battle.skills * terms.fullCharge));

    // Meanwhile it may have gone, and another have come.
    const Robot fought = std::exchange(raid.fought, {});
    // A robot that landed since then keeps its health; the reward for the old one has been given
    // all the same.
    if (raid.robot.landing != fought.landing)
        return;
    if (hasWon) {
        // The rest counts from the end of the battle, not from its report. Until it is over,
        // startBattle refuses the new robot.
        raid.robot = land(call.world, event, fought.landing + 1, battle.end + terms.restAfterWin);
        return;
    }
    // Some health is left here, because damage equal to all of it would have been a win.
    raid.robot.hp -= battle.damage;
    raid.robot.battles += 1;
    raid.robot.blows += battle.taps;
    // The last drop has been given, so the next battle needs another. The prize stays the same
    // until the robot falls.
    raid.robot.drop = drawDrop(call.world, event, fought.id);
}

const AddActions kActions{each("battle_combat_resident_poll", "resident_list", setParty),
                          each("battle_combat_start", "data", startBattle),
                          each("battle_combat_end", "data", endBattle)};

} // namespace

void addRaid(Player player, const Event& event, Json::Value& state)
{
    if (event.type != kRaid || !player.world().hasCome(event.start))
        return;
    Raid& raid = raidOf(player, event);
    // Comes before the state is written, so that the game sees the robot that is due now.
    bringRobot(raid, player.world(), event);
    // The same names, "1" to "4", under which setParty reads the places.
    Json::Value party(Json::objectValue);
    for (std::size_t place = 0; place < kPlaces; ++place)
        party[std::to_string(place + 1)] = raid.party[place];
    state["appear_robot_info"] = toJson(raid.robot);
    state["resident_slot_map"] = party;
    state["destroy_count_map"] = toJson(raid.destroyed);
    state["destroy_reward_map"] = toJson(raid.rewarded);
    state["skill_activate_count"] = raid.charge;
    state["total_damage"] = raid.damage;
}

} // namespace server
