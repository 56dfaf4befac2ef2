// How long the object shop takes to open with 3,000 kinds on its shelves, the last of which is new.
#include "Base/STR.h"
#include "Data/DataMgr.h"
#include "Data/Object.h"
#include "Farm/Stage.h"
#include "Inventory/Payment.h"
#include "Shops/Shop.h"
#include "engine/Engine.h"
#include "engine/Files.h"
#include "engine/Log.h"
#include "engine/Picture.h"
#include "engine/Renderer.h"
#include "engine/Scene.h"
#include "engine/Surface.h"
#include "engine/View.h"
#include "tests/Folders.h"

#include <benchmark/benchmark.h>

namespace {

constexpr Size kFrame{1136, 640};
constexpr int kKinds = 3000;
constexpr int kFirstId = 700000;

/// They borrow the icons of the sample's decorations.
void stockShop()
{
    DataMgr* data = DataMgr::instance();
    Json::Value objects;
    for (int n = 0; n < kKinds; ++n) {
        Json::Value& row = objects.append(Json::Value());
        row["object_id"] = kFirstId + n;
        row["object_code"] = "kind_" + std::to_string(n);
        row["object_type"] = "DECORATION";
        row["is_visible"] = true;
        row["order_seq"] = n;
        row["price_make_type"] = "STATIC";
    }
    data->setObjects(objects);
    constexpr const char* kIcons[] = {"daisies", "tulips", "heather", "bench", "lantern", "scarecrow"};
    for (int n = 0; n < kKinds; ++n) {
        Object* kind = data->getObject(kFirstId + n);
        kind->code = std::string("deco_obj_") + kIcons[n % std::size(kIcons)];
        kind->makePrices = {payment::currency(CURRENCY_COIN, 10 + n)};
        kind->unlocks = {{0, 0}};
    }
    data->setShopList();
    data->m_shopList.back()->isNewOnShop = true;
}

/// With first, the shop has never been open: rows, icons and letters are read from their files.
void openShop(benchmark::State& state, bool first)
{
    Log::setEcho(false);
    Files::setPackagePath(packageFolder());
    View::setFrameSize(kFrame);
    View::setPixelFactor(2);
    View::setDesignSize({568, 320}, View::Fit::Stretch);
    DataMgr::instance()->setSearchPath();
    STR::setLocalLangInfo();
    stockShop();
    {
        const Ref<Scene> farm = Stage::scene(); // not shown, or it would log in
        const Ref<Scene> scene = make<Scene>();
        Scene::show(scene);
        const auto surface = Surface::offScreen(kFrame);
        Surface::attach(surface.get());
        scene->addChild(make<Picture>("hud_shop.png")); // the renderer has drawn before
        scene->addChild(make<ColorLayer>());
        Engine::frame();
        const Ref<Shop> shop = Shop::createFromUIFile();
        if (!first) {
            scene->addChild(shop);
            shop->open();
        }
        for (auto _ : state) {
            state.PauseTiming();
            shop->close();
            Engine::frame();
            state.ResumeTiming();

            scene->addChild(shop);
            shop->open();
            Engine::frame();
        }
        state.counters["kinds"] = static_cast<double>(DataMgr::instance()->m_shopList.size());
        state.counters["quads"] = Renderer::instance().statistics().quads;
        Surface::attach(nullptr);
    }
    View::setPixelFactor(1);
    Engine::reset();
    resetSingletons();
}

BENCHMARK_CAPTURE(openShop, first, true)->Iterations(1)->Unit(benchmark::kMillisecond)->UseRealTime();
BENCHMARK_CAPTURE(openShop, again, false)->Unit(benchmark::kMillisecond)->UseRealTime();

} // namespace
