/*
 * Holds the welcome missions in one list per target type, together with the player's own type and
 * start time. setInfo() builds the lists from the event, and setData() then adds the player's
 * progress. Until a type is known the event counts as not enabled, even while its general period
 * runs.
 */
#include "Retention/WelcomeMissionEvent.h"

#include "Base/EnvMgr.h"
#include "Events/EventFields.h"
#include "engine/Durations.h"

namespace {

WelcomeMission::WME_TARGETTYPE toTargetType(const std::string& text)
{
    if (text == "NEW")
        return WelcomeMission::NEW;
    // An unknown text becomes NONE, which for the player means that the event stays off.
    return text == "COME_BACK" ? WelcomeMission::COME_BACK : WelcomeMission::NONE;
}

} // namespace

bool WelcomeMissionEvent::setInfo(const Json::Value& event)
{
    if (!EventInfo::setInfo(event))
        return false;
    // Cleared first, so that reading the event again does not add each mission twice.
    m_missions = {};
    const std::vector<EventDetail> details = detailsOf(event);
    if (details.empty())
        return true;

    // Only the first detail is used; further ones are ignored.
    const EventDetail& detail = details.front();
    level = json::number(detail.condition, "level");
    limit_day = json::number(detail.condition, "limit_day");
    allCompleteReward = Reward::read(json::element(json::list(detail.reward, "all_complete_reward"), 0));
    for (const Json::Value& entry : json::list(detail.condition, "mission_list")) {
        const auto type = toTargetType(json::text(entry, "mission_target_type"));
        WelcomeMission& mission = m_missions[type].emplace_back();
        mission.setInfo(entry);
        mission.targetType = type;
    }
    for (auto& list : m_missions)
        sortByOrder(list);
    return true;
}

void WelcomeMissionEvent::setData(const Json::Value& state)
{
    traceJson("setData WelcomeMissionEvent", state);
    // An empty state changes nothing, so type, start time and progress stay as they were.
    if (state.empty())
        return;
    readTutorialStep(state);
    target_start_time = readTime(state, "target_start_time");
    targetType = toTargetType(json::text(state, "target_type"));
    for (WelcomeMission& mission : missions())
        mission.setData(state);
}

void WelcomeMissionEvent::userDataReset()
{
    target_start_time = 0;
    targetType = WelcomeMission::NONE;
    for (auto& list : m_missions)
        for (WelcomeMission& mission : list)
            mission.userDataReset();
}

bool WelcomeMissionEvent::isEnable() const
{
    if (EventInfo::isEnable())
        return targetType != WelcomeMission::NONE;
    traceNotEnabled("WELCOME MISSION", *this);
    return false;
}

std::int64_t WelcomeMissionEvent::getRemainTime() const
{
    // The player's own period counts from his start time but never goes beyond the event's end.
    // With 7 days allowed, a start 2 days ago and an event that ends in 10 days, 5 days remain; if
    // it ends in 3, 3 remain. A start time of 0 means no own period, so the event's end counts
    // alone.
    const std::int64_t end =
        target_start_time ? std::min(target_start_time + limit_day * kDay, endTime) : endTime;
    // Turns negative once the end has passed, so callers must not expect it to stop at 0.
    return end - EnvMgr::instance()->serverNow();
}

WelcomeMission* WelcomeMissionEvent::getMission(WelcomeMission::WME_TARGETTYPE type, int index)
{
    return entryAt(m_missions[type], index);
}
