#include "Platform/PlumvexCaller.h"

#include "Platform/AppActivity.h"
#include "engine/Clock.h"
#include "engine/Json.h"

#include <map>

namespace {

constexpr int kOtherProvider = 2;
const std::map<std::string, int> kProviders = {
    {"GUEST", 1}, {"FACEBOOK", 4}, {"PELZO", 5}, {"APPLE", 6}, {"GOOGLE", 7}};

} // namespace

void PlumvexCaller::updatePlumvexAfterLogin(const std::string& userKey, const std::string& provider)
{
    const auto known = kProviders.find(provider);
    AppActivity::call("plumvexUpdateAfterKoravelLogin",
                      {userKey, known != kProviders.end() ? known->second : kOtherProvider});
}

void PlumvexCaller::CONNECT(int level, int fishingLevel, int paidGems, int freeGems, int coins,
                            int friendshipPoints, int fishCoins)
{
    m_connection = {level, fishingLevel,     paidGems,  freeGems,
                    coins, friendshipPoints, fishCoins, Clock::seconds()};
}

void PlumvexCaller::INFLOW_TRACE(const std::string& tag)
{
    AppActivity::call("trackPlumvexInflowTrace", {tag});
}

void PlumvexCaller::trackPlumvexCustomEvent(const std::string& name, const Json::Value& event)
{
    if (!m_userKey.empty())
        AppActivity::call("trackPlumvexCustomEvent", {name, json::indented(event)});
}

void PlumvexCaller::sendProfile(const Json::Value& profile, bool update)
{
    if (!m_userKey.empty())
        AppActivity::call("sendProfile", {json::indented(profile), update});
}

std::string PlumvexCaller::getDeviceTime()
{
    return AppActivity::text("getDeviceTime");
}

void PlumvexCaller::flushAllEvent()
{
    AppActivity::call("flushAllEvents");
}

void PlumvexCaller::flushCustomEvent()
{
    AppActivity::call("flushCustomEvents");
}
