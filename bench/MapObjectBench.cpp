// What it costs to make a thousand map objects from their records, and to keep them while they rest or work,
// and to drag one over the others.
#include "Base/EnvMgr.h"
#include "Base/STR.h"
#include "Data/DataMgr.h"
#include "Data/Object.h"
#include "Farm/Stage.h"
#include "Map/MapLayer.h"
#include "MapObjects/MapObject.h"
#include "engine/Durations.h"
#include "engine/Engine.h"
#include "engine/Files.h"
#include "engine/Json.h"
#include "engine/Log.h"
#include "engine/Player.h"
#include "engine/Scene.h"
#include "engine/Schedule.h"
#include "engine/Surface.h"
#include "tests/Folders.h"

#include <benchmark/benchmark.h>

namespace {

// Times four things with a crowded farm: making objects from records, stepping them at rest,
// stepping bakeries with running queues, and whole frames while a bakery is dragged. crowdedFarm
// looks its codes up in DataMgr, so an EmptyMap, which loads the object data, has to exist before
// it is called. EmptyMap also shows a scene with a bare map and resets the engine at its end; the
// dragging benchmark shows the stage's scene in its place.
constexpr int kObjects = 1000;
constexpr int kQueues = 500;
constexpr int kPerRow = 40;
/// Of one tile each, in runs of ten, so that the fences have neighbours to join.
constexpr const char* kCodes[] = {"deco_link_fence", "deco_obj_bench", "map_rock_01", "deco_link_road_stone",
                                  "apple_tree"};

Json::Value crowdedFarm()
{
    Json::Value farm;
    for (int n = 0; n < kObjects; ++n) {
        const int right = n % kPerRow, left = n / kPerRow + 1; // steps down from the meadow's top corner
        Json::Value& record = farm["map_objects"].append(Json::Value());
        record["client_action_id"] = n + 1;
        // The code changes every ten objects and the five come round after fifty, so 0 to 9 and 50
        // to 59 are fences. The result is used at once, so each code must be in the loaded data.
        record["object_id"] = DataMgr::instance()->getObject(kCodes[n / 10 % std::size(kCodes)])->id;
        record["reg_time"] = 1;
        // Turns the two steps into the map's staggered rows. For n = 41, right is 1 and left is 2,
        // which gives x = 41 / 2 = 20 and y = 19; the halving drops the remainder.
        record["pos_x"] = (42 + right - left) / 2;
        record["pos_y"] = 16 + right + left;
    }
    return farm;
}

struct EmptyMap
{
    EmptyMap()
    {
        Log::setEcho(false);
        Files::setPackagePath(packageFolder());
        DataMgr::instance()->setSearchPath();
        Json::Value objects;
        json::parseRelaxed(Files::read(resourcesFolder() + "/sample/base/object.json"), objects);
        DataMgr::instance()->setObjects(objects);
        map = make<MapLayer>();
        const Ref<Scene> scene = make<Scene>();
        scene->addChild(map);
        Scene::show(scene);
    }
    ~EmptyMap()
    {
        map = nullptr;
        Engine::reset();
    }

