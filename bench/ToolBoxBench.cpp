// A tool box with 500 rods opens, is sorted in every way, and is flung through; then those that can be used
// up for one of them.
#include "Tsuri/Core/StageTsuri.h"
#include "Tsuri/Gear/TsuriRodComposeUI.h"
#include "Tsuri/Gear/TsuriToolBox.h"
#include "bench/Frames.h"
#include "bench/Game.h"
#include "host/Playing.h"
#include "server/Fishing.h"

namespace {

// Times two fishing screens with 500 rods: the tool box, and the choice of rods to be used up for
// another. giveRods adds the rods to the player and only then sails, which has to happen before
// either screen is opened. Both benchmarks pass their screen to sortAndFling, which works through
// the sorting interface that the two share.
constexpr int kRods = 500;
constexpr int kFirstRod = 100;
constexpr int kKinds[] = {11101, 11201, 11301, 11401, 11501, 11601, 12101, 12201, 12301, 12401, 12501, 12601};

void giveRods(Game& game)
{
    game.changePlayer([](server::Player player) {
        // Twelve kinds and five levels share no factor, so a pair of kind and level returns only
        // after 60 rods. Ids run from 100 to 599.
        for (int i = 0; i < kRods; ++i)
            server::fisherOf(player).rods.push_back({.id = kFirstRod + i,
                                                     .kind = kKinds[i % std::size(kKinds)],
                                                     .level = 1 + i % 5,
                                                     .cameAt = i});
    });
    game.play("sail\n settle");
}

void sortAndFling(TsuriSortInterface& screen)
{
    for (const int sortType :
         {TSURI_SORT_RARITY, TSURI_SORT_ATTACK, TSURI_SORT_CRITICAL, TSURI_SORT_LEVEL, TSURI_SORT_NEW}) {
        screen.setSortType(sortType, true);
        // Without a frame in between, the next order would be set before this one has been shown.
        host::playing::frame();
    }
    for (int flings = 0; flings < 20; ++flings) {
        host::playing::drag({280, 240}, {280, 60}, 0.1);
        host::playing::wait(0.3);
    }
}

void manyRods(benchmark::State& state)
{
    Game game(state, Game::kAllPixels);
    giveRods(game);
    for (auto _ : state) {
        const LongestFrame longest(state);
        if (!game.play("tap tool_box_btn\n wait 1"))
            break;
        sortAndFling(*StageTsuri::g_stageTsuri->getToolbox());
    }
}
BENCHMARK(manyRods)->Apply(once);

void rodsToCompose(benchmark::State& state)
{
    Game game(state, Game::kAllPixels);
    giveRods(game);
    for (auto _ : state) {
        const LongestFrame longest(state);
        const auto screen = TsuriRodComposeUI::createFromUIFile(kFirstRod);
        StageTsuri::g_stageTsuri->presentOnTop(screen, tsuriZ::kScreen);
        host::playing::wait(1);
        sortAndFling(*screen);
        // Starts at 1, since rod 100 is the one that the screen was made for; the materials are
        // those from 101 on.
        for (int rod = 1; rod <= TsuriRodComposeUI::kMostMaterials; ++rod) {
            screen->addToSelectedMaterial(kFirstRod + rod);
            host::playing::frame();
        }
    }
}
BENCHMARK(rodsToCompose)->Apply(once);

} // namespace
