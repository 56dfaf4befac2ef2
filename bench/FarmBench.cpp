// The whole game on a busy farm: ground, HUD and texts, 1,000 objects from the server, and 60 people who walk
// among them. MapBench.cpp has the paths across the map.
#include "Base/EnvMgr.h"
#include "Comm/Comm.h"
#include "Farm/Stage.h"
#include "Map/Actor.h"
#include "Map/MapCamera.h"
#include "Map/MapLayer.h"
#include "Map/TiledMap.h"
#include "bench/BareLoop.h"
#include "engine/Clock.h"
#include "engine/Engine.h"
#include "engine/Errand.h"
#include "engine/Files.h"
#include "engine/Log.h"
#include "engine/Player.h"
#include "engine/View.h"
#include "host/Phone.h"
#include "host/Playing.h"
#include "server/GameServer.h"
#include "tests/Folders.h"
#include "tests/heapBytes.h"

#include <benchmark/benchmark.h>

#include <ctime>
#include <filesystem>
#include <set>

#include <unistd.h>

namespace {

namespace playing = host::playing;

constexpr Size kFrame{1136, 640};
constexpr Size kFewPixels{16, 9};
constexpr std::size_t kObjects = 1000;
constexpr int kWalkers = 60;
constexpr int kFrames = 300;
constexpr double kPatience = 30;
constexpr int kMeadowLength = 44, kMeadowWidth = 32;

class Stopwatch
{
public:
    explicit Stopwatch(clockid_t clock = CLOCK_MONOTONIC) : m_clock(clock) { lap(); }

