/*
 * Counts the work under way on other threads and marks when a frame is being stepped, all under
 * one mutex and one condition. An Errand counts as long as it lives, and waitForAll() sleeps until
 * few enough are left. step() marks both ends of a frame for awaitEndOfStep().
 */
#include "engine/Errand.h"

#include <chrono>
#include <condition_variable>
#include <mutex>

namespace engine {
namespace {

struct Errands
{
    std::mutex mutex;
    std::condition_variable_any changed;
    int count = 0;
    bool isInStep = false;
    unsigned steps = 0;
};

Errands& errands()
{
    static auto* errands = new Errands; // their owners may be statics
    return *errands;
}

} // namespace

Errand::Errand()
{
    std::lock_guard lock(errands().mutex);
    ++errands().count;
}

Errand::~Errand()
{
    std::lock_guard lock(errands().mutex);
    --errands().count;
    errands().changed.notify_all();
}

bool Errand::waitForAll(double seconds, int but)
{
    std::unique_lock lock(errands().mutex);
    return errands().changed.wait_for(lock, std::chrono::duration<double>(seconds),
                                      [but] { return errands().count <= but; });
}

void Errand::step(void (*frame)())
{
    // The destructor marks the end even when the frame throws. The mutex is free while the frame
    // runs, so errands can begin and end in it.
    struct Step
    {
        Step() { mark(true); }
        ~Step() { mark(false); }
        static void mark(bool isInStep)
        {
            std::lock_guard lock(errands().mutex);
            errands().isInStep = isInStep;
            ++errands().steps;
            errands().changed.notify_all();
        }
    } const step;
    frame();
}

void Errand::awaitEndOfStep(const std::stop_token& stop)
{
    std::unique_lock lock(errands().mutex);
    // Waits for the number, not the flag: a step that began as 1 ends as 2, and if the next has
    // already made it 3, the waiter still sees that its own is over.
    if (errands().isInStep)
        errands().changed.wait(lock, stop, [began = errands().steps] { return errands().steps != began; });
}

} // namespace engine
