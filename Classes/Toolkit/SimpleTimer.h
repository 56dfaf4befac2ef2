// Calls functions once after a while, by the server's clock. A timer with a name can be brought forward or
// cancelled. Each stage takes it over with instance()->moveInto(this); without a stage nothing is called, and
// what fell due meanwhile follows on the next one.
#pragma once

#include "Base/Singleton.h"
#include "Engine.h"
#include "engine/Node.h"

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <vector>

class SimpleTimer : public Node, public Singleton<SimpleTimer>
{
public:
    SimpleTimer();

    /// The timer ends with its owner. Whole seconds count. A name that is pending for this owner keeps its
    /// callback, and only ever moves forward; to put it off, remove it first. Another owner takes the name
    /// over. Timers without a name stand for themselves.
    void addTimer(Node* owner, float delay, std::function<void()> callback, const std::string& name = {});
    void removeTimer(const std::string& name);
    /// Drops all timers; none is called.
    void cleanUp();
    /// Timers that wait and whose names begin so.
    int countPending(std::string_view prefix) const;

private:
    struct TimerData
    {
        Weak<Node> owner;
        std::int64_t target; ///< server seconds
        std::function<void()> callback;
        std::string name;
    };

    void updateFrame(float seconds);
    std::shared_ptr<TimerData> find(const std::string& name) const;

    std::vector<std::shared_ptr<TimerData>> m_timers; ///< in the order in which they were added
};
