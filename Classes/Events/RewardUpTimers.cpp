/*
 * Sets one timer for each coming start or end of a matching event, and removes them all by name in
 * stop().
 */
#include "Events/RewardUpTimers.h"

#include "Base/EnvMgr.h"
#include "Events/EventMgr.h"
#include "Toolkit/SimpleTimer.h"
#include "Toolkit/UILayer.h"

#include <utility>

void RewardUpTimers::start(UILayer& screen, RewardUpKind kind, const std::string& name)
{
    const std::int64_t now = EnvMgr::instance()->serverNow();
    for (const auto* event : EventMgr::instance()->records<RewardUpEvent>(EventList::EVENT_REWARD_UP))
        for (const std::int64_t change : {event->startTime, event->endTime})
            if (event->kind == kind && now < change) {
                // The running number keeps the names apart: "shop" gives "shop0", then "shop1".
                // Moments that have passed get no timer.
                m_names.push_back(name + std::to_string(m_names.size()));
                SimpleTimer::instance()->addTimer(
                    &screen, static_cast<float>(change - now), [&screen] { screen.refresh(); },
                    m_names.back());
            }
}

void RewardUpTimers::stop()
{
    // The exchange empties the list, so a second stop() has nothing to remove and the numbers
    // begin at 0 again.
    for (const std::string& name : std::exchange(m_names, {}))
        SimpleTimer::instance()->removeTimer(name);
}
