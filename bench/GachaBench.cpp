// The list of what a gacha can give opens with 500 prizes, half of them residents, and is pulled to its end.
#include "Data/DataMgr.h"
#include "Gacha/GachaDetailUI.h"
#include "bench/Frames.h"
#include "bench/Game.h"

namespace {

constexpr int kPrizes = 500;
constexpr int kFirstResident = 550001;
constexpr int kResidents = 18;
constexpr int kObjects[] = {510101, 510102, 510104, 510126, 510130};

void manyPrizes(benchmark::State& state)
{
    Game game(state, Game::kAllPixels);
    GachaInfo gacha;
    gacha.gachaId = 1;
    gacha.gachaType = "SEASON";
    gacha.isCheckGet = true;
    for (int i = 0; i < kPrizes; ++i)
        gacha.probList.push_back(i % 2 ? GachaOutputInfo{"RESIDENT", kFirstResident + i % kResidents, 1}
                                       : GachaOutputInfo{"OBJECT", kObjects[i % std::ssize(kObjects)], 1});
    for (auto _ : state) {
        const LongestFrame longest(state);
        GachaDetailUI::present(gacha);
        game.play("wait 1\n drag 284 90 284 250 0.2\n wait 1\n drag 284 90 284 250 0.1\n wait 2");
    }
    game.play("expect table_layer\n tap close_list\n wait 0.5");
}
BENCHMARK(manyPrizes)->Apply(once);

} // namespace
