// A fight for a fish with ten taps a second, each of which shows its damage, while the fish stirs the water.
#include "bench/Frames.h"
#include "bench/Game.h"
#include "host/Playing.h"
#include "server/Fishing.h"

namespace {

constexpr int kTrout = 1102;
constexpr int kSimpleRod = 1;
constexpr int kSeconds = 2; // it is neither landed nor lost by then
constexpr int kTapsPerSecond = 10;

void fightFish(benchmark::State& state)
{
    Game game(state, Game::kAllPixels);
    game.changePlayer([](server::Player player) {
        server::Fisher& fisher = server::fisherOf(player);
        fisher.bites = {kTrout};
        for (server::fishing::Rod& rod : fisher.rods) {
            rod.isChosen = rod.id == kSimpleRod;
            rod.level = 1;
        }
    });
    game.play("sail 11\n tap btn_tsuri_start\n until gauge_time 20\n wait 2");
    for (auto _ : state) {
        const LongestFrame longest(state);
        for (int taps = 0; taps < kSeconds * kTapsPerSecond; ++taps) {
            host::playing::press({300, 200});
            host::playing::release();
            host::playing::wait(1.0 / kTapsPerSecond - 2.0 / 60);
        }
    }
    game.play("expect-not ok_btn\n expect-not cut_scene_msg");
}
BENCHMARK(fightFish)->Apply(once);

} // namespace
