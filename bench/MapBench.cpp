// Paths and searches on the real map, crowded with 1,000 objects.
#include "Data/DataMgr.h"
#include "Map/MapLayer.h"
#include "MapObjects/MapObject.h"
#include "bench/meadow.h"
#include "engine/Engine.h"
#include "engine/Files.h"
#include "engine/View.h"
#include "tests/Folders.h"

#include <benchmark/benchmark.h>

namespace {

// Lays out a farm on the map and times path finding and lookups of objects on it. Farm resets the
// engine, sets the folders, makes the map and puts things on meadow tiles. measurePath then
// searches between two corners just outside the meadow and reports an error if the outcome is not
// the one the layout calls for. Each benchmark builds a Farm of its own.
constexpr int kObjects = 1000;

Point meadowTile(int right, int left)
{
    return {static_cast<float>(meadow::x(right, left)), static_cast<float>(meadow::y(right, left))};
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
        for (int right = 0; right < meadow::kLength; ++right)
            for (int left = 0; left < meadow::kWidth && right % 4 != 3 && m_count < objects; ++left)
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
        // Ids start at 1 and follow the order of placing, so findByIdAndByTile can ask for the
        // last object by the number of objects.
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
const Point kBottomCorner = meadowTile(meadow::kLength, meadow::kWidth);

void measurePath(benchmark::State& state, MapLayer& map, Point from, Point to, bool exists,
                 bool afterChange = false)
{
    TileList path;
    for (auto _ : state) {
        // Emptied each time, so that the counter below shows the length of one path and not of all
        // together.
        path.clear();
        // This is inside the timed loop, so these runs show the terrain and the search together.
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
    // The two things stand on the tiles one step before the goal, one along each direction, and so
    // cut the corner off from the meadow.
    farm.put(meadowTile(meadow::kLength - 1, meadow::kWidth), 1);
    farm.put(meadowTile(meadow::kLength, meadow::kWidth - 1), 1);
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

} // namespace
