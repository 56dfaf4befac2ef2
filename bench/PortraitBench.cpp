// 200 portraits are asked for at once and arrive. The counters are the main thread's own time, in ms.
#include "Social/PortraitMgr.h"
#include "bench/onGrownFarm.h"
#include "engine/Picture.h"
#include "host/Playing.h"
#include "server/GameServer.h"

#include <benchmark/benchmark.h>

#include <ctime>

namespace {

constexpr int kPortraits = 200, kFrames = 90;

double millisecondsOf(const auto& work)
{
    timespec before, after;
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &before);
    work();
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &after);
    return static_cast<double>(after.tv_sec - before.tv_sec) * 1e3 +
           static_cast<double>(after.tv_nsec - before.tv_nsec) / 1e6;
}

double slowestFrame()
{
    double slowest = 0;
    for (int i = 0; i < kFrames; ++i)
        slowest = std::max(slowest, millisecondsOf([] { host::playing::frame(); }));
    return slowest;
}

void portraitsArrive(benchmark::State& state)
{
    onGrownFarm([&](host::Phone& phone) {
        PortraitMgr* portraits = PortraitMgr::instance();
        const std::string address = phone.server()->address() + "/images/201.png?";
        std::vector<Ref<Picture>> faces;
        for (int i = 0; i < kPortraits; ++i)
            faces.push_back(make<Picture>(PortraitMgr::kDefault));
        const Texture* basic = faces.front()->texture();
        const auto ask = [&] {
            for (int i = 0; const auto& face : faces)
                portraits->show(face, portraits->getPortrait(address + std::to_string(i++)));
        };
        state.counters["frame_at_rest"] = slowestFrame();
        for (auto _ : state) {
            state.counters["asking"] = millisecondsOf(ask);
            state.counters["frame_fetching"] = slowestFrame();
            state.counters["asking_again"] = millisecondsOf(ask);
            state.counters["frame_showing"] = slowestFrame();
        }
        if (std::ranges::any_of(faces, [&](const auto& face) { return face->texture() == basic; }))
            state.SkipWithError("Not all portraits have arrived.");
    });
}
BENCHMARK(portraitsArrive)->Iterations(1)->Unit(benchmark::kMillisecond);

} // namespace
