// What sixty residents add to a frame while they walk, alone and in rows.
#include "Data/DataMgr.h"
#include "Residents/Resident.h"
#include "Residents/ResidentMgr.h"
#include "bench/onGrownFarm.h"
#include "engine/Engine.h"
#include "host/Playing.h"

#include <benchmark/benchmark.h>

#include <chrono>

namespace {

constexpr int kWalkers = 60;
constexpr int kFrames = 1800;

double millisecondsPerFrame()
{
    const auto start = std::chrono::steady_clock::now();
    for (int frame = 0; frame < kFrames; ++frame)
        host::playing::frame();
    return std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - start).count() /
           kFrames;
}

/// Each is of a kind of his own, with the look of one that there is.
void moveIn(int count)
{
    auto& kinds = DataMgr::instance()->m_residentInfos;
    ResidentMgr* residents = ResidentMgr::instance();
    for (int n = 0; n < count; ++n) {
        const auto& kind =
            kinds.emplace_back(std::make_unique<ResidentInfo>(*kinds[static_cast<std::size_t>(n)]));
        kind->residentId = 590'000 + n;
        residents->targetSlot = 100 + n;
        residents->pollResident(residents->addResident(kind->residentId, 0, 1, Resident::kNoSlot, 0), false);
    }
}

/// Aim: under 0.5 ms added. Their pictures are in FarmBench.cpp's frames.
void sixtyResidentsWalk(benchmark::State& state)
{
    onGrownFarm([&](host::Phone&) {
        ResidentMgr* residents = ResidentMgr::instance();
        while (residents->getResidentCount() > 0)
            residents->keepResident(residents->getResidentFromIndex(0));
        host::Phone::settle();
        const double without = millisecondsPerFrame();
        moveIn(kWalkers);
        for (auto _ : state)
            state.SetIterationTime(std::max(millisecondsPerFrame() - without, 0.0) / 1000);
        state.counters["without_ms"] = without;
        state.counters["walking"] =
            static_cast<double>(std::ranges::count_if(residents->placed(), &Resident::hasPath));
        state.counters["following"] =
            static_cast<double>(std::ranges::count_if(residents->placed(), &Resident::leader));
        if (residents->getResidentCount() != kWalkers)
            state.SkipWithError("not all have moved in");
    });
}
BENCHMARK(sixtyResidentsWalk)->Iterations(1)->Unit(benchmark::kMillisecond)->UseManualTime();

} // namespace
