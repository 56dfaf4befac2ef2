/*
 * Turns the raid's JSON into tables and answers the battle's questions from them. setInfo() reads
 * the terms, robots and residents out of the event's details, while setData() overwrites the
 * player's state as a whole and userDataReset() clears it through the same reader. Ranks become
 * small numbers that index the counters. A rank or level without an entry adds no power.
 */
#include "Battle/BattleCombatEvent.h"

#include "Base/EnvMgr.h"
#include "Events/EventFields.h"

namespace {

// The order is part of the rules: position plus 1 is the rank's number and its index in ByRank.
constexpr std::array<std::string_view, 5> kRanks = {"D", "C", "B", "A", "S"};
constexpr float kAttributeEdge = 0.2f;

// A cycle of three, so equal or unknown attributes beat nothing, in either direction.
bool beats(std::string_view first, std::string_view second)
{
    return (first == "ROCK" && second == "SCISSORS") || (first == "SCISSORS" && second == "PAPER") ||
           (first == "PAPER" && second == "ROCK");
}

template <class Key>
int powerIn(const std::map<Key, int>& powers, const Key& key)
{
    // find() instead of [], which would insert an entry for a missing key and cannot be used on a
    // const map.
    const auto found = powers.find(key);
    return found == powers.end() ? 0 : found->second;
}

Reward readPrize(const Json::Value& robot, const std::string& prefix)
{
    // The prefix picks one of several prizes in the same object: "randomPrd" reads
    // "randomPrdType", "randomPrdId" and "randomPrdValue".
    Reward prize;
    prize.type = json::text(robot, prefix + "Type");
    prize.id = json::integer(robot, prefix + "Id");
    prize.value = json::number(robot, prefix + "Value");
    return prize;
}

RobotAppearance readAppearance(const Json::Value& robot)
{
    return {.idx = json::number(robot, "idx"),
            .appearRobotHp = json::number(robot, "appearRobotHp"),
            .appearRobotId = json::number(robot, "appearRobotId"),
            .appearTime = readTime(robot, "appearTime"),
            .disappearTime = readTime(robot, "disappearTime"),
            .robotAttributeType = json::text(robot, "robotAttributeType"),
            .totalEndCount = json::number(robot, "totalEndCount"),
            .totalHitCount = json::number(robot, "totalHitCount"),
            .randomReward = readPrize(robot, "randomPrd"),
            .winningReward = readPrize(robot, "winningPrd")};
}

BattleCombatEvent::ByRank readByRank(const Json::Value& counts)
{
    BattleCombatEvent::ByRank byRank{};
    // Shifted by one, so "D" lands at 1 and "S" at 5. Index 0 stays 0 and serves ranks that are
    // not known.
    for (std::size_t i = 0; i < kRanks.size(); ++i)
        byRank[i + 1] = json::number(counts, kRanks[i]);
    return byRank;
}

} // namespace

// --- Reading -----------------------------------------------------------------------------------------------

bool BattleCombatEvent::setInfo(const Json::Value& event)
{
    // The base class goes first and may refuse the event; the raid's own fields then stay as they
    // were.
    if (!EventInfo::setInfo(event))
        return false;
    for (const EventDetail& detail : detailsOf(event)) {
        readTerms(detail.condition);
        readRobots(detail.condition, detail.reward);
        readResidents(detail.condition);
    }
    return true;
}

void BattleCombatEvent::readTerms(const Json::Value& condition)
{
    level = json::number(condition, "level");
    shareCurrencyId = json::number(condition, "share_currency_id");
    attackIncrease = json::number(condition, "attack_increase");
    attackDecrease = json::number(condition, "attack_decrease");
    keyManAttackPower = json::number(condition, "key_man_attack_power");
    winCoolTime = readTime(condition, "win_cool_time");
    loseCoolTime = readTime(condition, "lose_cool_time");
    battleTime = readTime(condition, "battle_time");
    maxHitCount = json::number(condition, "max_hit_count");
    highRankAppearRate = json::number(condition, "high_rank_appear_rate");
    lowRankAppearRate = json::number(condition, "low_rank_appear_rate");
    skillDamageRatio = json::number(condition, "skill_damage_ratio");
    skillDamageCount = json::number(condition, "skill_damage_count");
    skillActivateCount = json::number(condition, "skill_activate_count");
}

void BattleCombatEvent::readRobots(const Json::Value& condition, const Json::Value& reward)
{
    for (const Json::Value& entry : json::list(condition, "robot_info_list"))
        robots.push_back({.robotId = json::number(entry, "robot_id"),
                          .maxDestroyCount = json::number(entry, "max_destroy_count"),
                          .hp = json::number(entry, "hp"),
                          .robotName = json::text(entry, "robot_name"),
                          .robotRank = json::text(entry, "robot_rank"),
                          .uiFile = readFileName(entry, "uif_name"),
                          .activeTime = readTime(entry, "active_time"),
                          .randomRewardRate = json::number(entry, "random_reward_rate"),
                          .destroyReward = {}});
    // The prizes stand in a list of their own and are joined by robot_id, so the robots have to be
    // read before. A prize for a robot that is not listed is dropped.
    for (const Json::Value& entry : json::list(reward, "destroy_reward_list"))
        if (RobotInfo* robot = findEntry(robots, json::number(entry, "robot_id"), &RobotInfo::robotId))
            robot->destroyReward = readReward(entry, "product");
}

