/*
 * Reads both ranking events from the server's JSON; the base class must accept the event before
 * its details are read.
 */
#include "Battle/BattleRankingEvent.h"

#include "Events/EventFields.h"

bool BattleRankingEvent::setInfo(const Json::Value& event)
{
    if (!EventInfo::setInfo(event))
        return false;
    for (const Json::Value& detail : json::list(event, "event_detail")) {
        // Each detail overwrites the factor, so the last one's stands, and an event without
        // details leaves it unchanged.
        factor = json::number(json::member(detail, "condition"), "factor");
        readDetail(detail);
    }
    return true;
}

void BattleRankingEvent::setData(const Json::Value& state)
{
    score = json::number(state, "score");
    setClaimed(json::number(state, "last_reward_score"));
}

bool BattleRankingViewEvent::setInfo(const Json::Value& event)
{
    if (!EventInfo::setInfo(event))
        return false;
    for (const Json::Value& detail : json::list(event, "event_detail"))
        readDetail(detail);
    return true;
}
