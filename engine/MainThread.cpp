/*
 * Gathers calls under a mutex and runs them later in one batch.
 */
#include "engine/MainThread.h"

#include <mutex>
#include <utility>
#include <vector>

namespace engine {
namespace {

struct Queue
{
    std::mutex mutex;
    std::vector<std::function<void()>> calls;
};

Queue& queue()
{
    static auto* queue = new Queue; // threads may still post while the process ends
    return *queue;
}

std::vector<std::function<void()>> takeCalls()
{
    std::lock_guard lock(queue().mutex);
    // The batch is taken out whole and the lock freed before anything runs. A call may therefore
    // post another without a deadlock; that one waits for the next runPosted().
    return std::exchange(queue().calls, {});
}

} // namespace

void MainThread::post(std::function<void()> call)
{
    std::lock_guard lock(queue().mutex);
    queue().calls.push_back(std::move(call));
}

void MainThread::runPosted()
{
    for (const auto& call : takeCalls())
        call();
}

void MainThread::dropPosted()
{
    takeCalls();
}

} // namespace engine
