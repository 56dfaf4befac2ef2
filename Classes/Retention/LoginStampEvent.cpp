/*
 * Builds the stamps of the card from the event's details and then sets their two flags from the
 * player's state. setInfo() has to come first, as setClaimed() only updates stamps that exist.
 */
#include "Retention/LoginStampEvent.h"

#include "Events/EventFields.h"

bool LoginStampEvent::setInfo(const Json::Value& event)
{
    if (!LevelledEvent::setInfo(event))
        return false;
    for (const auto& [condition, reward] : detailsOf(event)) {
        loginCount = json::number(condition, "login_cnt");
        for (const Json::Value& stamp : json::list(reward, "event_reward_list"))
            stamps.push_back(
                {json::number(stamp, "id"), readReward(stamp, "product"), json::number(stamp, "eventid")});
    }
    // updateStatus() earns the first stamp not earned yet, so the order by id decides which day
    // comes next.
    std::ranges::stable_sort(stamps, {}, &LoginStamp::id);
    return true;
}

void LoginStampEvent::setClaimed(const Json::Value& state)
{
    const Json::Value& days = json::member(state, "currency_login");
    // The state is keyed by the id as text, such as "3". A stamp without an entry keeps its flags.
    for (LoginStamp& stamp : stamps)
        if (const Json::Value& day = json::member(days, std::to_string(stamp.id)); !day.isNull()) {
            stamp.isEarned = json::flag(day, "is_reward");
            stamp.isReceived = json::flag(day, "is_get");
        }
}

void LoginStampEvent::userDataReset()
{
    for (LoginStamp& stamp : stamps)
        stamp.isEarned = stamp.isReceived = false;
}
