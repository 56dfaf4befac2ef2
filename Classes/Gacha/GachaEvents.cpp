#include "Gacha/GachaEvents.h"

#include "Engine.h"
#include "engine/Json.h"

namespace {

/// Of several details, the last one counts.
int condition(const Json::Value& event, const char* key)
{
    const Json::Value& details = json::list(event, "event_detail");
    return details.empty() ? 0 : json::number(json::member(details[details.size() - 1], "condition"), key);
}

} // namespace

bool GachaEvent::setInfo(const Json::Value& event)
{
    if (!EventInfo::setInfo(event))
        return false;
    gachaId = condition(event, "gacha_id");
    return true;
}

bool GachaChangeEvent::setInfo(const Json::Value& event)
{
    if (!GachaEvent::setInfo(event))
        return false;
    eventGachaId = condition(event, "event_gacha_id");
    return true;
}
