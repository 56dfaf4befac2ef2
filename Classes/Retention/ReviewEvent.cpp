/*
 * Reads the reward of the review event and whether the player already has it; with several
 * details, the last one's reward stays.
 */
#include "Retention/ReviewEvent.h"

#include "Events/EventFields.h"
#include "engine/Json.h"

bool ReviewEvent::setInfo(const Json::Value& event)
{
    if (!EventInfo::setInfo(event))
        return false;
    for (const auto& detail : detailsOf(event))
        reward = Reward::read(detail.reward);
    return true;
}

void ReviewEvent::setData(const Json::Value& state)
{
    getAlready = json::flag(state, "get_already");
}
