// Hands work from any thread to the main one. Calls run at the start of a frame, in the order of posting.
#pragma once

#include <functional>

namespace engine {

class MainThread
{
public:
    /// Whatever the call captures crosses threads: give it copies, never nodes or other shared objects.
    static void post(std::function<void()> call);

    /// Runs what has been posted. The frame loop does this.
    static void runPosted();
    static void dropPosted();
};

} // namespace engine
