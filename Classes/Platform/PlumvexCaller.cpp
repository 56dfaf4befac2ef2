#include "Platform/PlumvexCaller.h"

#include "engine/Log.h"

PlumvexCaller* PlumvexCaller::getInstance()
{
    static PlumvexCaller caller;
    return &caller;
}

void PlumvexCaller::updatePlumvexAfterLogin(const std::string&, const std::string&)
{
    PENDING("analytics: the player");
}

void PlumvexCaller::setPlayer(std::int64_t userId, const std::string& userKey)
{
    m_userId = userId;
    m_userKey = userKey;
}

void PlumvexCaller::INFLOW_TRACE(const std::string& tag)
{
    PENDING("analytics: " + tag);
}

void PlumvexCaller::trackPlumvexCustomEvent(const std::string& name, const Json::Value&)
{
    PENDING("analytics: " + name);
}

void PlumvexCaller::sendProfile(const Json::Value&, bool)
{
    PENDING("analytics: profile");
}

std::string PlumvexCaller::getDeviceTime()
{
    PENDING("analytics: time of the device");
    return {};
}

void PlumvexCaller::flushAllEvent()
{
    PENDING("analytics: sending");
}

void PlumvexCaller::flushCustomEvent()
{
    PENDING("analytics: sending");
}
