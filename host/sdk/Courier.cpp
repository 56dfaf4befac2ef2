/*
 * Queues calls and runs them in order on one worker thread. The mutex guards the queue, and one
 * condition variable wakes both the worker and finish().
 */
#include "Courier.h"

#include <utility>

Courier::Courier() : m_thread([this] { work(); }) {}

Courier::~Courier()
{
    {
        std::lock_guard lock(m_mutex);
        m_ending = true;
    }
    m_changed.notify_all();
    m_thread.join();
}

void Courier::post(std::function<void()> call)
{
    {
        std::lock_guard lock(m_mutex);
        m_calls.push_back(std::move(call));
        if (!m_errand)
            m_errand.emplace();
    }
    m_changed.notify_all();
}

// Must not be used inside a posted call, which would wait for itself.
void Courier::finish()
{
    std::unique_lock lock(m_mutex);
    m_changed.wait(lock, [this] { return m_calls.empty(); });
}

void Courier::work()
{
    std::unique_lock lock(m_mutex);
    while (true) {
        m_changed.wait(lock, [this] { return m_ending || !m_calls.empty(); });
        if (m_ending)
            return;
        const auto call = m_calls.front(); // stays in the queue until it is done
        // Unlocked so that the call may post others.
        lock.unlock();
        call();
        lock.lock();
        m_calls.pop_front();
        if (m_calls.empty())
            m_errand.reset();
        m_changed.notify_all();
    }
}
