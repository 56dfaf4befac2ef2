/*
 * Reads both login boards from JSON and keeps the player's place on them. setInfo() fills the map
 * of rewards through readDay(), while setData() unpacks the player's state and hands it to
 * setUserInfo(). Only the comeback board also reads a check day and whether the player is meant.
 */
#include "Retention/LoginEvent.h"

#include "Events/EventFields.h"

#include <utility>

const LoginReward* LoginDays::rewardOf(int ofDay) const
{
    const auto found = rewards.find(ofDay);
    // The pointer leads into the map itself. Adding further days does not move it, but erasing its
    // day would leave it dangling.
    return found == rewards.end() ? nullptr : &found->second;
}

LoginReward* LoginDays::rewardOf(int ofDay)
{
    // Casting const away is allowed here, as this overload runs on an object that is not const.
    return const_cast<LoginReward*>(std::as_const(*this).rewardOf(ofDay));
}

void LoginDays::readDay(const Json::Value& detail)
{
    const bool isRandom = json::flag(detail, "is_random_reward");
    const Reward reward = isRandom ? Reward{} : Reward::read(json::member(detail, "reward"));
    // If a day comes twice, try_emplace keeps the first entry and ignores the later one.
    rewards.try_emplace(json::number(json::member(detail, "condition"), "day"),
                        LoginReward{reward, isRandom});
}

bool LoginEvent::setInfo(const Json::Value& event)
{
    if (!EventInfo::setInfo(event))
        return false;
    for (const Json::Value& detail : json::list(event, "event_detail"))
        readDay(detail);
    return true;
}

void LoginEvent::setData(const Json::Value& state)
{
    setUserInfo(json::number(state, "day"), json::flag(state, "get_already_today"));
}

void LoginEvent::setUserInfo(int currentDay, bool takenToday)
{
    day = currentDay;
    getAlreadyToday = takenToday;
}

bool ComebackLoginEvent::setInfo(const Json::Value& event)
{
    if (!EventInfo::setInfo(event))
        return false;
    for (const Json::Value& detail : json::list(event, "event_detail")) {
        const Json::Value& check = json::member(detail, "condition_check_day");
        // An entry with a filled check carries the check day instead of a reward, so it must not
        // go into the map.
        if (check.empty())
            readDay(detail);
        else
            conditionCheckDay = json::number(check, "condition_check_day");
    }
    return true;
}

void ComebackLoginEvent::setData(const Json::Value& state)
{
    setUserInfo(json::number(state, "day"), json::flag(state, "get_already_today"),
                json::flag(state, "get_target_user"));
}

void ComebackLoginEvent::setUserInfo(int currentDay, bool takenToday, bool isTarget)
{
    day = currentDay;
    getAlreadyToday = takenToday;
    getTargetUser = isTarget;
}
