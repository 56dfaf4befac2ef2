// Delivers answers on a thread of its own, one after the other, as the services of a phone do.
#pragma once

#include "engine/Errand.h"

#include <condition_variable>
#include <deque>
#include <functional>
#include <mutex>
#include <optional>
#include <thread>

class Courier
{
public:
    Courier();
    /// What still waits is dropped.
    ~Courier();

    /// The call gets copies: it shares nothing with the main thread.
    void post(std::function<void()> call);
    /// Waits until all has been delivered.
    void finish();

private:
    void work();

    std::mutex m_mutex;
    std::condition_variable m_changed;
    std::deque<std::function<void()>> m_calls;
    std::optional<engine::Errand> m_errand; ///< while there are calls
    bool m_ending = false;
    std::thread m_thread; // last: it uses all others
};
