// The farm with the objects of all events, and the bingo card, which counts deeds and plays a full line.
#include "Base/EnvMgr.h"
#include "Events/EventMgr.h"
#include "Farm/Stage.h"
#include "Map/MapLayer.h"
#include "MiniEvents/BingoEvent.h"
#include "MiniEvents/BingoEventMgr.h"
#include "bench/Frames.h"
#include "bench/Game.h"
#include "server/Events.h"
#include "server/GameServer.h"
#include "server/World.h"

#include <limits>

namespace {

// Both measurements average over this many frames, so that a few odd ones hardly show.
constexpr int kFrames = 1200;
// The literals join into a script of two commands: the events go on first, and then the farm opens
// with their objects on it.
constexpr const char* kFarmEvents =
    "events "
    "BINGO_MISSION,EVENT_BUILDING,USER_CURRENCY_PUZZLE,USER_CURRENCY_ORDER,USER_CURRENCY_MYSTERY_OBJECT,"
    "MYSTERY_PAY_OBJECT,ORDER_MASS_BONUS,ORDER_COUNT,GACHA_ITEM_MIX,LIMITED_SHOP\nfarm";

void farmWithAllEvents(benchmark::State& state)
{
    Game game(state, Game::kFewPixels);
    // Each measurement sets zoom and place anew and lets the first look pass, so that both see the
    // same stretch of the farm.
    const auto work = [&] {
        Game::look(MapLayer::kZooms.far);
        return workPerFrame(kFrames);
    };
    // Taken before the script turns the events on; added_ms is the difference from this figure.
    const double without = work();
    for (auto _ : state) {
        if (!game.play(kFarmEvents))
            return;
        state.counters["work_ms"] = work();
    }
    state.counters["added_ms"] = state.counters["work_ms"] - without;
}
BENCHMARK(farmWithAllEvents)->Apply(once);

/// The deed of three of its missions; all 24 are open.
void bingoCountsADeed(benchmark::State& state)
{
    Game game(state, Game::kFewPixels);
    if (!game.play("events BINGO_MISSION\nfarm"))
        return;
    BingoEvent& card = *EventMgr::instance()->getValidBingoEvent();
    // With the goal at the largest int, 50,000 deeds complete no mission, so each round costs the
    // same and no reward comes between.
    for (BingoCondition& mission : card.conditions)
        mission.condition_value = std::numeric_limits<int>::max();
    for (auto _ : state)
        BingoEventMgr::instance()->setMissionCount("ORDER_DELIVER_COUNT", 1);
    // Each round adds 1, so a first mission that starts at 0 has to stand at 50,000 in the end.
    if (card.conditions.front().progress_value != state.iterations())
        state.SkipWithError("the deeds were not counted");
}
BENCHMARK(bingoCountsADeed)->Iterations(50'000)->Unit(benchmark::kMillisecond);

void bingoCardPlaysALine(benchmark::State& state)
{
    // One confirmation for each of the five missions, and one for the line they make.
    constexpr int kRewards = 5 + 1;
    Game game(state, Game::kAllPixels);
    if (!game.play("events BINGO_MISSION\nfarm"))
        return;
    game.changePlayer([](server::Player player) {
        const server::Event card = server::Calendar(player.world()).running("BINGO_MISSION").at(0);
        for (const char* mission : {"1", "2", "3", "4", "5"})
            server::eventState(player, card)["bingo"][mission]["is_complete"] = true;
    });
    // The missions were completed on the server alone; the game has to start again to learn of it.
    if (!game.play("restart"))
        return;
    for (auto _ : state) {
        const LongestFrame longest(state);
        Stage::g_stage->openBingoUI();
        // The button has to vanish before the next round, or that round would tap the one of the
        // last reward again.
        for (int reward = 0; reward < kRewards; ++reward)
            game.play("until ok_btn 15\nwait 0.6\ntap ok_btn\nuntil-not ok_btn 3");
        game.play("wait 2\ntap close_btn\nuntil-not item1 3");
    }
}
BENCHMARK(bingoCardPlaysALine)->Apply(once);

} // namespace
