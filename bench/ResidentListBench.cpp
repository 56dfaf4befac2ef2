// The list and the book, each of 500 residents, open and scroll. The time is that of the slowest frame,
// drawn. Aim: 33 ms.
#include "Data/DataMgr.h"
#include "Farm/Stage.h"
#include "Residents/Resident.h"
#include "Residents/ResidentBookUI.h"
#include "Residents/ResidentCollectionUI.h"
#include "Residents/ResidentMgr.h"
#include "Toolkit/NodeUtil.h"
#include "bench/onGrownFarm.h"
#include "engine/Surface.h"
#include "engine/View.h"
#include "host/Playing.h"

#include <benchmark/benchmark.h>

#include <chrono>
#include <ctime>

namespace {

// Times how smoothly the resident list and the resident book can be browsed on a farm filled up to
// 500 residents. slowestFrameAmong500 prepares the farm, an off-screen surface and a frame watcher
// once, then runs one of the two browse functions per iteration. Those open their screen, drive it
// with taps and drags, and tell by their return value whether it worked. Meanwhile the watcher,
// which shares local variables with the loop, keeps the longest gap between frames and the most
// CPU time spent in one.
constexpr int kResidents = 500;
constexpr int kFirstId = 560000;

/// Copies of the kinds that there are, each owned.
void addResidents()
{
    auto& kinds = DataMgr::instance()->m_residentInfos;
    // Taken before the loop, as the vector grows in it: only the kinds that were there at first
    // are copied. With 12 of them, i = 13 copies kinds[1]. There must be at least one, since the
    // remainder is taken by this number.
    const std::size_t samples = kinds.size();
    ResidentMgr* residents = ResidentMgr::instance();
    for (int i = 0; residents->getResidentCount() + residents->getUndisposedCount() < kResidents; ++i) {
        kinds.push_back(std::make_unique<ResidentInfo>(*kinds[i % samples]));
        kinds.back()->residentId = kFirstId + i;
        // 7919 and 500 share no factor, so the times are out of order and yet differ while i is
        // below 500: 0, 419, 338 and so on.
        kinds.back()->regTime = i * 7919 % kResidents;
        if (!residents->addResident(kFirstId + i, kinds.back()->regTime, 1 + i % 5, Resident::kNoSlot, 0))
            return;
    }
}

double threadSeconds()
{
    timespec now{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &now);
    return static_cast<double>(now.tv_sec) + 1e-9 * static_cast<double>(now.tv_nsec);
}

bool sortAndScrollList()
{
    Stage::g_stage->openResidentCollectionUI(1);
    auto* list = Stage::g_stage->shown<ResidentCollectionUI>();
    if (!list || list->listed().size() != kResidents)
        return false;
    host::playing::wait(0.4);
    const Node* sort = NodeUtil::getNamedNode(list, "sort");
    for (int round = 0; round < 3; ++round) {
        host::playing::tap(sort->toWorld({10, 10}));
        host::playing::wait(0.3);
        host::playing::drag({284, 40}, {284, 260}, 0.1);
        host::playing::wait(1);
    }
    return list->close();
}

bool leafThroughBook()
{
    Stage::g_stage->openResidentBookUI();
    auto* book = Stage::g_stage->shown<ResidentBookUI>();
    if (!book)
        return false;
    host::playing::wait(0.4);
    const int first = book->shownId();
    const Node* portraits = NodeUtil::getNamedNode(book, "table_layer");
    for (int round = 0; round < 3; ++round) {
        host::playing::drag(portraits->toWorld({30, 20}), portraits->toWorld({30, 200}), 0.1);
        host::playing::wait(1.5);
        host::playing::tap(portraits->toWorld({30, 100}));
        host::playing::wait(0.3);
    }
    // A changed id proves that the taps have reached a portrait.
    return book->shownId() != first && book->close();
}

void slowestFrameAmong500(benchmark::State& state, bool (*browse)())
{
    using Clock = std::chrono::steady_clock;
    onGrownFarm([&](host::Phone&) {
        addResidents();
        const auto surface = Surface::offScreen(View::frameSize());
        Surface::attach(surface.get());
        host::playing::wait(0.5); // the farm has been drawn before
        Clock::time_point last;
        std::chrono::duration<double> slowest{};
        double worked = 0, mostWork = 0;
        host::playing::setWatcher(
            [&] {
                const Clock::time_point now = Clock::now();
                // exchange yields the time of the previous frame and moves last on in one step.
                // max is told its type because the clock's own duration is not one in double
                // seconds.
                slowest = std::max<decltype(slowest)>(slowest, now - std::exchange(last, now));
                const double before = std::exchange(worked, threadSeconds());
                mostWork = std::max(mostWork, worked - before);
            },
            false);
        for (auto _ : state) {
            // Both measures start afresh, so that time spent before this iteration is not taken
            // for a frame.
            slowest = {};
            last = Clock::now();
            worked = threadSeconds();
            if (!browse()) {
                state.SkipWithError("The screen is not open with all of them.");
                break;
            }
            state.SetIterationTime(slowest.count());
        }
        // The watcher refers to locals of this lambda, so it goes before they do. The surface is
        // likewise detached below while it still exists.
        host::playing::setWatcher({}, false);
        // mostWork is not cleared between iterations, so this is the most over all five.
        state.counters["without_waiting_ms"] = 1000 * mostWork; // for the drawing threads
        Surface::attach(nullptr);
    });
}
BENCHMARK_CAPTURE(slowestFrameAmong500, list, sortAndScrollList)
    ->Iterations(5)
    ->UseManualTime()
    ->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(slowestFrameAmong500, book, leafThroughBook)
    ->Iterations(5)
    ->UseManualTime()
    ->Unit(benchmark::kMillisecond);

} // namespace
