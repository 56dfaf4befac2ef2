// The object shop opens for the first time, with 3,000 kinds on its shelves, the last of which is new. Rows,
// icons and letters are read from their files then.
#include "Data/DataMgr.h"
#include "Data/Object.h"
#include "Farm/Stage.h"
#include "Shops/Shop.h"
#include "bench/Frames.h"
#include "bench/Game.h"
#include "bench/sampleFile.h"

#include <fstream>

namespace {

// Times the first opening of the object shop after 3,000 decorations have been added to the sample
// data. writeMasterData writes them to a scratch folder, from which the Game is then started;
// lendLooks changes the kinds held by DataMgr and so has to follow. The loop opens the shop, and
// afterwards the kinds on its list are counted.
constexpr int kKinds = 3000;
constexpr int kFirstId = 700000;

/// The sample data, with more decorations.
void writeMasterData(const std::filesystem::path& folder)
{
    Json::Value objects = sampleFile("base/object.json"), prices = sampleFile("base/object_price_make.json"),
                unlocks = sampleFile("base/unlock_user_level.json");
    for (int id = kFirstId; id < kFirstId + kKinds; ++id) {
        objects.append(server::record({{"object_id", id},
                                       {"object_code", "kind_" + std::to_string(id)},
                                       {"object_type", "DECORATION"},
                                       {"is_visible", true},
                                       {"order_seq", id},
                                       {"price_make_type", "STATIC"}}));
        // Prices run from 10 for id 700000 to 3009 for id 702999.
        prices.append(server::record(
            {{"object_id", id}, {"type", "CURRENCY"}, {"type_id", 2}, {"value", id % 5000 + 10}}));
        unlocks.append(
            server::record({{"type", "OBJECT"}, {"target_id", id}, {"user_level", 1}, {"count", 0}}));
    }
    // Copied before the three files are written: by default copy fails on a file that exists, and
    // these are to replace the samples.
    std::filesystem::copy(server::sampleDataFolder(), folder, std::filesystem::copy_options::recursive);
    std::ofstream(folder / "base/object.json") << json::compact(objects);
    std::ofstream(folder / "base/object_price_make.json") << json::compact(prices);
    std::ofstream(folder / "base/unlock_user_level.json") << json::compact(unlocks);
}

/// Icons and names are found by the code.
void lendLooks()
{
    // The remainder picks the lender: 700000 % 6 is 4, so the first kind gets deco_obj_lantern.
    constexpr const char* kLenders[] = {"daisies", "tulips", "heather", "bench", "lantern", "scarecrow"};
    for (int id = kFirstId; id < kFirstId + kKinds; ++id)
        DataMgr::instance()->getObject(id)->code =
            std::string("deco_obj_") + kLenders[id % std::ssize(kLenders)];
}

void openShop(benchmark::State& state)
{
    // Declared before the game, so that the folder is deleted only after the game has gone.
    const ScratchFolder data("shop");
    writeMasterData(data.path);
    Game game(state, Game::kAllPixels, "grown", data.path);
    lendLooks();
    DataMgr::instance()->getObject(kFirstId + kKinds - 1)->isNewOnShop = true;
    for (auto _ : state) {
        const LongestFrame longest(state);
        game.play("tap shop_btn\n wait 1");
    }
    state.counters["kinds"] = static_cast<double>(DataMgr::instance()->m_shopList.size());
    // The test is for fewer, not for unequal, as kinds from the sample data can be on the list
    // too.
    if (!Stage::g_stage->shop()->isOpen() || state.counters["kinds"] < kKinds)
        state.SkipWithError("The shop is not open with all of them.");
}
BENCHMARK(openShop)->Apply(once);

} // namespace
