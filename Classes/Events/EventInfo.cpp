/*
 * Fills the fields that event records share from one entry of the master file, and answers from
 * them and the server clock whether an event runs. LevelledEvent calls the base reader first and
 * adds its level only when that succeeds.
 */
#include "Events/EventInfo.h"

#include "Base/EnvMgr.h"
#include "Events/EventFields.h"

#include <cstdlib>

bool EventInfo::setInfo(const Json::Value& event)
{
    if (event.empty())
        return false;
    eventId = json::number(event, "event_id");
    eventType = json::text(event, "event_type");
    startTime = readTime(event, "start_time");
    endTime = readTime(event, "end_time");
    endPurchaseTime = readTime(event, "end_purchase_time");
    isMailReward = json::flag(event, "is_mail_reward");
    deviceTypes = json::list(event, "device_type");
    // Without this, a second call would add its codes to those of the first.
    countryCodes.clear();
    for (const Json::Value& country : json::list(event, "country_code"))
        countryCodes.push_back(json::text(country));
    return true;
}

bool EventInfo::isEnable() const
{
    const std::int64_t now = EnvMgr::instance()->serverNow();
    // With start 100 and end 200 it runs at 100 and at 199, but no longer at 200.
    return deviceTypes.has(EnvMgr::getDeviceType()) && startTime <= now && now < endTime;
}

std::int64_t EventInfo::getRemainTime() const
{
    return endTime - EnvMgr::instance()->serverNow();
}

bool LevelledEvent::setInfo(const Json::Value& event)
{
    if (!EventInfo::setInfo(event))
        return false;
    conditionLevel = json::number(lastDetailOf(event).condition, "level");
    return true;
}

void EventTutorial::readTutorialStep(const Json::Value& state)
{
    // A text without leading digits gives step 0, as atoi does.
    updateTutorial(std::atoi(json::text(state, "tutorial").c_str()));
}
