// Tells the publisher's analytics what players do. The events travel through the activity, which collects and
// sends them.
#pragma once

#include "Engine.h"

#include <json/value.h>

#include <string>

class PlumvexCaller
{
public:
    static PlumvexCaller* getInstance();

    /// After signing in at the platform.
    void updatePlumvexAfterLogin(const std::string& userKey, const std::string& provider);
    /// After signing in at the game server. Events without a player are dropped.
    void setPlayer(const std::string& userKey) { m_userKey = userKey; }
    void forgetPlayer() { m_userKey.clear(); }

    /// A step on the way from the start into the game. It needs no player.
    void INFLOW_TRACE(const std::string& tag);
    void trackPlumvexCustomEvent(const std::string& name, const Json::Value& event);
    /// What is known about the player.
    void sendProfile(const Json::Value& profile, bool update);

    /// The time as events note it; empty when the activity does not tell.
    std::string getDeviceTime();

    void flushAllEvent();
    void flushCustomEvent();

private:
    std::string m_userKey;
};
