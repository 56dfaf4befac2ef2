// The server's answer about a ranking: many players must cost little more than few.
#include "bench/ScratchFolder.h"
#include "server/GameServer.h"
#include "server/Rankings.h"

#include <benchmark/benchmark.h>

namespace {

using namespace server;

// Calls the server object directly and times its answer to ranking_get, with 100 and with 10,000
// players. A guest logs in first, and his id and cookies serve for all later requests. The other
// players are written straight into the world with a copy of his account. Refusals are gathered by
// the server and turned into errors after the loop.
void serverRanking(benchmark::State& state)
{
    ScratchFolder folder{"rankings"};
    GameServer server{folder.path};
    server.setEvents("RANKING_ORDER_MASS");
    Cookies cookies{{"user_token", "mina.secret.1"}};
    Json::Value login;
    json::parse(server.reply("login_guest_new", "{}", cookies), login);
    const Id player = login["result"]["data"]["user_id"].asInt64();
    const auto players = state.range(0);
    server.use([&](World& world) {
        const Event event = Calendar(world).running("RANKING_ORDER_MASS").front();
        const Json::Value account = world.player(player).snapshot()["account"];
        // Starts at 1 because the guest is one of the players too.
        for (std::int64_t other = 1; other < players; ++other) {
            const Player made{world, 1'000'000 + other};
            made["account"] = account;
            made["nickname"] = "Farm " + std::to_string(other);
            made["status"]["level"] = 20;
            // Spreads the points over 1 to 5,000 in no order: other = 1 gets 2,920 and 2 gets 839.
            addPoints(made, event, 1 + other * 7919 % 5000);
        }
        addPoints(world.player(player), event, 2500); // in the middle
    });

    Json::Value body = record({{"login_id", player}});
    body["data"] = record({{"event_id", 1}, {"start", 1}, {"count", 100}});
    std::int64_t serial = 0;
    for (auto _ : state) {
        body["serial"] = ++serial;
        benchmark::DoNotOptimize(server.reply("ranking_get", json::compact(body), cookies));
    }
    for (const Refused& refused : server.takeRefusals())
        state.SkipWithError(refused.message.c_str());
}

BENCHMARK(serverRanking)
    ->ArgName("players")
    ->Arg(100)
    ->Arg(10'000)
    ->Iterations(200)
    ->UseRealTime()
    ->Unit(benchmark::kMillisecond);

} // namespace
