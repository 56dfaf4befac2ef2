// Tells the publisher's analytics what players do. The events travel through the activity, which collects and
// sends them.
#pragma once

#include "Base/Singleton.h"
#include "Engine.h"

#include <json/value.h>

#include <string>

class PlumvexCaller : public Singleton<PlumvexCaller>
{
public:
    static PlumvexCaller* getInstance() { return instance(); }

    /// After signing in at the platform.
    void updatePlumvexAfterLogin(const std::string& userKey, const std::string& provider);
    /// After signing in at the game server. Events without a player are dropped.
    void setPlayer(const std::string& userKey) { m_userKey = userKey; }
    void forgetPlayer() { m_userKey.clear(); }

    /// What the player has as he comes to his farm. It is only noted, and sent nowhere.
    void CONNECT(int level, int fishingLevel, int paidGems, int freeGems, int coins, int friendshipPoints,
                 int fishCoins);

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
    struct Connection
    {
        int level, fishingLevel, paidGems, freeGems, coins, friendshipPoints, fishCoins;
        std::int64_t time;
    };

    Connection m_connection{};
    std::string m_userKey;
};
