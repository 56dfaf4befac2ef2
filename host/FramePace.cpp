#include "host/FramePace.h"

#include "engine/Engine.h"

#include <algorithm>

namespace host {

using namespace std::chrono;

namespace {

constexpr double kLongestFrame = 0.1; // so that nothing jumps after a blocking load
constexpr auto kFrame = duration_cast<FramePace::Clock::duration>(duration<double>(engine::kFrameSeconds));
constexpr auto kSlack = 2ms; // later than this, a frame counts as late

} // namespace

FramePace::Clock::time_point FramePace::due() const
{
    return m_last + kFrame;
}

double FramePace::begin(Clock::time_point now)
{
    const auto start = now > due() + kSlack ? now : due();
    const duration<double> passed = start - m_last;
    m_last = start;
    return std::min(passed.count(), kLongestFrame);
}

} // namespace host
