/*
 * Turns logins, profiles and custom events into named calls on AppActivity, with structured data
 * passed as indented JSON text. USERINFO builds a profile and hands it to sendProfile, which, like
 * trackPlumvexCustomEvent, sends only while m_userKey is set.
 */
#include "Platform/PlumvexCaller.h"

#include "Data/DataMgr.h"
#include "Platform/AppActivity.h"
#include "Platform/PlumvexUserInfo.h"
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
    // The lookup is exact: "GOOGLE" gives 7, while "google" or an empty text gives kOtherProvider,
    // 2.
    const auto known = kProviders.find(provider);
    AppActivity::call("plumvexUpdateAfterKoravelLogin",
                      {userKey, known != kProviders.end() ? known->second : kOtherProvider});
}

void PlumvexCaller::CONNECT(int level, int fishingLevel, int paidGems, int freeGems, int coins,
                            int friendshipPoints, int fishCoins)
{
    // Filled by position, so the order must match the fields of Connection; two swapped ints would
    // still compile.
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

void PlumvexCaller::USERINFO(const PlumvexUserInfo& info, const Json::Value& masteries,
                             const Json::Value& residents, bool update)
{
    // An empty list goes out as the text "", not as [] or null.
    const auto listOrNothing = [](const Json::Value& list) { return list.empty() ? Json::Value("") : list; };
    const PlumvexUserInfo::Scalars& has = info.has;
    Json::Value profile;
    profile["L_MID"] = m_userKey;
    // The level is sent as text, unlike the amounts below, which stay numbers.
    profile["L_ULV"] = std::to_string(has.level);
    profile["L_PCASH"] = has.paidGems;
    profile["L_FCASH"] = has.freeGems;
    profile["L_FGOLD"] = has.coins;
    profile["L_FPNT"] = has.friendshipPoints;
    profile["L_NUM1"] = has.blueMarbles;
    // With the flag at 0 the key is left out altogether, not sent as 0.
    if (DataMgr::factors().tsuriOpenFlagKr != 0)
        profile["L_NUM3"] = has.fishCoins;
    if (DataMgr::factors().houseingOpenFlagKr != 0) {
        profile["L_NUM4"] = has.leaves;
        profile["L_NUM6"] = has.roomCoins;
    }
    profile["L_FRN"] = has.friendCount;
    // "null" is a four-letter text here, not a JSON null.
    profile["L_TUTORIAL"] = has.tutorialDone ? "Y" : "null";
    profile["L_CHAR"] = listOrNothing(masteries);
    profile["L_ITEM"] = listOrNothing(residents);
    profile["L_CDT"] = getDeviceTime();
    // The check for a player happens in there, so without one the profile is built and then
    // dropped.
    sendProfile(profile, update);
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
