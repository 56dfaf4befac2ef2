// What the daily missions of farm, fishing and house have in common: the kinds of the master data, the set
// that the server has dealt for today, and the counting. Each mode's manager adds the deeds that it knows.
#pragma once

#include "Data/Reward.h"

#include <algorithm>
#include <string_view>
#include <vector>

struct DailyMissionInfo
{
    int mission_id = 0;
    std::string mission_type; ///< what is counted, such as "ORDER_DELIVER_COUNT"
    Reward reward;
};

struct DailyMission
{
    bool isOpen() const { return !is_reward && value < goal; }
    bool isClaimable() const { return !is_reward && value >= goal; }
    bool is(std::string_view type) const { return info && info->mission_type == type; }
    /// The number with which the condition begins; 0 without one.
    int conditionId() const;
    /// Empty for a kind that the master data lacks.
    std::string rewardIcon() const;

    int slot = 0;
    std::string condition; ///< an id or an object type, for the types that need one
    int goal = 0;
    int value = 0; ///< goes on beyond the goal
    int mission_id = 0;
    bool is_reward = false;                 ///< claimed
    const DailyMissionInfo* info = nullptr; ///< null for a kind that the master data lacks
};

/// Missions end with their day: whoever may outlive it keeps a slot, not a pointer.
class DailyMissionList
{
public:
    virtual ~DailyMissionList() = default;

    void setMissionInfo(const Json::Value& list);
    const DailyMissionInfo* getMissionInfo(int missionId) const;
    void setMissionList(const Json::Value& list);
    /// Sets the timer of that name to call onTimeEnd() when the day is over.
    void watchEndOfDay(const std::string& timerName);
    /// Drops the missions, if their day is over, and asks for those of the next: deeds count from then on.
    void onTimeEnd();

    /// In the order of their slots.
    const std::vector<DailyMission>& missions() const { return m_missions; }
    /// These give null when there is none.
    DailyMission* getMissionByIndex(int index);
    DailyMission* getMissionBySlot(int slot);
    const DailyMission* getMissionByType(std::string_view type) const;

    bool isRewardExist() const { return std::ranges::any_of(m_missions, &DailyMission::isClaimable); }
    bool isMissionExist() const { return std::ranges::any_of(m_missions, &DailyMission::isOpen); }
    /// Never below 0.
    int secondsLeft() const;

    std::int64_t server_action_id = 0;
    std::int64_t next_reset_time = 0;

protected:
    /// Takes id, end and missions from a result of the server.
    void setDay(const Json::Value& result);
    /// Brings the mark or balloon that tells of the missions up to date.
    virtual void showNews() = 0;
    /// Asks the server for the missions of the day, where their mode is played.
    virtual void requestDay() = 0;
    void showNewsIf(bool hasChanged);

    /// Adds to each mission of the type that fits, and tells whether there was one. The deed names it in the
    /// log.
    template <class Fits>
    bool count(std::string_view type, int amount, const char* deed, Fits fits)
    {
        bool hasCounted = false;
        for (DailyMission& mission : m_missions)
            if (mission.is(type) && fits(mission)) {
                setValue(mission, std::int64_t{mission.value} + amount, deed);
                hasCounted = true;
            }
        return hasCounted;
    }
    bool count(std::string_view type, int amount, const char* deed)
    {
        return count(type, amount, deed, [](const DailyMission&) { return true; });
    }
    /// For what is reached rather than added up, such as a level.
    bool reach(std::string_view type, int value, const char* deed);

private:
    static void setValue(DailyMission& mission, std::int64_t value, const char* deed);

    std::vector<DailyMissionInfo> m_kinds;
    std::vector<DailyMission> m_missions;
    std::int64_t m_endAskedAfter = 0; ///< once only, lest a server with a slow clock be asked without end
};
