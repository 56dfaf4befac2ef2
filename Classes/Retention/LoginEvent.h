// The boards of seven days on which each day's first login earns a reward: one for everybody, one for those
// who come back after a long time. The server counts the days.
#pragma once

#include "Data/Reward.h"
#include "Events/EventInfo.h"

#include <map>

struct LoginReward : Reward
{
    /// The server draws it when it is claimed; until then the reward is empty.
    bool isRandomReward = false;
};
using ComebackLoginReward = LoginReward;

/// What both boards have.
class LoginDays : public EventInfo
{
public:
    /// Null for a day that the board does not have.
    LoginReward* rewardOf(int ofDay);
    const LoginReward* rewardOf(int ofDay) const;

    std::map<int, LoginReward> rewards; ///< by day, from 1
    int day = 0;
    bool getAlreadyToday = true; ///< so no board opens before the player's state is known

protected:
    void readDay(const Json::Value& detail);
};

class LoginEvent : public LoginDays
{
public:
    bool setInfo(const Json::Value& event) override;
    void setData(const Json::Value& state);
    void setUserInfo(int currentDay, bool takenToday);
};

class ComebackLoginEvent : public LoginDays
{
public:
    bool setInfo(const Json::Value& event) override;
    void setData(const Json::Value& state);
    void setUserInfo(int currentDay, bool takenToday, bool isTarget);

    bool getTargetUser = false; ///< the board is for this player
    int conditionCheckDay = 0;
};
