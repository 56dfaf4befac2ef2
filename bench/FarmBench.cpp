// The whole game on a busy farm: ground, HUD and texts, 1,000 objects from the server, and 60 people who walk
// among them. MapBench.cpp has the paths across the map.
#include "Base/EnvMgr.h"
#include "Data/DataMgr.h"
#include "Data/Object.h"
#include "Farm/Stage.h"
#include "Map/Actor.h"
#include "Map/MapCamera.h"
#include "Map/MapLayer.h"
#include "Map/TiledMap.h"
#include "MapObjects/MapObject.h"
#include "Progress/newLevels.h"
#include "bench/BareLoop.h"
#include "bench/Frames.h"
#include "bench/Game.h"
#include "bench/meadow.h"
#include "engine/Engine.h"
#include "engine/Player.h"
#include "host/Playing.h"
#include "server/World.h"
#include "tests/heapBytes.h"

#include <set>

namespace {

namespace playing = host::playing;

// The crowd fills the farm up to this number, and countWhatIsThere fails a benchmark that finds
// fewer.
constexpr std::size_t kObjects = 1000;
constexpr int kWalkers = 60;
constexpr int kFrames = 300;

/// Strolls from tile to tile, as the residents do.
class Stroller : public Actor
{
public:
    void setOut(MapLayer& map)
    {
        // The tile has to be known before the first update, which looks for a neighbour of it.
        m_tile = map.getRandomAllowableTilePos(kResidentMask);
        setPosition(map.centerOfTile(m_tile));
        map.addObject(this);
        animationManager()->run("walk");
        scheduleUpdate();
    }
    void update(float) override
    {
        // Done in each frame, even in the middle of a path, because what he passes in front of or
        // behind changes as he moves.
        resetZOrder();
        if (hasPath())
            return;
        const MapLayer& map = *Stage::g_stage->mapLayer();
        const Point next = map.getNextAllowableTilePos(kResidentMask, static_cast<int>(m_tile.x),
                                                       static_cast<int>(m_tile.y), m_direction);
        // With no way on he keeps his tile: the path then leads to where he stands, and he looks
        // again once it is over.
        m_tile = next == kNoTile ? m_tile : next;
        insertPath({.m_targetPos = map.centerOfTile(m_tile), .m_speed = 40, .m_delay = 0.1f});
        startPath();
    }

private:
    // The tile he stands on or is walking to, set before the path to it begins.
    Point m_tile;
    IsometricMapUtil::DIRECTION m_direction = IsometricMapUtil::DOWN_RIGHT;
};

/// The grown farm with its land cleared, and the gaps filled with streets and what lies between them.
void crowd(server::Player player)
{
    // One kind for each row across the meadow, repeated after eight: row 9 has index 1 and becomes
    // a field, row 11 a fence.
    constexpr const char* kRows[] = {"deco_link_road_stone", "field",           "field",
                                     "deco_link_fence",      "deco_obj_tulips", "deco_link_road_stone",
                                     "apple_tree",           "deco_obj_bench"};
    const server::MasterData& data = player.world().data();
    const auto kindOf = [&](const char* code) {
        return json::number(data.row("base/object", "object_code", code), "object_id");
    };
    const int wheat = json::number(data.row("base/item", "item_code", "wheat"), "item_id");
    const server::Ground& ground = player.world().ground();
    const server::Time now = player.world().now();

    player.become("grown");
    const server::Farm farm = player.farm();
    // These go before the taken tiles are gathered, so that the ground under them counts as free.
    for (const char* plot : {"map_expand_10", "map_expand_11", "map_expand_12"})
        for (const server::Id id : farm.objects().idsWith("object_id", kindOf(plot)))
            farm.remove(id);
    std::set<server::Tile> taken;
    std::size_t count = 0;
    for (const server::PlacedObject& object : farm.objects().all()) {
        // An object may cover several tiles, and others when it is flipped, so its own x and y
        // would not do.
        for (const server::Tile tile :
             ground.tilesUnder(data.object(object.kind).uiFile, {object.x, object.y}, object.isFlipped))
            taken.insert(tile);
        // Objects in a pasture cover their tiles, but do not count towards the thousand.
        count += object.pasture == 0;
    }

    // Ends at the thousandth object or at the last tile of the meadow, whichever comes first;
    // countWhatIsThere notices if the room was too small.
    for (int step = 0; step < meadow::kLength * meadow::kWidth && count < kObjects; ++step) {
        // Goes row by row from the far end. If kWidth were 10, step 23 would give left 3 in the
        // third row from the end, right = kLength - 3.
        const int right = meadow::kLength - 1 - step / meadow::kWidth, left = step % meadow::kWidth;
        server::PlacedObject object{.id = player.nextClientId(),
                                    .kind = kindOf(kRows[static_cast<std::size_t>(right) % std::size(kRows)]),
                                    .placedAt = now,
                                    .x = meadow::x(right, left),
                                    .y = meadow::y(right, left)};
        // Tiles that are closed or already covered are passed over and do not count, so the loop
        // goes on for longer instead.
        if (!ground.isOpen({object.x, object.y}) || taken.contains({object.x, object.y}))
            continue;
        // A field gets wheat that ends 60 later for each tile to the left: at once where left is
        // 0, 300 after now where it is 5. So the fields are at different stages.
        if (object.kind == kindOf("field"))
            object.queue = {{.id = object.id + 1,
                             .object = object.id,
                             .item = wheat,
                             .queuedAt = now,
                             .startsAt = now,
                             .endsAt = now + 60 * left}};
        // The id after the object's is noted, not the object's own, because the queue entry of a
        // field uses it.
        player.noteClientId(farm.place(object).id + 1);
        ++count;
    }
}

/// The player stands on the small farm of a newcomer, and the server holds the busy one for him.
class BusyFarm : public Game
{
public:
    BusyFarm(benchmark::State& state, Pixels pixels) : Game(state, pixels, "settled") { changePlayer(crowd); }

