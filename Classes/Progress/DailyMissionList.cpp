/*
 * Keeps one day's missions, each linked by a pointer to its kind in the master data, and moves
 * their values as deeds come in. Setting the kinds rebuilds those links, so missions that arrive
 * first go without info until then. Deeds pass through count() or reach() to setValue(), and
 * showNewsIf() passes a change on to the derived class. When the timer of watchEndOfDay() fires
 * after the reset, onTimeEnd() empties the list and has requestDay() fetch the next one, without
 * asking twice running for the same reset time.
 */
#include "Progress/DailyMissionList.h"

#include "Base/EnvMgr.h"
#include "Base/ScreenLog.h"
#include "Base/readTime.h"
#include "Hud/IconUtil.h"
#include "Modes/StageInterface.h"
#include "Progress/DailyMissionScreens.h"
#include "Toolkit/SimpleTimer.h"
#include "engine/Json.h"

#include <cstdlib>
#include <limits>
#include <utility>

namespace {

constexpr std::int64_t kMost = std::numeric_limits<int>::max();

} // namespace

int DailyMission::conditionId() const
{
    // strtoll stops at the first character that does not belong to a number: "120,5" gives 120,
    // and an empty text gives 0. Negative numbers are raised to 0, and those too large for an int
    // are lowered to its maximum.
    return static_cast<int>(std::clamp<std::int64_t>(std::strtoll(condition.c_str(), nullptr, 10), 0, kMost));
}

std::string DailyMission::rewardIcon() const
{
    return info ? IconUtil::getFromType(info->reward.type, info->reward.id, nullptr, false) : "";
}

// --- Reading -----------------------------------------------------------------------------------------------

void DailyMissionList::setMissionInfo(const Json::Value& list)
{
    m_kinds.clear();
    for (const Json::Value& row : list)
        m_kinds.push_back({.mission_id = json::number(row, "mission_id"),
                           .mission_type = json::text(row, "mission_type"),
                           .reward = Reward::read(json::member(row, "reward"))});
    // Clearing and filling m_kinds leaves the old info pointers dangling, so each mission is
    // linked anew, and not before the last push_back, which may still move the kinds.
    for (DailyMission& mission : m_missions)
        mission.info = getMissionInfo(mission.mission_id);
}

void DailyMissionList::setDay(const Json::Value& result)
{
    server_action_id = json::integer(result, "server_action_id");
    next_reset_time = readTime(result, "next_reset_time");
    setMissionList(json::list(result, "mission_list"));
}

void DailyMissionList::setMissionList(const Json::Value& list)
{
    m_missions.clear();
    for (const Json::Value& row : list) {
        const int missionId = json::number(row, "mission_id");
        m_missions.push_back({.slot = json::number(row, "slot"),
                              .condition = json::text(row, "condition"),
                              .goal = json::number(row, "goal"),
                              .value = json::number(row, "value"),
                              .mission_id = missionId,
                              .is_reward = json::flag(row, "is_reward"),
                              .info = getMissionInfo(missionId)});
        // The mission stays in the list without a kind; is() is false for it, so no deed counts
        // towards it.
        if (!m_missions.back().info)
            logAssert("Invalid DailyMissionInfo");
    }
    std::ranges::sort(m_missions, {}, &DailyMission::slot);
}

// --- The end of the day ------------------------------------------------------------------------------------

void DailyMissionList::watchEndOfDay(const std::string& timerName)
{
    SimpleTimer* timers = SimpleTimer::instance();
    timers->removeTimer(timerName); // or it would keep an earlier end
    // One second more than is left, because onTimeEnd() does nothing while time remains: with 30
    // seconds to go the timer is set to 31.
    timers->addTimer(
        timers, static_cast<float>(secondsLeft() + 1), [this] { onTimeEnd(); }, timerName);
}

void DailyMissionList::onTimeEnd()
{
    if (secondsLeft() > 0)
        return;
    m_missions.clear();
    showNews();
    const StageInterface* stage = StageInterface::m_instance;
    const bool isShown = stage && stage->shown<DailyMissionScreen>(); // it asks by itself
    // exchange() notes this reset time and gives back the one before. With 5000 as the end, the
    // first call compares 0 with 5000 and asks; a second finds 5000 and does not. The note is made
    // even while the screen is shown.
    if (std::exchange(m_endAskedAfter, next_reset_time) != next_reset_time && !isShown)
        requestDay();
}

// --- Questions ---------------------------------------------------------------------------------------------

const DailyMissionInfo* DailyMissionList::getMissionInfo(int missionId) const
{
    const auto found = std::ranges::find(m_kinds, missionId, &DailyMissionInfo::mission_id);
    return found == m_kinds.end() ? nullptr : &*found;
}

DailyMission* DailyMissionList::getMissionByIndex(int index)
{
    return index >= 0 && index < std::ssize(m_missions) ? &m_missions[index] : nullptr;
}

DailyMission* DailyMissionList::getMissionBySlot(int slot)
{
    const auto found = std::ranges::find(m_missions, slot, &DailyMission::slot);
    return found == m_missions.end() ? nullptr : &*found;
}

const DailyMission* DailyMissionList::getMissionByType(std::string_view type) const
{
    const auto found =
        std::ranges::find_if(m_missions, [type](const DailyMission& mission) { return mission.is(type); });
    return found == m_missions.end() ? nullptr : &*found;
}

int DailyMissionList::secondsLeft() const
{
    const std::int64_t now = EnvMgr::instance()->serverNow();
    return next_reset_time <= now ? 0 : static_cast<int>(std::min(next_reset_time - now, kMost));
}

// --- Counting ----------------------------------------------------------------------------------------------

bool DailyMissionList::reach(std::string_view type, int value, const char* deed)
{
    for (DailyMission& mission : m_missions)
        if (mission.is(type))
            setValue(mission, value, deed);
    // True when a mission of this type exists, even if its value was already the same.
    return getMissionByType(type);
}

void DailyMissionList::showNewsIf(bool hasChanged)
{
    if (hasChanged)
        showNews();
}

void DailyMissionList::setValue(DailyMission& mission, std::int64_t value, const char* deed)
{
    // count() passes a 64-bit sum, so a value at the top of int's range stays there instead of
    // overflowing.
    mission.value = static_cast<int>(std::min(value, kMost));
    ScreenLog::instance()->trace("DailyMissionMgr::%s id:%d, accrue:%d", deed, mission.mission_id,
                                 mission.value);
}
