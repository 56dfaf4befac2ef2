// The two measures of frames: how long the longest takes, and how much work the main thread has with one.
#pragma once

#include "bench/Stopwatch.h"

#include <benchmark/benchmark.h>

#include <functional>

/// Watches the frames of host::playing while it lives, and what is done between them. The wait for the
/// transfers that a frame has begun does not count, for a player's frame has none.
///
/// Leaves two counters: "longest_ms" by the wall clock, and "longest_work_ms" without the threads that fill
/// the pixels, which means something on a busy machine too.
class LongestFrame
{
public:
    explicit LongestFrame(benchmark::State& state);
    ~LongestFrame();
    LongestFrame(const LongestFrame&) = delete;

private:
    void endFrame();

    benchmark::Counter& m_longest;
    benchmark::Counter& m_longestWork;
    Stopwatch m_wall = Stopwatch::ofWallClock();
    Stopwatch m_work = Stopwatch::ofOwnWork();
};

/// The main thread's milliseconds for each of so many frames, with what is done before it.
double workPerFrame(int frames, const std::function<void()>& before = {});
