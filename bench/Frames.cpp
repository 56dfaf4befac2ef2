/*
 * Measures frames in two ways: LongestFrame has itself called at the end of each played frame and
 * keeps the largest times in the counters, while workPerFrame runs frames itself and returns their
 * mean.
 */
#include "bench/Frames.h"

#include "engine/Engine.h"
#include "engine/Errand.h"
#include "host/Playing.h"

#include <algorithm>

namespace {
constexpr double kPatience = 30;
}

LongestFrame::LongestFrame(benchmark::State& state)
    : m_longest(state.counters["longest_ms"]), m_longestWork(state.counters["longest_work_ms"])
{
    host::playing::setWatcher([this] { endFrame(); }, false);
}

LongestFrame::~LongestFrame()
{
    host::playing::setWatcher({}, false);
}

void LongestFrame::endFrame()
{
    m_longest = std::max(m_longest.value, m_wall.lap());
    m_longestWork = std::max(m_longestWork.value, m_work.lap());
    engine::Errand::waitForAll(kPatience); // or the next frame would, on the watch
    // These laps are thrown away; they restart both watches after the wait.
    m_wall.lap();
    m_work.lap();
}

double workPerFrame(int frames, const std::function<void()>& before)
{
    auto work = Stopwatch::ofOwnWork();
    for (int frame = 0; frame < frames; ++frame) {
        if (before)
            before();
        engine::Engine::frame();
    }
    return work.lap() / frames;
}
