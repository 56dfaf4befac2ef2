// The whole game against its server: the sickle sweeps over 200 ripe fields, one in each frame, and then the
// seed does. What counts is the longest frame, until the last flight has landed and the reply is handled.
#include "engine/Clock.h"
#include "engine/Engine.h"
#include "engine/Files.h"
#include "engine/Log.h"
#include "engine/Surface.h"
#include "host/Phone.h"
#include "host/VisibleNodes.h"
#include "server/GameServer.h"
#include "tests/Folders.h"
#include "tests/Growing/Acre.h"

#include <benchmark/benchmark.h>

#include <chrono>
#include <ctime>
#include <filesystem>

#include <unistd.h>

namespace {

constexpr int kFields = 200;

/// Of the main thread, drawing calls included: a script's frame also waits for transfers, which a player's
/// does not.
double busyMilliseconds()
{
    timespec time{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return static_cast<double>(time.tv_sec) * 1e3 + static_cast<double>(time.tv_nsec) / 1e6;
}

/// Answers the longest frame.
double swipeWith(const char* icon)
{
    using namespace host::playing;
    const std::vector<Field*> fields = acre::fields();
    tap(fields.front()->toWorld({}));
    wait(1);

    double worst = 0, last = busyMilliseconds();
    const auto measure = [&] {
        worst = std::max(worst, busyMilliseconds() - std::exchange(last, busyMilliseconds()));
    };
    setWatcher(measure, false);
    press(host::findVisible(icon).value().area.center());
    acre::sweep(fields);
    release();
    host::Phone::settle();
    wait(4);
    setWatcher({}, false);
    return worst;
}

bool areAll(Field::STATE state)
{
    return std::ranges::count(acre::fields(), state, &Field::state) == kFields;
}

void swipeOverFields(benchmark::State& state)
{
    setenv("ALSOFT_DRIVERS", "null", 0);
    Log::setEcho(false);
    Clock::hold(1'700'000'000'000'000);
    Files::setPackagePath(packageFolder());
    host::Options options;
    options.frame = {1136, 640};
    options.language = "en";
    options.permission = "granted";
    options.farm = "settled";
    options.dataFolder = std::filesystem::temp_directory_path() / ("harvest-" + std::to_string(getpid()));
    {
        host::Phone phone(options, {.packs = "none"});
        phone.enterFarm();
        host::Phone::settle();
        phone.server()->use(
            [](server::World& world) { acre::placeFields(acre::cleared(world), kFields, "wheat"); });
        phone.enterFarm();
        const auto screen = Surface::offScreen(options.frame);
        Surface::attach(screen.get());
        acre::lookAtFields();
        for (auto _ : state) {
            state.counters["worst_harvest_frame_ms"] = swipeWith("harvest_icon");
            const bool isHarvested = areAll(Field::EMPTY);
            state.counters["worst_sowing_frame_ms"] = swipeWith("icon1");
            if (!isHarvested || !areAll(Field::GROWING))
                state.SkipWithError("A swipe has missed fields.");
        }
        Surface::attach(nullptr);
    }
    Clock::runFreely();
    std::filesystem::remove_all(options.dataFolder);
}
BENCHMARK(swipeOverFields)->Iterations(1)->Unit(benchmark::kMillisecond);

} // namespace
