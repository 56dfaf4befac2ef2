// What 500 running queues add to a frame: bakeries with one loaf in the oven and two waiting, against the
// same bakeries at rest. They stand wall to wall, on the meadow and a little beyond it.
#include "Map/MapLayer.h"
#include "MapObjects/MapObject.h"
#include "bench/Frames.h"
#include "bench/Game.h"
#include "bench/meadow.h"
#include "tests/Growing/Acre.h"

namespace {

constexpr int kQueues = 500, kInRow = 25;
constexpr int kSide = 2; // tiles
constexpr int kLoaves = 3;
constexpr int kFrames = 300;

void placeBakeries(server::Player player, int loaves)
{
    acre::cleared(player.world());
    for (int n = 0; n < kQueues; ++n) {
        const int right = n % kInRow * kSide - 2, left = n / kInRow * kSide - 3;
        server::PlacedObject& bakery =
            acre::place(player, "bakery", meadow::x(right, left), meadow::y(right, left));
        bakery.isOpen = true;
        bakery.openableAt = bakery.openedAt = bakery.placedAt;
        bakery.slots = kLoaves;
        for (int loaf = 0; loaf < loaves; ++loaf)
            server::enqueue(player, bakery, player.nextClientId(), DataMgr::instance()->getItem("bread")->id,
                            player.world().now());
    }
}

void runningQueues(benchmark::State& state)
{
    Game game(state, Game::kFewPixels);
    const auto workWith = [&](int loaves) {
        game.changePlayer([=](server::Player me) { placeBakeries(me, loaves); });
        game.goTo(game.me());
        game.look(MapLayer::kZooms.usual);
        return workPerFrame(kFrames);
    };
    for (auto _ : state) {
        state.counters["at_rest_ms"] = workWith(0);
        state.counters["added_ms"] = workWith(kLoaves) - state.counters["at_rest_ms"];
    }
    const auto isRunning = [](const MapObject* object) { return object->isScheduled("tick"); };
    if (std::ranges::count_if(game.map().getMapObjects(), isRunning) != kQueues)
        state.SkipWithError("Not all of them are baking.");
}
BENCHMARK(runningQueues)->Apply(once);

} // namespace
