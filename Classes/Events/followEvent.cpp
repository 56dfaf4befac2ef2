/*
 * Sets timers by the server's clock for events that are still to begin or end. One call of
 * followEvent looks ahead to one boundary only, the start or the end, so following an event
 * through both takes a second call once it runs. askWhenEventsBegin seeks the nearest start among
 * many events and sets itself anew after each request.
 */
#include "Events/followEvent.h"

#include "Base/EnvMgr.h"
#include "Comm/Comm.h"
#include "Events/EventMgr.h"
#include "Toolkit/SimpleTimer.h"

#include <algorithm>

namespace {

/// A timer's delay is a float, which counts single seconds up to here.
constexpr std::int64_t kLongestWait = 1 << 23;

} // namespace

void followEvent(Node* owner, const EventInfo* event, const char* timer, std::function<void()> refresh,
                 int secondsAfterStart)
{
    const std::int64_t now = EnvMgr::instance()->serverNow();
    if (!event || event->endTime <= now)
        return;
    // With a start at 100, an end at 200 and secondsAfterStart at 5, a call at 90 waits 15
    // seconds, and a call at 150 waits 51, until 201.
    const std::int64_t due =
        now < event->startTime ? event->startTime + secondsAfterStart : event->endTime + 1;
    SimpleTimer::instance()->addTimer(owner, static_cast<float>(due - now), std::move(refresh), timer);
}

void askWhenEventsBegin(Node* owner)
{
    const std::int64_t now = EnvMgr::instance()->serverNow();
    // With no start ahead, or only later ones, the timer still runs after this cap, about 97 days,
    // and looks again.
    std::int64_t wait = kLongestWait;
    constexpr int kWithState = static_cast<int>(EventList::SHOP_GEM_BONUS);
    for (int list = 0; list < kWithState; ++list)
        for (const EventInfo* event : EventMgr::instance()->records(static_cast<EventList>(list)))
            if (event->startTime > now)
                wait = std::min(wait, event->startTime - now);
    const auto ask = [owner] {
        Comm::instance()->userEventAllGet();
        askWhenEventsBegin(owner);
    };
    // The extra second lands behind the start, so the event has begun when the request goes out
    // and no longer counts as ahead.
    SimpleTimer::instance()->addTimer(owner, static_cast<float>(wait + 1), ask, "askWhenEventsBegin");
}
