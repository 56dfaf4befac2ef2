// The shop of the house opens with 1,000 things, and is flung through.
#include "House/Rooms/HouseMgr.h"
#include "bench/Frames.h"
#include "bench/Game.h"
#include "bench/sampleFile.h"
#include "host/Playing.h"
#include "host/RoomView.h"

#include <filesystem>

namespace {

namespace playing = host::playing;

// Fills the shop's offer list from the sample house data, gives it to the house manager, enters
// the house, and then opens the shop and drags through it twenty times. The data is handed over
// before the house is entered, and the loop holds only the opening and the flings.
constexpr int kOffers = 1000;

/// It offers all things that there are, many times over.
Json::Value crowdedHouseData()
{
    Json::Value data;
    for (const auto& file : std::filesystem::directory_iterator(resourcesFolder() + "/sample/house"))
        data[file.path().stem()] = sampleFile("house/" + file.path().filename().string());
    Json::Value& offers = data["house_shop_list"];
    // Each round appends a copy of offer i, so later rounds copy earlier copies: with 300 samples,
    // offer 300 repeats offer 0.
    for (int i = 0; static_cast<int>(offers.size()) < kOffers; ++i)
        offers.append(Json::Value(offers[i]));
    return data;
}

void openFullShop(benchmark::State& state)
{
    Game game(state, Game::kAllPixels);
    HouseMgr::instance()->initInfo(crowdedHouseData());
    if (!host::enterHouse(0))
        return state.SkipWithError("The house stays closed.");
    for (auto _ : state) {
        const LongestFrame longest(state);
        if (!game.play("tap shop_btn\n wait 1"))
            break;
        for (int flings = 0; flings < 20; ++flings) {
            playing::drag({280, 60}, {280, 220}, 0.1);
            playing::wait(0.3);
        }
    }
}
BENCHMARK(openFullShop)->Apply(once);

} // namespace
