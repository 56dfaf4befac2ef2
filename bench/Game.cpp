/*
 * Builds a whole game with its server for one benchmark, on a held clock and a fixed seed so that
 * runs are alike, and takes it down again. Changes to the player are made in the server's world
 * and reach the game with the next fetch. The journeys build on each other: a fetch runs frames
 * until the farm is built, and the wait after it lasts until the loading is over.
 */
#include "bench/Game.h"

#include "Base/EnvMgr.h"
#include "Comm/Comm.h"
#include "Farm/Stage.h"
#include "Map/MapLayer.h"
#include "bench/FewPixels.h"
#include "bench/Stopwatch.h"
#include "engine/Clock.h"
#include "engine/Engine.h"
#include "engine/Errand.h"
#include "engine/Files.h"
#include "engine/View.h"
#include "host/PlayScript.h"
#include "host/Playing.h"
#include "server/GameServer.h"
#include "tests/Folders.h"

namespace {

constexpr Size kFrame{1136, 640};
constexpr double kPatience = 30;

host::Options optionsFor(const char* farm, const std::string& folder)
{
    host::Options options;
    options.frame = kFrame;
    options.language = "en";
    options.permission = "granted";
    options.farm = farm;
    options.dataFolder = folder;
    return options;
}

} // namespace

Game::Game(benchmark::State& state, Pixels pixels, const char* farm, const std::string& sampleData)
    : m_state(state),
      m_phone(optionsFor(farm, m_folder.path), {.data = sampleData, .packs = "none"}),
      m_surface(pixels == kAllPixels ? Surface::offScreen(kFrame) : std::make_unique<FewPixels>(kFrame))
{
    Files::setPackagePath(packageFolder());
    Clock::hold(1'700'000'000'000'000);
    Random::seed(1);
    View::setFrameSize(kFrame);
    Surface::attach(m_surface.get());
    if (!m_phone.enterFarm() || !host::Phone::settle())
        throw std::runtime_error("The farm does not open.");
}

Game::~Game()
{
    // The surface is detached while it still exists, for it is a member and goes after this body.
    Surface::attach(nullptr);
    m_phone.endGame();
    m_phone.stopServer();
    // Asked only when game and server have ended, so that faults during the shutdown fail the
    // benchmark too.
    if (const std::string faults = m_faults.verdict(); !faults.empty())
        m_state.SkipWithError(faults.c_str());
    Clock::runFreely();
    View::setPixelFactor(1);
    Files::setSearchPaths({""});
}

std::int64_t Game::me()
{
    return EnvMgr::instance()->userId;
}

MapLayer& Game::map()
{
    return *Stage::g_stage->mapLayer();
}

bool Game::play(std::string_view commands)
{
    host::PlayScript script(m_folder.path, &m_phone, &m_faults);
    if (script.play(commands))
        return true;
    m_state.SkipWithError(script.fault().c_str());
    return false;
}

void Game::changePlayer(const std::function<void(server::Player)>& change)
{
    // The change runs inside the server's use, which hands out the world, so it should not keep
    // the player beyond the call.
    server().use([&](server::World& world) { change(world.player(me())); });
}

double Game::fetchFarm(std::int64_t user)
{
    double milliseconds = 0;
    // The request is made once, in the head of the loop; frames then run until its flag is
    // cleared.
    for (Comm::instance()->getUserHome(user, false); Comm::instance()->m_userHomeRequested;) {
        // The wait comes before the watch starts, so that only the frames are counted and not the
        // server's time.
        Errand::waitForAll(kPatience);
        auto watch = Stopwatch::ofWallClock();
        Engine::frame();
        milliseconds += watch.lap();
    }
    return milliseconds;
}

void Game::waitUntilShown()
{
    host::playing::until([] { return !Stage::g_stage->isLoading(); }, kPatience);
}

void Game::goTo(std::int64_t user)
{
    fetchFarm(user);
    waitUntilShown();
}

void Game::look(float zoom)
{
    // The map has a first zoom of its own, which has to be over before another is set.
    host::playing::until([] { return map().m_defaultZoomDone; }, kPatience);
    map().setZoom(zoom);
    map().centerToNode(map().getObjectPosOnLayer(map().centerOfTile({24, 54})), {}, 0, 0);
    host::Phone::settle();
    host::playing::wait(2); // what the first look costs has a benchmark of its own
}