    Ref<MapLayer> map;
};

void makeMapObjects(benchmark::State& state)
{
    const EmptyMap empty;
    const Json::Value farm = crowdedFarm();
    for (auto _ : state) {
        empty.map->deserialize(farm);
        // Counting, removing and draining the pool stay out of the time, and the next round starts
        // with an empty map again.
        state.PauseTiming();
        state.counters["objects"] = static_cast<double>(empty.map->getMapObjects().size());
        empty.map->removeAllObject();
        ReleasePool::drain();
        state.ResumeTiming();
    }
}
BENCHMARK(makeMapObjects)->Unit(benchmark::kMillisecond);

void stepIdleMapObjects(benchmark::State& state)
{
    const EmptyMap empty;
    empty.map->deserialize(crowdedFarm());
    // A few frames pass first, so that what objects do only at their start is not counted.
    for (int i = 0; i < 3; ++i)
        Engine::frame();
    for (auto _ : state) {
        // Timers and players are stepped directly, which leaves out the rest of a frame.
        Scheduler::step(1.0 / 60);
        Player::stepAll(1.0 / 60);
    }
}
BENCHMARK(stepIdleMapObjects);

/// Bakeries with one loaf in the oven and two waiting. The frame in which all of them tick is the worst.
void stepRunningQueues(benchmark::State& state)
{
    const EmptyMap empty;
    Json::Value items;
    json::parseRelaxed(Files::read(resourcesFolder() + "/sample/base/item.json"), items);
    DataMgr::instance()->setItems(items);
    const std::int64_t now = EnvMgr::instance()->serverNow();

    Json::Value farm = crowdedFarm();
    // Keeps the first 500 records with their places and ids; the loop below turns each into a
    // bakery.
    farm["map_objects"].resize(kQueues);
    // The objects have the ids 1 to 1,000, so the entries begin at 1,001 and none is used twice.
    int entryId = kObjects;
    for (Json::Value& record : farm["map_objects"]) {
        record["object_id"] = DataMgr::instance()->getObject("bakery")->id;
        record["is_open"] = true;
        record["openable_time"] = record["opened_time"] = 1;
        for (int place = 0; place < 3; ++place) {
            Json::Value& entry = record["map_item_list"].append(Json::Value());
            entry["client_action_id"] = ++entryId;
            entry["item_id"] = DataMgr::instance()->getItem("bread")->id;
            entry["status"] = "REGISTERED";
            // Only the first loaf has times. Its end lies kDay ahead, so that it does not finish
            // while the steps are measured.
            entry["start_time"] = place == 0 ? now : 0;
            entry["end_time"] = place == 0 ? now + kDay : 0;
        }
    }
    empty.map->deserialize(farm);
    for (int i = 0; i < 3; ++i)
        Engine::frame();
    state.counters["queues"] = static_cast<double>(std::ranges::count_if(
        empty.map->getMapObjects(), [](MapObject* object) { return object->isScheduled("tick"); }));

    // With 60 a step is a sixtieth of a second; with 1 it is a whole second.
    const double seconds = 1.0 / static_cast<double>(state.range(0));
    for (auto _ : state) {
        Scheduler::step(seconds);
        // The runs without this show the scheduler alone, so the difference is the cost of the
        // players.
        if (state.range(1))
            Player::stepAll(seconds);
    }
}
BENCHMARK(stepRunningQueues)
    ->ArgNames({"fps", "animated"})
    ->ArgsProduct({{60, 1}, {0, 1}})
    ->Unit(benchmark::kMicrosecond);

/// Whole frames with too few pixels to matter. With 1, a bakery comes to another tile in each of them.
void dragOverCrowdedFarm(benchmark::State& state)
{
    const EmptyMap content;
    STR::setLocalLangInfo();
    Scene::show(Stage::scene());
    Stage* stage = Stage::g_stage;
    stage->initMap();
    stage->initUI();
    MapLayer* map = stage->mapLayer();
    map->deserialize(crowdedFarm());
    const auto surface = Surface::offScreen({8, 8});
    Surface::attach(surface.get());
    Engine::frame();

    // Worked out anew at each call, so it stays right when the map has been moved.
    const auto onScreen = [=](Point tile) { return map->getMap()->toWorld(map->centerOfTile(tile)); };
    map->centerToNode(onScreen({24, 48}), {}, 0, 0);
    MapObject* held = nullptr;
    if (state.range(0) != 0)
        held = stage->addMapObjectByTilePos(DataMgr::instance()->getObject("bakery"), {24, 48});
    Touch finger(0, {});
    int frame = 0;
    for (auto _ : state) {
        // The row runs from 43 to 53 and then falls back to 42: frame 11 gives 53, frame 12 gives
        // 42. The finger is thus on another tile in each frame.
        finger.moveTo(onScreen({24, static_cast<float>(42 + ++frame % 12)}));
        if (held)
            held->pbTouchMoved(&finger);
        Engine::frame();
    }
    state.counters["objects"] = static_cast<double>(map->getMapObjects().size());
    // The same sum as in the last round, but without the increment, so it names the row where the
    // finger was left.
    if (held && held->tilePos().y != static_cast<float>(42 + frame % 12))
        state.SkipWithError("it has not followed the finger");
    // Detached while the surface still exists, since attach was given a bare pointer to this local
    // one.
    Surface::attach(nullptr);
}
BENCHMARK(dragOverCrowdedFarm)->Arg(0)->Arg(1)->Unit(benchmark::kMillisecond);

} // namespace
