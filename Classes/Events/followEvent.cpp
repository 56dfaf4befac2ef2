#include "Events/followEvent.h"

#include "Base/EnvMgr.h"
#include "Events/EventInfo.h"
#include "Toolkit/SimpleTimer.h"

void followEvent(Node* owner, const EventInfo* event, const char* timer, std::function<void()> refresh,
                 int secondsAfterStart)
{
    const std::int64_t now = EnvMgr::instance()->serverNow();
    if (!event || event->endTime <= now)
        return;
    const std::int64_t due =
        now < event->startTime ? event->startTime + secondsAfterStart : event->endTime + 1;
    SimpleTimer::instance()->addTimer(owner, static_cast<float>(due - now), std::move(refresh), timer);
}
