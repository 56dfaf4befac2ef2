#include "Ranking/RankingEvent.h"

#include "Engine.h"
#include "engine/Json.h"
#include "engine/Log.h"

#include <algorithm>
#include <cstdlib>

namespace {

/// The names of the members are numbers. Of two for the same number, the first counts.
void readBonuses(const Json::Value& bonuses, std::map<int, int>& into)
{
    if (bonuses.isObject())
        for (const std::string& name : bonuses.getMemberNames())
            into.try_emplace(std::atoi(name.c_str()), json::number(bonuses, name));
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
    for (const Json::Value& detail : json::list(event, "event_detail")) {
        const Json::Value& condition = json::member(detail, "condition");
        readBonuses(json::member(condition, "resident_bonus"), m_residentBonuses);
        readBonuses(json::member(condition, "resident_level_bonus"), m_levelBonuses);
    }
    return true;
}

int RankingEvent::getNextScore() const
{
    PENDING("ranking: RankingEvent::getNextScore");
    return 0;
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
    return bonus > 0 ? bonus + getResidentLevelBonus(std::max(level, 1)) : bonus;
}