void BattleCombatEvent::readResidents(const Json::Value& condition)
{
    for (const Json::Value& entry : json::list(condition, "support_resident_list"))
        supportResidents.push_back(
            {json::number(entry, "resident_id"), json::number(entry, "attack_plus_rate")});
    // The two tables are added up in getResidentPower(). A rank or level that is listed twice
    // keeps its last value.
    for (const Json::Value& entry : json::list(condition, "resident_attack_power_by_rank_list"))
        m_powerByRank[json::text(entry, "resident_rank")] = json::number(entry, "attack_power");
    for (const Json::Value& entry : json::list(condition, "resident_attack_power_by_level_list"))
        m_powerByLevel[json::number(entry, "resident_level")] = json::number(entry, "attack_power");
    // Emptied first, so the types read now replace the earlier ones instead of adding to them.
    collaboTypes.clear();
    for (const Json::Value& entry : json::list(condition, "resident_collabo_type_list"))
        collaboTypes.push_back(json::text(entry, "collabo_type"));
}

void BattleCombatEvent::setData(const Json::Value& state)
{
    traceJson("setData BattleCombatEvent", state);
    // An empty reply changes nothing, not even hasState; clearing is left to userDataReset().
    if (state.empty())
        return;
    hasState = true;
    readState(state);
}

void BattleCombatEvent::userDataReset()
{
    hasState = false;
    // An empty value takes the same way as a real state, so each field set there falls back to
    // what a missing key gives. A field added to readState() is thereby reset as well.
    readState({});
}

void BattleCombatEvent::readState(const Json::Value& state)
{
    readTutorialStep(state);
    appearance = readAppearance(json::member(state, "appear_robot_info"));
    destroyCounts = readByRank(json::member(state, "destroy_count_map"));
    destroyRewards = readByRank(json::member(state, "destroy_reward_map"));
    // Starts at 1 to leave the key man's place alone. With five entries the keys asked for are "1"
    // to "4".
    for (std::size_t slot = 1; slot < partySlots.size(); ++slot)
        partySlots[slot] = json::number(json::member(state, "resident_slot_map"), std::to_string(slot));
    maxChainDamageCount = json::number(state, "max_chain_damage_count");
    // The same key has two meanings: in the terms it is the number of taps needed, here the number
    // already made.
    skillCharge = json::number(state, "skill_activate_count");
    totalDamage = json::number(state, "total_damage");
}

// --- Rules -------------------------------------------------------------------------------------------------

bool BattleCombatEvent::robotEnabled() const
{
    // Judged by the server's clock, with the end excluded: a robot from 1000 to 1060 is there at
    // 1000 and at 1059, but gone at 1060.
    const std::int64_t now = EnvMgr::instance()->serverNow();
    return isEnable() && appearance.appearTime <= now && now < appearance.disappearTime;
}

const RobotInfo* BattleCombatEvent::getRobotInfo(int robotId) const
{
    return findEntry(robots, robotId, &RobotInfo::robotId);
}

const SupportResident* BattleCombatEvent::getSupportResident(int residentId) const
{
    return findEntry(supportResidents, residentId, &SupportResident::residentId);
}

int BattleCombatEvent::getRobotRankToInt(std::string_view rank)
{
    // "C" is found at position 1 and returns 2. The 0 for an unknown rank is still a valid index
    // into ByRank.
    const auto found = std::ranges::find(kRanks, rank);
    return found == kRanks.end() ? 0 : static_cast<int>(found - kRanks.begin()) + 1;
}

int BattleCombatEvent::fallenOfRank(const RobotInfo& robot) const
{
    return destroyCounts[static_cast<std::size_t>(getRobotRankToInt(robot.robotRank))];
}

int BattleCombatEvent::getResultAttribute(std::string_view first, std::string_view second)
{
    // ROCK against SCISSORS gives 1, the reverse 0, and ROCK against ROCK −1. As 0 means a loss
    // and not a draw, callers must not use the result as a yes or no.
    if (beats(first, second))
        return 1;
    return beats(second, first) ? 0 : -1;
}

int BattleCombatEvent::getResidentPower(int, const std::string& rank, int residentLevel,
                                        std::string_view residentAttribute,
                                        std::string_view robotAttribute) const
{
    // The sum of both tables is the base. Rank 300 and level 50 make 350, which becomes 420 with
    // the better attribute and 280 with the worse one.
    const auto base =
        static_cast<float>(powerIn(m_powerByRank, rank) + powerIn(m_powerByLevel, residentLevel));
    float edge = 0;
    if (beats(residentAttribute, robotAttribute))
        edge = kAttributeEdge;
    else if (beats(robotAttribute, residentAttribute))
        edge = -kAttributeEdge;
    // The cast drops the fraction: a base of 33 with the edge is 39.6 and counts as 39.
    return static_cast<int>(base * edge + base);
}
