/*
 * Turns parts of the JSON of an event into details, rewards, numbered members, words and file
 * names. Lists of a wrong shape mostly come out empty, so callers can loop over them without a
 * test. The two trace functions at the end only write to the screen log.
 */
#include "Events/EventFields.h"

#include "Base/EnvMgr.h"
#include "Base/ScreenLog.h"
#include "Base/plainNames.h"
#include "Events/EventInfo.h"
#include "Toolkit/TimeUtil.h"

#include <cstdlib>

namespace {

EventDetail split(const Json::Value& detail)
{
    return {json::member(detail, "condition"), json::member(detail, "reward")};
}

} // namespace

std::vector<EventDetail> detailsOf(const Json::Value& event)
{
    std::vector<EventDetail> details;
    for (const Json::Value& detail : json::member(event, "event_detail")) // a list, or an object of them
        details.push_back(split(detail));
    return details;
}

EventDetail lastDetailOf(const Json::Value& event)
{
    const std::vector<EventDetail> details = detailsOf(event);
    // Without details the caller still gets one, split from a null value. Calling back on an empty
    // vector would be undefined.
    return details.empty() ? split(Json::Value::nullSingleton()) : details.back();
}

std::vector<NumberedMember> numberedMembers(const Json::Value& object, std::string_view key)
{
    std::vector<NumberedMember> members;
    // The name becomes the number: "12" gives 12, and a name without leading digits gives 0.
    // JsonCpp walks the members by their names as text, so "10" comes before "2", and whoever
    // needs the order of the numbers has to sort.
    if (const Json::Value& all = json::member(object, key); all.isObject())
        for (auto member = all.begin(); member != all.end(); ++member)
            members.push_back({std::atoi(member.name().c_str()), *member});
    return members;
}

std::vector<Reward> readRewards(const Json::Value& list)
{
    std::vector<Reward> rewards;
    // Anything but a list gives no rewards.
    if (list.isArray())
        for (const Json::Value& reward : list)
            rewards.push_back(Reward::read(reward));
    return rewards;
}

Reward readReward(const Json::Value& entry, const std::string& prefix)
{
    Reward reward;
    // The prefix is joined to fixed endings: "price" reads "price_type", "price_id" and
    // "price_value".
    reward.type = json::text(entry, prefix + "_type");
    reward.id = json::integer(entry, prefix + "_id");
    reward.value = json::number(entry, prefix + "_value");
    return reward;
}

std::string readWord(const Json::Value& value)
{
    // A whole number is written out, so 42 and "42" give the same word. JsonCpp also counts 3.0 as
    // whole, which gives "3".
    return value.isInt64() ? std::to_string(value.asInt64()) : json::text(value);
}

std::string readFileName(const Json::Value& object, std::string_view key)
{
    std::string name = json::text(object, key);
    // A name that is refused becomes empty, so callers have that one case to handle.
    return isPlainFileName(name) ? name : std::string();
}

void traceJson(const char* head, const Json::Value& value, char sign)
{
    // The indented text is built only while the log is shown, as it can be long.
    if (ScreenLog::instance()->isShown())
        ScreenLog::instance()->log(kLogTrace, "%s %c %s", head, sign, json::indented(value).c_str());
}

void traceNotEnabled(const char* kind, const EventInfo& event)
{
    if (!ScreenLog::instance()->isShown())
        return;
    ScreenLog::instance()->trace("%s EVENT NOT ENABLE\ncur %s\nstart %s\nend %s\n**********", kind,
                                 TimeUtil::toTimeString(EnvMgr::instance()->serverNow()).c_str(),
                                 TimeUtil::toTimeString(event.startTime).c_str(),
                                 TimeUtil::toTimeString(event.endTime).c_str());
}
