/*
 * Steps wait here under a user id until that user's farm is asked for; then all of them leave the
 * list and complete.
 */
#include "Tutorial/VisitEventMgr.h"

#include "Tutorial/TutSeqCondition.h"

#include <algorithm>

void VisitEventMgr::addEventTrigger(std::int64_t userId, TutSeqCondition* step)
{
    m_events.push_back({userId, step});
}

void VisitEventMgr::removeEventTrigger(const TutSeqCondition* step)
{
    std::erase_if(m_events, [step](const VisitEvent& event) { return event.step == step; });
}

void VisitEventMgr::checkEventTrigger(std::int64_t userId)
{
    // Matches leave before completing, so a step that registers again inside complete() stays
    // registered.
    const std::vector<VisitEvent> waiting = m_events;
    std::erase_if(m_events, [userId](const VisitEvent& event) { return event.userId == userId; });
    for (const VisitEvent& event : waiting)
        if (event.userId == userId && event.step)
            event.step->complete();
}
