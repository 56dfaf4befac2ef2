// The event with a card that gets one stamp, and one reward, for each day on which the player comes.
#pragma once

#include "Events/EventInfo.h"
#include "engine/Log.h"

#include <algorithm>
#include <vector>

// PENDING login rewards: setInfo, and the reward of each stamp
struct LoginStamp
{
    bool isEarned = false;   ///< its login was counted
    bool isReceived = false; ///< it is on the card, and its reward was given
};

class LoginStampEvent : public LevelledEvent
{
public:
    /// From the player's state.
    void setClaimed(const Json::Value&) { PENDING("login rewards: LoginStampEvent::setClaimed"); }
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
};
