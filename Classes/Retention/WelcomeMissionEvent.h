// Missions for players who are new or have come back, each with a time limit of his own.
#pragma once

#include "Events/EventInfo.h"
#include "Events/EventMission.h"

#include <array>

struct WelcomeMission : EventMission
{
    enum WME_TARGETTYPE : int
    {
        NONE = 0,
        NEW = 1,
        COME_BACK = 2
    };

    WME_TARGETTYPE targetType = NONE;
};

class WelcomeMissionEvent : public EventInfo, public EventTutorial
{
public:
    bool setInfo(const Json::Value& event) override;
    void setData(const Json::Value& state);
    void userDataReset() override;
    /// Only for a player whom the server has named new or come back.
    bool isEnable() const override;
    /// Of the player's own days. Negative after them, while the event may still run.
    std::int64_t getRemainTime() const override;

    /// Those of this player, in the order in which they are shown.
    std::vector<WelcomeMission>& missions() { return m_missions[targetType]; }
    /// Null outside the list.
    WelcomeMission* getMission(WelcomeMission::WME_TARGETTYPE type, int index);

    int level = 0;
    int limit_day = 0;
    Reward allCompleteReward;
    std::int64_t target_start_time = 0; ///< of the player's days; 0 for none
    WelcomeMission::WME_TARGETTYPE targetType = WelcomeMission::NONE;

private:
    std::array<std::vector<WelcomeMission>, WelcomeMission::COME_BACK + 1> m_missions;
};
