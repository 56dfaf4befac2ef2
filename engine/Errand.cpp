#include "engine/Errand.h"

#include <chrono>
#include <condition_variable>
#include <mutex>

namespace engine {
namespace {

struct Errands
{
    std::mutex mutex;
    std::condition_variable ended;
    int count = 0;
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
    if (--errands().count == 0)
        errands().ended.notify_all();
}

bool Errand::waitForAll(double seconds)
{
    std::unique_lock lock(errands().mutex);
    return errands().ended.wait_for(lock, std::chrono::duration<double>(seconds),
                                    [] { return errands().count == 0; });
}

} // namespace engine
