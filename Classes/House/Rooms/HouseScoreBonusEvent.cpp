/*
 * Gathers from an event's details the things and residents that earn extra score and the gachas
 * that belong to it, then answers lookups on those lists. setInfo rebuilds the lists from nothing,
 * so reading the same event twice adds no duplicates; setData brings in the score reached so far.
 */
#include "House/Rooms/HouseScoreBonusEvent.h"

#include "Base/ScreenLog.h"
#include "engine/Json.h"

#include <algorithm>

bool HouseScoreBonusEvent::setInfo(const Json::Value& event)
{
    if (!EventInfo::setInfo(event))
        return false;
    m_items.clear();
    m_gachaIds.clear();
    invisibleGachaIds.clear();
    for (const Json::Value& detail : json::list(event, "event_detail")) {
        const Json::Value& condition = json::member(detail, "condition");
        for (const Json::Value& item : json::list(condition, "interior_score_bonus_list"))
            m_items.push_back(
                {json::text(item, "type"), json::number(item, "id"), json::number(item, "score_bonus")});
        for (const Json::Value& id : json::list(condition, "gacha_id_list"))
            m_gachaIds.push_back(json::number(id));
        for (const Json::Value& id : json::list(condition, "invisible_gacha_id_list"))
            invisibleGachaIds.push_back(json::number(id));
    }
    return true;
}

void HouseScoreBonusEvent::setData(const Json::Value& state)
{
    // An empty state leaves the score as it was instead of setting it to 0.
    if (!state.empty())
        scoreBonus = json::number(state, "score_bonus");
}

int HouseScoreBonusEvent::getBonus(const std::string& type, int id) const
{
    // The first match wins: percents of entries with the same type and id are not added up.
    const auto found = std::ranges::find_if(
        m_items, [&](const HouseScoreBonusItem& item) { return item.type == type && item.id == id; });
    return found == m_items.end() ? 0 : found->scoreBonus;
}

bool HouseScoreBonusEvent::isEventGacha(int gachaId) const
{
    return std::ranges::count(m_gachaIds, gachaId) > 0;
}
