// Keeps frames in step with the wall clock.
#pragma once

#include <chrono>

namespace host {

class FramePace
{
public:
    using Clock = std::chrono::steady_clock;

    explicit FramePace(Clock::time_point start) : m_last(start) {}
    Clock::time_point due() const;
    /// The seconds that the frame which starts now stands for.
    double begin(Clock::time_point now);

private:
    Clock::time_point m_last;
};

} // namespace host
