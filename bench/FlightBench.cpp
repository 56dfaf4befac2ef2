// One swipe over 200 fields: a crop and a star fly from each, all started within a second. Without drawing.
#include "Data/DataMgr.h"
#include "Farm/Flight.h"
#include "engine/Engine.h"
#include "engine/Files.h"
#include "engine/Log.h"
#include "engine/Scene.h"
#include "tests/Folders.h"

#include <benchmark/benchmark.h>

#include <algorithm>
#include <chrono>

namespace {

constexpr int kFramesASecond = 30;
// In the first second 30 * 14 = 420 flights start, a little more than the two for each of 200
// fields.
constexpr int kFlightsAFrame = 14;
// 120 frames: one second of starts, and three for the last flights to land.
constexpr int kFrames = 4 * kFramesASecond; // until the last has gone

void flyAHarvest(benchmark::State& state)
{
    Log::setEcho(false);
    Files::setPackagePath(packageFolder());
    DataMgr::instance()->setSearchPath();
    Ref<Scene> scene = make<Scene>();
    Scene::show(scene);
    Engine::frame();

    std::chrono::duration<double, std::milli> worst{};
    for (auto _ : state)
        for (int frame = 0; frame < kFrames; ++frame) {
            const auto start = std::chrono::steady_clock::now();
            // The frame number is part of the condition, so from frame 30 on nothing starts. The
            // starts lie within the measured time, as a harvest pays for them in the same frame.
            for (int i = 0; frame < kFramesASecond && i < kFlightsAFrame; ++i)
                Flight{.icon = "star_icon.png", .count = 2, .from = {250, 100}, .to = {60, 300}}.start(scene);
            Engine::frame();
            // The clock's own duration type differs, so max is told to compare both as
            // milliseconds in double.
            worst = std::max<decltype(worst)>(worst, std::chrono::steady_clock::now() - start);
        }
    state.counters["worst_frame_ms"] = worst.count();
    scene = nullptr;
    Engine::reset();
}
BENCHMARK(flyAHarvest)->Unit(benchmark::kMillisecond);

} // namespace
