// Lets the conditions of tutorials wait until the player sets out for somebody's farm.
#pragma once

#include "Base/Singleton.h"

#include <cstdint>
#include <vector>

class TutSeqCondition;

struct VisitEvent
{
    std::int64_t userId = 0;
    engine::Weak<TutSeqCondition> step;
};

class VisitEventMgr : public Singleton<VisitEventMgr>
{
public:
    void addEventTrigger(std::int64_t userId, TutSeqCondition* step);
    void removeEventTrigger(const TutSeqCondition* step);
    /// Just before the farm is asked for. Completes all that wait for it.
    void checkEventTrigger(std::int64_t userId);
    void clear() { m_events.clear(); }

private:
    std::vector<VisitEvent> m_events;
};
