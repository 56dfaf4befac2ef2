// A change of stock on the grown farm while the order board is open: nine cards and the truck's notes follow.
#include "Farm/Stage.h"
#include "Inventory/InventoryMgr.h"
#include "Orders/OrderBoardUI.h"
#include "Orders/OrderMgr.h"
#include "bench/onGrownFarm.h"
#include "host/Playing.h"

#include <benchmark/benchmark.h>

namespace {

constexpr int kWheat = 100001;

void stockChangeWithBoardOpen(benchmark::State& state)
{
    onGrownFarm([&](host::Phone&) {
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
    });
}
BENCHMARK(stockChangeWithBoardOpen)->Iterations(50)->Unit(benchmark::kMillisecond);

} // namespace
