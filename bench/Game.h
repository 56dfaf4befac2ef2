// The whole game on a phone of its own beside its server, on the test clock. It stands on the player's farm
// and draws every frame. A fault that it reports meanwhile fails the benchmark.
#pragma once

#include "bench/ScratchFolder.h"
#include "engine/Surface.h"
#include "host/FaultWatch.h"
#include "host/Phone.h"
#include "server/Player.h"

#include <benchmark/benchmark.h>

#include <functional>

class MapLayer;

class Game
{
public:
    enum Pixels
    {
        kAllPixels,
        kFewPixels ///< see FewPixels.h
    };

    Game(benchmark::State& state, Pixels pixels, const char* farm = "grown",
         const std::string& sampleData = server::sampleDataFolder());
    ~Game();

    static std::int64_t me();
    static MapLayer& map();
    engine::Surface& surface() { return *m_surface; }
    server::GameServer& server() { return *m_phone.server(); }

    /// Commands of PlayScript.h. One that fails fails the benchmark.
    bool play(std::string_view commands);
    /// The game learns of it when it next fetches his farm.
    void changePlayer(const std::function<void(server::Player)>& change);
    /// Answers the milliseconds of the frames from the request until the farm is built, behind the loading
    /// screen.
    static double fetchFarm(std::int64_t user);
    static void waitUntilShown();
    /// Both.
    static void goTo(std::int64_t user);
    /// At the middle of the meadow.
    static void look(float zoom);

private:
    benchmark::State& m_state;
    ScratchFolder m_folder{"game"};
    host::FaultWatch m_faults;
    host::Phone m_phone;
    std::unique_ptr<engine::Surface> m_surface;
};

/// For benchmarks that play a scene through and tell their figures in counters.
inline void once(benchmark::internal::Benchmark* benchmark)
{
    benchmark->Iterations(1)->Unit(benchmark::kMillisecond);
}
