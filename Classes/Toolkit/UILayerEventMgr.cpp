/*
 * Completes waiting conditions when a screen with their name opens or closes. Each entry serves
 * once: checkEventTrigger() takes it out of the list and then completes it.
 */
#include "Toolkit/UILayerEventMgr.h"

#include <algorithm>

void NamedTriggers::addEventTrigger(const std::string& screenName, bool onOpen, ScreenCondition* condition)
{
    m_events.push_back(make<UILayerEvent>(screenName, onOpen, condition));
}

void NamedTriggers::removeEventTrigger(ScreenCondition* condition)
{
    const auto found = std::find_if(m_events.begin(), m_events.end(),
                                    [=](const auto& event) { return event->condition == condition; });
    if (found != m_events.end())
        m_events.erase(found);
}

void NamedTriggers::checkEventTrigger(const std::string& screenName, bool opened)
{
    for (std::size_t i = 0; i < m_events.size();) {
        // Holds the event, which is still needed after it has been erased from the list.
        const Ref<UILayerEvent> event = m_events[i];
        if (event->screenName != screenName) {
            ++i;
            continue;
        }
        // A condition that waits for the closing loses only its time limit here and stays in the
        // list. As the scan starts again after each completion, one check may tell it more than
        // once.
        if (opened && !event->onOpen)
            event->condition->cancelTimeToEnd();
        if (event->onOpen != opened) {
            ++i;
            continue;
        }
        std::erase(m_events, event); // first: completing may open or close the same screen
        event->condition->complete();
        i = 0; // it may have removed others, or added new ones
    }
}

void NamedTriggers::clear()
{
    m_events.clear();
}
