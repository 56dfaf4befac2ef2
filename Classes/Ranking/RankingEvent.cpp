/*
 * Turns the details of an event into bonuses that can be looked up by resident and by level.
 * RankingEvent::setInfo fills the two maps, which the getters then only read, so a number that is
 * not listed gives 0. setData brings the score and how far its rewards are claimed.
 * RankingViewEvent reads the details alone, without bonuses or factor.
 */
#include "Ranking/RankingEvent.h"

#include "Events/EventFields.h"

namespace {

/// Of two for the same number, the first counts.
void readBonuses(const Json::Value& condition, std::string_view key, std::map<int, int>& into)
{
    for (const auto& [number, bonus] : numberedMembers(condition, key))
        into.try_emplace(number, json::number(bonus));
}

int bonusOf(const std::map<int, int>& bonuses, int key)
{
    const auto found = bonuses.find(key);
    return found == bonuses.end() ? 0 : found->second;
}

} // namespace

bool RankingEvent::setInfo(const Json::Value& event)
{
    if (!EventInfo::setInfo(event))
        return false;
    for (const Json::Value& detail : json::member(event, "event_detail")) {
        const Json::Value& condition = json::member(detail, "condition");
        readDetail(detail);
        // With several details the last one sets the factor, while in the bonus maps the first
        // entry for a number stays.
        factor = json::number(condition, "factor");
        readBonuses(condition, "resident_bonus", m_residentBonuses);
        readBonuses(condition, "resident_level_bonus", m_levelBonuses);
    }
    return true;
}

void RankingEvent::setData(const Json::Value& state)
{
    score = json::number(state, "score");
    setClaimed(json::number(state, "last_reward_score"));
}

int RankingEvent::getResidentBonusById(int residentId) const
{
    return bonusOf(m_residentBonuses, residentId);
}

int RankingEvent::getResidentLevelBonus(int level) const
{
    return bonusOf(m_levelBonuses, level);
}

int RankingEvent::getResidentScore(int residentId, int level) const
{
    const int bonus = getResidentBonusById(residentId);
    // With 20 for the resident and 5 for level 1, a level of 0 is raised to 1 and gives 25.
    // Without a resident bonus the level is not looked up.
    return bonus > 0 ? bonus + getResidentLevelBonus(std::max(level, 1)) : bonus;
}

bool RankingViewEvent::setInfo(const Json::Value& event)
{
    if (!EventInfo::setInfo(event))
        return false;
    for (const Json::Value& detail : json::member(event, "event_detail"))
        readDetail(detail);
    return true;
}
