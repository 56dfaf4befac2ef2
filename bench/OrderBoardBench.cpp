// A change of stock on the grown farm while the order board is open: nine cards and the truck's notes follow.
#include "Farm/Stage.h"
#include "Inventory/InventoryMgr.h"
#include "Orders/OrderBoardUI.h"
#include "Orders/OrderMgr.h"
#include "engine/Clock.h"
#include "engine/Files.h"
#include "engine/Log.h"
#include "host/Phone.h"
#include "host/Playing.h"
#include "tests/Folders.h"

#include <benchmark/benchmark.h>

#include <filesystem>

#include <unistd.h>

namespace {

constexpr int kWheat = 100001;

void stockChangeWithBoardOpen(benchmark::State& state)
{
    setenv("ALSOFT_DRIVERS", "null", 0);
    Log::setEcho(false);
    Clock::hold(1'700'000'000'000'000);
    Files::setPackagePath(packageFolder());
    host::Options options;
    options.frame = {1136, 640};
    options.language = "en";
    options.permission = "granted";
    options.dataFolder = std::filesystem::temp_directory_path() / ("orders-" + std::to_string(getpid()));
    {
        host::Phone phone(options, {.packs = "none"});
        phone.setFirstFarm("grown");
        phone.enterFarm();
        host::Phone::settle();
        Stage::g_stage->openOrderBoardUI();
        if (!Stage::g_stage->shown<OrderBoardUI>() || OrderMgr::instance()->getActiveOrderCount() != 9)
            state.SkipWithError("The board is not open with nine orders.");
        int change = 1;
        for (auto _ : state) {
            state.PauseTiming();
            host::playing::wait(0.5); // a card that is still moving would put its work off
            state.ResumeTiming();
            InventoryMgr::instance()->increaseCount(kWheat, change = -change);
        }
    }
    Clock::runFreely();
    std::filesystem::remove_all(options.dataFolder);
}
BENCHMARK(stockChangeWithBoardOpen)->Iterations(50)->Unit(benchmark::kMillisecond);

} // namespace
