// The event with a card that gets one stamp, and one reward, for each day on which the player comes.
#pragma once

#include "Data/Reward.h"
#include "Events/EventInfo.h"

#include <algorithm>
#include <vector>

struct LoginStamp
{
    int id = 0;
    Reward reward = {};
    int eventId = 0;
    bool isEarned = false;   ///< its login was counted
    bool isReceived = false; ///< it is on the card, and its reward was given
};

class LoginStampEvent : public LevelledEvent
{
public:
    bool setInfo(const Json::Value& event) override;
    /// From the player's state.
    void setClaimed(const Json::Value& state);
    void userDataReset() override;
    /// Counts today's login.
    void updateStatus()
    {
        if (const auto next = std::ranges::find(stamps, false, &LoginStamp::isEarned); next != stamps.end())
            next->isEarned = true;
    }
    bool hasPendingStamp() const
    {
        return std::ranges::any_of(
            stamps, [](const LoginStamp& stamp) { return stamp.isEarned && !stamp.isReceived; });
    }

    std::vector<LoginStamp> stamps; ///< by day
    int loginCount = 0;
};