    /// Seconds since it was made, or asked last.
    double lap()
    {
        timespec time{};
        clock_gettime(m_clock, &time);
        const double now = static_cast<double>(time.tv_sec) + static_cast<double>(time.tv_nsec) / 1e9;
        return now - std::exchange(m_start, now);
    }

private:
    clockid_t m_clock;
    double m_start = 0;
};

/// Strolls from tile to tile, as the residents do.
class Stroller : public Actor
{
public:
    void setOut(MapLayer& map)
    {
        m_tile = map.getRandomAllowableTilePos(kResidentMask);
        setPosition(map.centerOfTile(m_tile));
        map.addObject(this);
        animationManager()->run("walk");
        scheduleUpdate();
    }
    void update(float) override
    {
        resetZOrder();
        if (hasPath())
            return;
        const MapLayer& map = *Stage::g_stage->mapLayer();
        const Point next = map.getNextAllowableTilePos(kResidentMask, static_cast<int>(m_tile.x),
                                                       static_cast<int>(m_tile.y), m_direction);
        m_tile = next == kNoTile ? m_tile : next;
        insertPath({.m_targetPos = map.centerOfTile(m_tile), .m_speed = 40, .m_delay = 0.1f});
        startPath();
    }

private:
    Point m_tile;
    IsometricMapUtil::DIRECTION m_direction = IsometricMapUtil::DOWN_RIGHT;
};

/// The grown farm with its land cleared, and the gaps filled with streets and what lies between them.
void crowd(server::Player player)
{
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
    for (const char* plot : {"map_expand_10", "map_expand_11", "map_expand_12"})
        for (const server::Id id : farm.objects().idsWith("object_id", kindOf(plot)))
            farm.remove(id);
    std::set<server::Tile> taken;
    std::size_t count = 0;
    for (const server::PlacedObject& object : farm.objects().all()) {
        for (const server::Tile tile :
             ground.tilesUnder(data.object(object.kind), {object.x, object.y}, object.isFlipped))
            taken.insert(tile);
        count += object.pasture == 0;
    }

    for (int step = 0; step < kMeadowLength * kMeadowWidth && count < kObjects; ++step) {
        const int right = kMeadowLength - 1 - step / kMeadowWidth, left = step % kMeadowWidth;
        server::PlacedObject object{.id = player.nextClientId(),
                                    .kind = kindOf(kRows[static_cast<std::size_t>(right) % std::size(kRows)]),
                                    .placedAt = now,
                                    .x = 21 + ((right - left) >> 1),
                                    .y = 16 + right + left};
        if (!ground.isOpen({object.x, object.y}) || taken.contains({object.x, object.y}))
            continue;
        if (object.kind == kindOf("field"))
            object.queue = {{.id = object.id + 1,
                             .object = object.id,
                             .item = wheat,
                             .queuedAt = now,
                             .startsAt = now,
                             .endsAt = now + 60 * left}};
        player.noteClientId(farm.place(object).id + 1);
        ++count;
    }
}

/// The player stands on the small farm of a newcomer, and the server holds the busy one for him.
class Game
{
public:
    explicit Game(Size pixels) : m_phone(options(), {.packs = "none"}), m_surface(Surface::offScreen(pixels))
    {
        Log::setEcho(false);
        Files::setPackagePath(packageFolder());
        Clock::hold(1'700'000'000'000'000);
        Random::seed(1);
        if (!m_phone.enterFarm() || !host::Phone::settle())
            throw std::runtime_error("The farm does not open.");
        m_phone.server()->use([](server::World& world) { crowd(world.player(me())); });
        Surface::attach(m_surface.get());
        playing::frame();
    }
    ~Game()
    {
        Surface::attach(nullptr);
        m_phone.endGame();
        m_phone.stopServer();
        Clock::runFreely();
        View::setPixelFactor(1);
        Files::setSearchPaths({""});
        std::filesystem::remove_all(m_phone.options.dataFolder);
    }

    static std::int64_t me() { return EnvMgr::instance()->userId; }
    static MapLayer& map() { return *Stage::g_stage->mapLayer(); }
    Surface& surface() { return *m_surface; }

    /// Answers the seconds of the frame that built the farm from its reply, behind the loading screen.
    static double fetchFarm(std::int64_t user)
    {
        double seconds = 0;
        for (Comm::instance()->getUserHome(user, false); Comm::instance()->m_userHomeRequested;) {
            Errand::waitForAll(kPatience);
            Stopwatch watch;
            Engine::frame();
            seconds = watch.lap();
        }
        return seconds;
    }
    static void waitUntilShown()
    {
        playing::until([] { return !Stage::g_stage->isLoading(); }, kPatience);
    }
    static void visitUncle()
    {
        fetchFarm(EnvMgr::kUncleId);
        waitUntilShown();
    }
    static void comeHome()
    {
        constexpr const char* kPeople[] = {"mina", "finn",   "kofi",  "yuna", "uncle",
                                           "olga", "pierre", "lotte", "nils"};
        fetchFarm(me());
        for (int n = 0; n < kWalkers; ++n)
            Actor::load<Stroller>(kPeople[n % std::ssize(kPeople)])->setOut(map());
        waitUntilShown();
    }

    /// At the middle of the meadow.
    static void look(float zoom)
    {
        map().setZoom(zoom);
        map().centerToNode(map().getObjectPosOnLayer(map().centerOfTile({24, 54})), {}, 0, 0);
        host::Phone::settle();
    }

private:
    static host::Options options()
    {
        host::Options options;
        options.frame = kFrame;
        options.language = "en";
        options.permission = "granted";
        options.farm = "settled";
        options.dataFolder =
            std::filesystem::temp_directory_path() / ("farm-bench-" + std::to_string(getpid()));
        return options;
    }

    host::Phone m_phone;
    std::unique_ptr<Surface> m_surface;
};

void countWhatIsThere(benchmark::State& state)
{
    const std::size_t objects = Game::map().getMapObjects().size();
    state.counters["objects"] = static_cast<double>(objects);
    if (objects < kObjects)
        state.SkipWithError("the farm is not as busy as meant");
}

void countWhatIsDrawn(benchmark::State& state)
{
    countWhatIsThere(state);
    state.counters["quads"] = Renderer::instance().statistics().quads;
    state.counters["calls"] = Renderer::instance().statistics().drawCalls;
}

// --- Frames ------------------------------------------------------------------------------------------------

/// What the main thread does, in the column CPU: the pixels are too few to matter. Aim: 2 ms.
void farmUpdateAndSubmit(benchmark::State& state, float zoom)
{
    const Game game(kFewPixels);
    Game::comeHome();
    Game::look(zoom);
    for (auto _ : state)
        Engine::frame();
    countWhatIsDrawn(state);
}
BENCHMARK_CAPTURE(farmUpdateAndSubmit, near, MapCamera::kDefaultZoom)
    ->Iterations(4 * kFrames)
    ->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(farmUpdateAndSubmit, far, MapCamera::kFarZoom)
    ->Iterations(4 * kFrames)
    ->Unit(benchmark::kMillisecond);

/// Aim: 1.2 times the bare loop.
void farmWholeFrame(benchmark::State& state, float zoom)
{
    Game game(kFrame);
    Game::comeHome();
    Game::look(zoom);
    double whole = 0;
    for (auto _ : state) {
        Stopwatch watch;
        Engine::frame();
        whole += watch.lap();
    }
    countWhatIsDrawn(state);

    const BareLoop loop(game.surface());
    loop.draw();
    Stopwatch watch;
    for (int frame = 0; frame < kFrames; ++frame)
        loop.draw();
    const double bare = watch.lap();
    state.counters["bare_ms"] = 1000 * bare / kFrames;
    state.counters["times_bare"] = whole / bare;
    if (loop.difference() > 1)
        state.SkipWithError("the bare loop draws another picture");
}
BENCHMARK_CAPTURE(farmWholeFrame, near, MapCamera::kDefaultZoom)
    ->Iterations(kFrames)
    ->Unit(benchmark::kMillisecond)
    ->UseRealTime();
BENCHMARK_CAPTURE(farmWholeFrame, far, MapCamera::kFarZoom)
    ->Iterations(kFrames)
    ->Unit(benchmark::kMillisecond)
    ->UseRealTime();

/// The longest frame while the player sees his farm for the first time, near and far. Aim: 33 ms.
void farmFirstPanAndZoom(benchmark::State& state)
{
    const Game game(kFrame);
    Game::comeHome();
    host::Phone::settle();
    const Point middle = MapCamera::screenCenter();
    for (auto _ : state) {
        Stopwatch watch;
        Stopwatch work(CLOCK_THREAD_CPUTIME_ID);
        double longest = 0, longestWork = 0;
        const auto afterFrame = [&] {
            longest = std::max(longest, watch.lap());
            longestWork = std::max(longestWork, work.lap());
        };
        playing::setWatcher(afterFrame, false);
        for (const float spread : {1.f, 4.f, 0.05f}) {
            playing::pinch(middle, spread, 0.5);
            for (const Point way : {Point{200, -100}, {100, -100}, {-200, -100}, {-200, 100}, {0, 100}}) {
                playing::drag(middle, middle + way, 0.25);
                playing::wait(0.5);
            }
        }
        playing::setWatcher({}, false);
        state.SetIterationTime(longest);
        state.counters["without_waiting_ms"] = 1000 * longestWork; // for the drawing threads
    }
    countWhatIsThere(state);
    if (Game::map().getMapScale() > MapCamera::kFarZoom)
        state.SkipWithError("the map has not followed the fingers");
}
BENCHMARK(farmFirstPanAndZoom)->Iterations(1)->Unit(benchmark::kMillisecond)->UseManualTime();

// --- From farm to farm -------------------------------------------------------------------------------------

/// The first time, most kinds are read from their files. Aim: 150 ms.
void farmBuiltFromItsReply(benchmark::State& state, bool first)
{
    const Game game(kFewPixels);
    Surface::attach(nullptr);
    if (!first)
        Game::comeHome();
    for (auto _ : state) {
        if (!first)
            Game::visitUncle();
        state.SetIterationTime(Game::fetchFarm(Game::me()));
    }
    countWhatIsThere(state);
}
BENCHMARK_CAPTURE(farmBuiltFromItsReply, first, true)
    ->Iterations(1)
    ->Unit(benchmark::kMillisecond)
    ->UseManualTime();
BENCHMARK_CAPTURE(farmBuiltFromItsReply, again, false)
    ->Iterations(10)
    ->Unit(benchmark::kMillisecond)
    ->UseManualTime();

/// The heap is the server's and the graphics library's too.
void farmVisitAndReturn(benchmark::State& state)
{
    const Game game(kFewPixels);
    const auto travel = [] {
        Game::visitUncle();
        Game::comeHome();
        host::Phone::settle();
    };
    for (int round = 0; round < 20; ++round) // until logs and caches are full
        travel();
    const std::int64_t before = heapBytes();
    for (auto _ : state)
        travel();
    state.counters["heap_kB"] = static_cast<double>(before) / 1000;
    state.counters["grown_kB"] = static_cast<double>(heapBytes() - before) / 1000;
    if (!heapBytesAreExact())
        state.SetLabel("with the freed blocks that threads keep");
}
BENCHMARK(farmVisitAndReturn)->Iterations(100)->Unit(benchmark::kMillisecond);

} // namespace
