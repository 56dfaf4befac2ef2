/*
 * Supplies the activity's analytics methods, each of which writes one line to the journal under
 * "analytics". Payloads of custom events and profiles pass through anonymous() first, which takes
 * the player's key out. Since nothing is queued, the two flush methods have nothing to do.
 */
#include "host/Analytics.h"

#include "Journal.h"
#include "engine/Clock.h"
#include "engine/Json.h"

#include <ctime>
#include <string>

namespace host {

using namespace engine;

namespace {

constexpr const char* kUserKey = "L_MID";

// Gives a line such as {"event": "profile", "details": {...}}. Null details are left out
// altogether.
void note(const std::string& event, const std::string& kind, Json::Value details)
{
    Json::Value line;
    line[event] = kind;
    if (!details.isNull())
        line["details"] = std::move(details);
    noteEvent("analytics", std::move(line));
}

/// Without what says who the player is.
Json::Value anonymous(const std::string& payload)
{
    Json::Value details;
    json::parse(payload, details);
    // Members can be removed from an object only, so a payload of another kind skips this step.
    if (details.isObject())
        details.removeMember(kUserKey);
    return details;
}

std::string deviceTime()
{
    const std::time_t now = Clock::seconds();
    std::tm local{};
    localtime_r(&now, &local);
    // The sample's size counts 19 characters and the closing zero, just what "%F %T" needs for a
    // year of four digits.
    char text[sizeof "2000-01-01 00:00:00"];
    std::strftime(text, sizeof text, "%F %T", &local);
    return text;
}

} // namespace

std::vector<JavaMachine::Method> analytics()
{
    const auto nothing = [] {}; // no event waits
    return {{"getDeviceTime", deviceTime},
            {"plumvexUpdateAfterKoravelLogin",
             [](const std::string&, int provider) { note("login", std::to_string(provider), {}); }},
            {"trackPlumvexInflowTrace", [](const std::string& tag) { note("step", tag, {}); }},
            {"trackPlumvexCustomEvent",
             [](const std::string& name, const std::string& payload) {
                 note("event", name, anonymous(payload));
             }},
            {"sendProfile",
             [](const std::string& payload, bool) { note("event", "profile", anonymous(payload)); }},
            {"flushAllEvents", nothing},
            {"flushCustomEvents", nothing}};
}

} // namespace host
