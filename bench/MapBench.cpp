// Paths, searches and the placement test on the real map, crowded with 1,000 objects.
#include "Data/DataMgr.h"
#include "Map/MapLayer.h"
#include "MapObjects/MapObject.h"
#include "engine/Engine.h"
#include "engine/Files.h"
#include "engine/View.h"
#include "tests/Folders.h"

#include <benchmark/benchmark.h>

namespace {

constexpr int kObjects = 1000;
constexpr int kMeadowLength = 44, kMeadowWidth = 32;

Point meadowTile(int right, int left)
{
    return {static_cast<float>(21 + ((right - left) >> 1)), static_cast<float>(16 + right + left)};
}

class Thing : public MapObject
{
public:
    explicit Thing(float side) { m_footprint = {side, side}; }
    Kind kind() const override { return Kind::Decoration; }
    void onTouched(Touch*) override {}
};

class Farm
{
public:
    /// The objects fill walls three tiles thick, with gaps at alternating ends: one long winding way is left.
    explicit Farm(int objects)
    {
        Engine::reset();
        Files::setPackagePath(packageFolder());
        DataMgr::instance()->setSearchPath();
        map = make<MapLayer>();
        for (int right = 0; right < kMeadowLength; ++right)
            for (int left = 0; left < kMeadowWidth && right % 4 != 3 && m_count < objects; ++left)
                put(meadowTile(right, left + (right / 4 % 2 == 0 ? -1 : 1)), 1);
    }
    ~Farm()
    {
        map = nullptr;
        Engine::reset();
        Files::setSearchPaths({""});
    }

    MapObject* put(Point tile, float side)
    {
        const auto thing = make<Thing>(side);
        thing->setMapLayer(map);
        thing->setClientActionId(++m_count);
        map->addObject(thing);
        thing->setTilePos(static_cast<int>(tile.x), static_cast<int>(tile.y));
        return thing;
    }

    Ref<MapLayer> map;

private:
    int m_count = 0;
};

const Point kTopCorner = meadowTile(-1, -1);
const Point kBottomCorner = meadowTile(kMeadowLength, kMeadowWidth);

void measurePath(benchmark::State& state, MapLayer& map, Point from, Point to, bool exists,
                 bool afterChange = false)
{
    TileList path;
    for (auto _ : state) {
        path.clear();
        if (afterChange)
            map.makeTerrain();
        if (map.findPath(from, to, path) != exists)
            state.SkipWithError("the farm is not laid out as meant");
    }
    state.counters["tiles"] = static_cast<double>(path.size());
}

void pathAcrossTheMap(benchmark::State& state)
{
    Farm farm(static_cast<int>(state.range(0)));
    measurePath(state, *farm.map, kTopCorner, kBottomCorner, true, state.range(1) != 0);
}
BENCHMARK(pathAcrossTheMap)
    ->ArgNames({"objects", "newTerrain"})
    ->ArgsProduct({{0, kObjects}, {0, 1}})
    ->Unit(benchmark::kMicrosecond);

/// The worst case: the whole meadow is searched in vain.
void pathToAFencedTile(benchmark::State& state)
{
    Farm farm(0);
    farm.put(meadowTile(kMeadowLength - 1, kMeadowWidth), 1);
    farm.put(meadowTile(kMeadowLength, kMeadowWidth - 1), 1);
    measurePath(state, *farm.map, kTopCorner, kBottomCorner, false);
}
BENCHMARK(pathToAFencedTile)->Unit(benchmark::kMicrosecond);

void findByIdAndByTile(benchmark::State& state)
{
    Farm farm(kObjects);
    for (auto _ : state) {
        benchmark::DoNotOptimize(farm.map->getMapObject(kObjects));
        benchmark::DoNotOptimize(farm.map->getMapObject(meadowTile(40, 20)));
    }
}
BENCHMARK(findByIdAndByTile)->Unit(benchmark::kMicrosecond);

/// One frame of dragging: a new tile, the placement test, and the new drawing order.
void dragAnObject(benchmark::State& state)
{
    Farm farm(kObjects);
    MapObject* dragged = farm.put(meadowTile(5, 5), static_cast<float>(state.range(0)));
    int step = 0;
    for (auto _ : state) {
        const Point tile =
            meadowTile(3 + step++ % 9 * 4, 10); // a tile alone is free there, which takes longest
        dragged->setTilePos(static_cast<int>(tile.x), static_cast<int>(tile.y));
        benchmark::DoNotOptimize(farm.map->getMap()->children().data());
    }
}
BENCHMARK(dragAnObject)->ArgName("side")->Arg(1)->Arg(4)->Unit(benchmark::kMicrosecond);

} // namespace
