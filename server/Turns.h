// A mutex that everybody gets in the order in which he has asked for it. With std::mutex, who gives it back
// only for a moment would mostly get it again himself.
#pragma once

#include <condition_variable>
#include <cstdint>
#include <mutex>

namespace server {

class Turns
{
public:
    void lock()
    {
        std::unique_lock lock(m_mutex);
        const std::uint64_t turn = m_last++;
        m_changed.wait(lock, [&] { return m_present == turn; });
    }
    void unlock()
    {
        {
            std::lock_guard lock(m_mutex);
            ++m_present;
        }
        m_changed.notify_all();
    }

private:
    std::mutex m_mutex; // guards the two below
    std::uint64_t m_last = 0;
    std::uint64_t m_present = 0;
    std::condition_variable m_changed;
};

} // namespace server
