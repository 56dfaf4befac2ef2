// A change of stock on the grown farm while the order board is open: nine cards and the truck's notes follow.
#include "Farm/Stage.h"
#include "Inventory/InventoryMgr.h"
#include "Orders/OrderBoardUI.h"
#include "Orders/OrderMgr.h"
#include "bench/Frames.h"
#include "bench/Game.h"
#include "host/Playing.h"

namespace {

constexpr int kWheat = 100001;
constexpr int kChanges = 50;

/// With what the next frame has more to do, for texts are set when they are drawn.
void stockChangeWithBoardOpen(benchmark::State& state)
{
    const Game game(state, Game::kFewPixels);
    Stage::g_stage->openOrderBoardUI();
    if (!Stage::g_stage->shown<OrderBoardUI>() || OrderMgr::instance()->getActiveOrderCount() != 9)
        return state.SkipWithError("The board is not open with nine orders.");
    int change = 1;
    const auto changeStock = [&] { InventoryMgr::instance()->increaseCount(kWheat, change = -change); };
    for (auto _ : state)
        for (int round = 0; round < kChanges; ++round) {
            host::playing::wait(0.5); // a card that is still moving would put its work off
            const double atRest = workPerFrame(1);
            state.counters["added_ms"] += (workPerFrame(1, changeStock) - atRest) / kChanges;
        }
}
BENCHMARK(stockChangeWithBoardOpen)->Apply(once);

} // namespace
