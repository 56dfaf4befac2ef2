/*
 * Reads a bingo card from the event's data and lays the player's progress over it. setInfo()
 * replaces the whole card, including all flags in the slot and line maps, so updateProgress() has
 * to follow it. Missions and their rewards are kept apart and joined by the mission id, lines and
 * theirs by the line id.
 */
#include "MiniEvents/BingoEvent.h"

#include "Events/EventFields.h"

namespace {

BingoReward readProduct(const Json::Value& entry, std::string_view key)
{
    return {Reward::read(json::member(entry, key))};
}

void readFlags(BingoReward& reward, const Json::Value& state)
{
    reward.is_complete = json::flag(state, "is_complete");
    reward.is_reward = json::flag(state, "is_reward");
}

} // namespace

bool BingoEvent::setInfo(const Json::Value& event)
{
    traceJson("BingoEvent::setInfo", event);
    if (!EventInfo::setInfo(event))
        return false;
    // The readers below only add, and try_emplace() would keep an old reward under the same id, so
    // everything goes first. When the base class refuses the event, the old card stays.
    conditions.clear();
    lines.clear();
    slotRewards.clear();
    lineRewards.clear();
    for (const EventDetail& detail : detailsOf(event)) {
        readCard(detail.condition);
        readCardRewards(detail.reward);
    }
    return true;
}

void BingoEvent::readCard(const Json::Value& condition)
{
    level = json::integer(condition, "level");
    // Entries beyond the 24th are dropped without a word.
    for (const Json::Value& entry : json::list(condition, "condition_list"))
        if (conditions.size() < kMostConditions)
            conditions.push_back({.mission_id = json::number(entry, "mission_id"),
                                  .mission_type = json::text(entry, "mission_type"),
                                  .condition_value = json::number(entry, "condition_value")});
    for (const Json::Value& entry : json::list(condition, "condition_line_list")) {
        BingoLineList& line = lines.emplace_back();
        line.line_id = readWord(json::member(entry, "line_id"));
        for (const Json::Value& id : json::list(entry, "mission_id_list"))
            line.mission_id_list.push_back(json::number(id));
    }
}

void BingoEvent::readCardRewards(const Json::Value& reward)
{
    // The first entry for an id wins; a repeated id changes nothing.
    for (const Json::Value& entry : json::list(reward, "reward_list"))
        slotRewards.try_emplace(json::number(entry, "id"), readProduct(entry, "product"));
    for (const Json::Value& entry : json::list(reward, "reward_line_list"))
        lineRewards.try_emplace(readWord(json::member(entry, "id")), readProduct(entry, "product"));
    // Only the Reward part is assigned, so the total's is_complete and is_reward keep their
    // values.
    static_cast<Reward&>(totalReward) = Reward::read(json::member(reward, "total_complete_product"));
}

void BingoEvent::updateProgress(const Json::Value& state)
{
    traceJson("BingoEvent::updateProgress", state);
    if (state.empty())
        return;
    // A line that the state does not mention keeps its flags.
    for (auto& [id, reward] : lineRewards)
        if (const Json::Value& line = json::member(json::member(state, "bingo_line"), id); !line.isNull())
            readFlags(reward, line);
    // Reward and mission are looked up separately, so either is updated even when the card lacks
    // the other.
    for (const auto& [id, slot] : numberedMembers(state, "bingo")) {
        if (const auto reward = slotRewards.find(id); reward != slotRewards.end())
            readFlags(reward->second, slot);
        if (BingoCondition* condition = findEntry(conditions, id, &BingoCondition::mission_id)) {
            condition->progress_value = json::number(slot, "progress_value");
            condition->start_time = readTime(slot, "start_time");
        }
    }
    readFlags(totalReward, json::member(state, "bingo_total_reward"));
}

// Missions, lines and products stay; what is forgotten is how far the player has come and what he
// has claimed.
void BingoEvent::userDataReset()
{
    for (BingoCondition& condition : conditions)
        condition.progress_value = 0;
    const auto forget = [](BingoReward& reward) { reward.is_complete = reward.is_reward = false; };
    for (auto& [id, reward] : slotRewards)
        forget(reward);
    for (auto& [id, reward] : lineRewards)
        forget(reward);
    forget(totalReward);
}

BingoCondition* BingoEvent::getCondition(const std::string& type)
{
    return findEntry(conditions, type, &BingoCondition::mission_type);
}
