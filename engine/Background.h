// Work that takes too long for a frame, such as decoding a picture.
#pragma once

#include <functional>

namespace engine {

class Background
{
public:
    /// Runs the work on a thread of its own, one after the other, then the completion on the main thread. The
    /// work gets copies, never nodes or other shared objects; the completion may hold whatever it likes.
    static void run(std::function<void()> work, std::function<void()> done);
    /// Ends the thread. No work and no completion that still waits will run.
    static void forgetAll();
};

} // namespace engine
