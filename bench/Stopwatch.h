// Tells milliseconds, of the wall clock or of the work that the calling thread does itself.
#pragma once

#include <ctime>
#include <utility>

class Stopwatch
{
public:
    static Stopwatch ofWallClock() { return Stopwatch(CLOCK_MONOTONIC); }
    static Stopwatch ofOwnWork() { return Stopwatch(CLOCK_THREAD_CPUTIME_ID); }

    /// Since it was made, or asked last.
    double lap()
    {
        timespec time{};
        clock_gettime(m_clock, &time);
        const double now = static_cast<double>(time.tv_sec) * 1e3 + static_cast<double>(time.tv_nsec) / 1e6;
        return now - std::exchange(m_start, now);
    }

private:
    explicit Stopwatch(clockid_t clock) : m_clock(clock) { lap(); }

    clockid_t m_clock;
    double m_start = 0;
};
