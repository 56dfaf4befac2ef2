// Functions that are called again and again, or once after a while. Each belongs to an object and has a name:
// scheduling what is already scheduled never doubles it, it only changes the timing.
//
//     schedule("pump", every(0.1f), [this](float) { pump(); });
//
// Those of a node tick only while the node runs. See Node::schedule().
#pragma once

#include "engine/Ref.h"

#include <functional>
#include <string>

namespace engine {

struct Timing
{
    float interval = 0; ///< 0: every frame
    float first = -1;   ///< the first wait, if it differs
    bool once = false;
    int priority = 0; ///< lower ones are called earlier in the frame

    Timing startingAfter(float seconds) const
    {
        Timing t = *this;
        t.first = seconds;
        return t;
    }
    Timing withPriority(int value) const
    {
        Timing t = *this;
        t.priority = value;
        return t;
    }
};

inline Timing everyFrame()
{
    return {};
}
inline Timing every(float seconds)
{
    return {.interval = seconds};
}
inline Timing after(float seconds)
{
    return {.interval = seconds, .once = true};
}

/// Gets the seconds since its last call.
using TickFunction = std::function<void(float seconds)>;

class Scheduler
{
public:
    /// For an object outside the scene; it always ticks, until the object is gone.
    static void schedule(RefCounted* owner, const std::string& name, Timing timing, TickFunction function);
    static bool isScheduled(const RefCounted* owner, const std::string& name);
    static void unschedule(const RefCounted* owner, const std::string& name);
    static void unscheduleAll(const RefCounted* owner);

    /// One frame. The frame loop does this.
    static void step(double seconds);
    static void clear();
};

} // namespace engine