    // The walkers come after the fetch, because they need the map that it builds. Each return to
    // the farm therefore has to set them out again.
    static void comeHome()
    {
        constexpr const char* kPeople[] = {"mina", "finn",   "kofi",  "yuna", "uncle",
                                           "olga", "pierre", "lotte", "nils"};
        forgetToldLevels(false); // no notices for the 37 levels since the small farm
        fetchFarm(me());
        // The nine names take turns: 60 is 6 * 9 + 6, so the first six have seven walkers each and
        // the last three have six.
        for (int n = 0; n < kWalkers; ++n)
            Actor::load<Stroller>(kPeople[n % std::ssize(kPeople)])->setOut(map());
        waitUntilShown();
    }
};

// Called after the measurement, on the player's own farm. A farm with too few objects would give
// fine figures that mean nothing, so it fails.
void countWhatIsThere(benchmark::State& state)
{
    const std::size_t objects = Game::map().getMapObjects().size();
    state.counters["objects"] = static_cast<double>(objects);
    if (objects < kObjects)
        state.SkipWithError("the farm is not as busy as meant");
}

// Reads the statistics of the renderer, so frames with the wanted view have to be drawn before it.
void countWhatIsDrawn(benchmark::State& state)
{
    countWhatIsThere(state);
    state.counters["quads"] = Renderer::instance().statistics().quads;
    state.counters["calls"] = Renderer::instance().statistics().drawCalls;
}

// --- Frames ------------------------------------------------------------------------------------------------

void farmUpdateAndSubmit(benchmark::State& state, float zoom)
{
    // Few pixels, since only the work of the main thread is wanted here and not the filling.
    const BusyFarm farm(state, Game::kFewPixels);
    farm.comeHome();
    farm.look(zoom);
    // One iteration averages over 4 * 300 = 1,200 frames.
    for (auto _ : state)
        state.counters["work_ms"] = workPerFrame(4 * kFrames);
    countWhatIsDrawn(state);
}
BENCHMARK_CAPTURE(farmUpdateAndSubmit, near, MapLayer::kZooms.usual)->Apply(once);
BENCHMARK_CAPTURE(farmUpdateAndSubmit, far, MapLayer::kZooms.far)->Apply(once);

/// The two take turns, so that what else the machine does slows both alike.
void farmWholeFrame(benchmark::State& state, float zoom)
{
    constexpr int kTurns = 10;
    BusyFarm farm(state, Game::kAllPixels);
    farm.comeHome();
    farm.look(zoom);
    // Made only when the view is set, for it has to draw the same picture as the game; the check
    // at the end holds it to that.
    const BareLoop loop(farm.surface());
    // Divides by all the frames and not by those of one turn, so that the ten turns add up to the
    // mean. At 8 ms a frame, a turn of 30 frames gives 240 / 300 = 0.8, and ten give 8.
    const auto turnOf = [](const auto& frame) {
        frame(); // the other one has filled the caches
        auto watch = Stopwatch::ofWallClock();
        for (int i = 0; i < kFrames / kTurns; ++i)
            frame();
        return watch.lap() / kFrames;
    };
    double whole = 0, bare = 0;
    for (auto _ : state)
        for (int turn = 0; turn < kTurns; ++turn) {
            whole += turnOf([] { Engine::frame(); });
            bare += turnOf([&] { loop.draw(); });
        }
    countWhatIsDrawn(state);
    state.counters["whole_ms"] = whole;
    state.counters["bare_ms"] = bare;
    state.counters["times_bare"] = whole / bare;
    // Without the same picture the ratio would compare two different jobs. A difference of 1 is
    // let pass.
    if (loop.difference() > 1)
        state.SkipWithError("the bare loop draws another picture");
}
BENCHMARK_CAPTURE(farmWholeFrame, near, MapLayer::kZooms.usual)->Apply(once);
BENCHMARK_CAPTURE(farmWholeFrame, far, MapLayer::kZooms.far)->Apply(once);

/// The player sees his farm for the first time, near and far.
void farmFirstPanAndZoom(benchmark::State& state)
{
    const BusyFarm farm(state, Game::kAllPixels);
    farm.comeHome();
    const Point middle = MapCamera::screenCenter();
    for (auto _ : state) {
        const LongestFrame longest(state);
        // The first pinch leaves the zoom as it is, the second spreads the fingers and the third
        // closes them; each is followed by five drags from the middle.
        for (const float spread : {1.f, 4.f, 0.05f}) {
            playing::pinch(middle, spread, 0.5);
            for (const Point way : {Point{200, -100}, {100, -100}, {-200, -100}, {-200, 100}, {0, 100}}) {
                playing::drag(middle, middle + way, 0.25);
                playing::wait(0.5);
            }
        }
    }
    countWhatIsThere(state);
    // The last pinch closes the fingers to a twentieth, which has to bring the map to the far zoom
    // or beyond. Otherwise the gestures went astray.
    if (farm.map().getMapScale() > MapLayer::kZooms.far)
        state.SkipWithError("the map has not followed the fingers");
}
BENCHMARK(farmFirstPanAndZoom)->Apply(once);

/// The bakery is picked up, and comes to another tile in each frame.
void farmDragAnObject(benchmark::State& state)
{
    BusyFarm farm(state, Game::kFewPixels);
    farm.comeHome();
    farm.look(MapLayer::kZooms.usual);
    if (!farm.play("look object:bakery\n wait 1"))
        return;
    // Measured with the bakery in view but not yet lifted, so that the difference is the cost of
    // dragging alone.
    const double atRest = workPerFrame(kFrames);
    if (!farm.play("press object:bakery\n wait 2"))
        return;
    const MapObject* bakery = farm.map().getMapObjectByObjectId(DataMgr::instance()->getObject("bakery")->id);
    int moves = 0;
    for (auto _ : state) {
        auto work = Stopwatch::ofOwnWork();
        for (int frame = 0; frame < kFrames; ++frame) {
            const Point before = bakery->tilePos();
            // The finger goes through -100, -60, -20, 20, 60 and 100 beside the middle and jumps
            // back, so it is at least 40 away from its last place in each frame.
            playing::move(MapCamera::screenCenter() + Point{static_cast<float>(frame % 6 * 40 - 100), 0}, 0);
            moves += bakery->tilePos() != before;
        }
        state.counters["added_ms"] = work.lap() / kFrames - atRest;
    }
    playing::release();
    state.counters["at_rest_ms"] = atRest;
    countWhatIsThere(state);
    // One frame without a move is forgiven, such as a first one that finds the bakery already
    // under the finger.
    if (moves < kFrames - 1)
        state.SkipWithError("it has not followed the finger");
}
BENCHMARK(farmDragAnObject)->Apply(once);

// --- From farm to farm -------------------------------------------------------------------------------------

/// The first time, most kinds are read from their files.
void farmBuiltFromItsReply(benchmark::State& state)
{
    constexpr int kReturns = 10;
    const BusyFarm farm(state, Game::kFewPixels);
    for (auto _ : state) {
        // Has to stay the first fetch of the busy farm, since the later ones find the kinds
        // already read.
        state.counters["first_ms"] = farm.fetchFarm(farm.me());
        for (int round = 0; round < kReturns; ++round) {
            // The fetch ends behind the loading screen, so the farm has to come into view before
            // the next journey.
            farm.waitUntilShown();
            farm.goTo(EnvMgr::kUncleId);
            // Each return adds a tenth of its time, so the sum is the mean of the ten. The way to
            // the uncle is not counted.
            state.counters["again_ms"] += farm.fetchFarm(farm.me()) / kReturns;
        }
    }
    countWhatIsThere(state);
}
BENCHMARK(farmBuiltFromItsReply)->Apply(once);

/// The heap is the server's and the graphics library's too.
void farmVisitAndReturn(benchmark::State& state)
{
    const BusyFarm farm(state, Game::kFewPixels);
    // Settles at the end of each trip, so that no transfer still under way is counted as heap.
    const auto travel = [&] {
        farm.goTo(EnvMgr::kUncleId);
        farm.comeHome();
        host::Phone::settle();
    };
    for (int round = 0; round < 20; ++round) // until logs and caches are full
        travel();
    const auto before = static_cast<double>(heapBytes());
    for (auto _ : state)
        travel();
    // The growth over all the iterations together, not for one trip: 100 trips that leave 1,000
    // bytes each show as 100 kB.
    const double grown = static_cast<double>(heapBytes()) - before;
    state.counters["grown_kB"] = grown / 1000;
    state.counters["grown_percent"] = 100 * grown / before;
    // Where the heap cannot be read exactly, the label warns that some of the growth may be no
    // loss.
    if (!heapBytesAreExact())
        state.SetLabel("with the freed blocks that threads keep");
}
BENCHMARK(farmVisitAndReturn)->Iterations(100)->Unit(benchmark::kMillisecond);

} // namespace
