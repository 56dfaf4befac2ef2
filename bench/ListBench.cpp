// What a long list costs apart from its drawing.
#include "engine/Engine.h"
#include "engine/ListView.h"
#include "engine/Picture.h"
#include "engine/Scene.h"

#include <benchmark/benchmark.h>

namespace {

using namespace engine;

// Steps the engine by hand with a scene that holds one long list, first scrolling it from end to
// end, then reloading it in the middle. Fixture shows the scene and fills the list, which asks
// Shop for its rows. Both benchmarks make a Fixture of their own, so no scroll position passes
// between them.
constexpr int kRows = 1000;
constexpr int kCardsInRow = 4;
constexpr int kPicturesOnCard = 10;
constexpr float kPointsAFrame = 40; // a fast fling

struct Shop : ListSource
{
    int numberOfCells(ListView*) override { return kRows; }
    Size cellSize(ListView*) override { return {568, 152}; }
    Ref<ListCell> cellAt(ListView* list, int) override
    {
        // All rows look alike, so a used one goes back without being refilled. A new one is built
        // only when none is free.
        if (Ref<ListCell> used = list->freeCell())
            return used;
        auto cell = make<ListCell>();
        for (int i = 0; i < kCardsInRow; ++i) {
            auto card = make<Node>();
            card->setPosition(static_cast<float>(i) * 142, 0);
            for (int j = 0; j < kPicturesOnCard; ++j)
                card->addChild(make<Picture>());
            cell->addChild(card);
        }
        return cell;
    }
};

struct Fixture
{
    Fixture()
    {
        Scene::show(make<Scene>());
        Scene::running()->addChild(list);
        list->reloadData();
    }
    ~Fixture()
    {
        // The list is let go before the reset; as a member it would otherwise outlive this body.
        list = nullptr;
        Engine::reset();
    }
    // Stands before the list, which is given its address.
    Shop shop;
    Ref<ListView> list = make<ListView>(Size{568, 280}, &shop);
};

void scrollEndToEnd(benchmark::State& state)
{
    Fixture fixture;
    ListView& list = *fixture.list;
    std::int64_t frames = 0;
    for (auto _ : state) {
        for (list.scrollToStart(); list.offset().y < 0; ++frames) {
            list.setOffset(list.offset() + Point{0, kPointsAFrame});
            Engine::frame();
        }
    }
    state.counters["frames"] = benchmark::Counter(static_cast<double>(frames), benchmark::Counter::kIsRate);
}
BENCHMARK(scrollEndToEnd)->Unit(benchmark::kMillisecond);

void reloadInTheMiddle(benchmark::State& state)
{
    Fixture fixture;
    ListView& list = *fixture.list;
    list.setOffset(list.minOffset() * 0.5f);
    for (auto _ : state) {
        // The place is set again after the reload, so that each round works on the same rows.
        const Point place = list.offset();
        list.reloadData();
        list.setOffset(place);
        Engine::frame();
    }
}
BENCHMARK(reloadInTheMiddle)->Unit(benchmark::kMicrosecond);

} // namespace
