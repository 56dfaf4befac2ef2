/*
 * Turns the server's JSON into the shared delivery goal and the ranking period after it. setInfo
 * reads what is fixed, such as item, goal and rewards, while setData reads the player's own count
 * and how much of it he has claimed. The result event keeps only its rewards and finds its goal
 * through latest() each time it is asked.
 */
#include "Ranking/ContributionEvent.h"

#include "Base/EnvMgr.h"
#include "Base/ScreenLog.h"
#include "Data/DataMgr.h"
#include "Data/Item.h"
#include "Events/EventFields.h"
#include "Events/EventMgr.h"

#include <limits>

namespace {

constexpr int kLargestGoal = std::numeric_limits<int>::max();

} // namespace

// Among the events that have begun, the one with the latest start wins: with starts at 100, 200
// and 300 and the time at 250, that is the one of 200.
ContributionEvent* ContributionEvent::latest()
{
    const std::int64_t now = EnvMgr::instance()->serverNow();
    ContributionEvent* latest = nullptr;
    for (auto* event : EventMgr::instance()->records<ContributionEvent>(EventList::ORDER_EVERY_COUNT))
        if (event->startTime <= now && (!latest || latest->startTime < event->startTime))
            latest = event;
    return latest;
}

bool ContributionEvent::setInfo(const Json::Value& event)
{
    if (!EventInfo::setInfo(event))
        return false;
    for (const Json::Value& detail : json::member(event, "event_detail")) {
        const Json::Value& condition = json::member(detail, "condition");
        itemId = json::number(condition, "item_id");
        const Item* item = DataMgr::instance()->getItem(itemId);
        if (!item) {
            logAssert("non-existing item in ContributionEvent.");
            break;
        }
        itemCode = item->code;
        totalGoal = json::integer(condition, "total_count");
        // A reward's goal is an int, so a total beyond 2,147,483,647 is capped here; totalGoal
        // keeps the full number.
        clearReward.goal = static_cast<int>(std::min<std::int64_t>(totalGoal, kLargestGoal));
        for (const Json::Value& reward : json::list(json::member(detail, "reward"), "clear_reward"))
            clearReward.rewards.push_back(Reward::read(reward));
        readDetail(detail, "count_reward");
    }
    return true;
}

void ContributionEvent::setData(const Json::Value& state)
{
    score = json::number(state, "count");
    setClaimed(json::number(state, "reward_count"));
}

bool ContributionViewEvent::setInfo(const Json::Value& event)
{
    traceJson("ContributionViewEvent", event);
    if (!EventInfo::setInfo(event))
        return false;
    for (const Json::Value& detail : json::member(event, "event_detail"))
        readDetail(detail, "count_reward");
    setClaimed(kLargestGoal); // nothing can be earned any more
    return true;
}

ContributionEvent* ContributionViewEvent::setEventData() const
{
    return ContributionEvent::latest();
}
