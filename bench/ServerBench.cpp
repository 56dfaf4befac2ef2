// The game server without its transfers: from the text of a request to that of its reply, disk included.
#include "engine/Log.h"
#include "server/GameServer.h"

#include <benchmark/benchmark.h>

#include <filesystem>

#include <unistd.h>

namespace {

namespace fs = std::filesystem;
using namespace server;

constexpr int kObjects = 500;
constexpr int kField = 500001;

/// As much as a purchase takes. An older field makes room, so that the farm keeps its size.
void replaceField(const Call& call)
{
    const Farm farm = call.player.farm();
    const MasterData& data = call.world.data();
    const Prices prices = data.makePrices(data.object(kField), farm.placed(kField));
    call.player.pay(prices);
    const Id id = call.player.nextClientId();
    farm.place({.id = id, .kind = kField, .placedAt = call.world.now()});
    farm.remove(id - 1);
    call.player.credit(prices);
}

const AddActions kActions{once("bench_replace_field", replaceField)};

std::string emptyFolder()
{
    const fs::path path = fs::temp_directory_path() / ("server-bench-" + std::to_string(getpid()));
    fs::remove_all(path);
    return path;
}

/// So many players with large farms. The last one plays.
class Village
{
public:
    explicit Village(std::int64_t players)
    {
        engine::Log::setEcho(false);
        m_server.setFirstFarm("settled"); // a newcomer cannot pay for a field among so many
        for (int i = 0; i < players; ++i) {
            m_cookies = {{"user_token", std::to_string(i) + ".secret.1"}};
            Json::Value reply;
            json::parse(m_server.reply("login_guest_new", "{}", m_cookies), reply);
            m_player = reply["result"]["data"]["user_id"].asInt64();
            m_server.use([&](World& world) {
                const Player player = world.player(m_player);
                for (auto count = player.farm().objects().ids().size(); count < kObjects; ++count)
                    player.farm().place(
                        {.id = player.nextClientId(), .kind = kField, .placedAt = world.now()});
            });
        }
    }
    ~Village() { fs::remove_all(m_folder); }

    void repeat(benchmark::State& state, const char* action)
    {
        Json::Value body = record({{"login_id", m_player}});
        body["user_list"].append(m_player);
        std::int64_t serial = 0;
        for (auto _ : state) {
            body["serial"] = ++serial;
            benchmark::DoNotOptimize(m_server.reply(action, json::compact(body), m_cookies));
        }
        for (const Refused& refused : m_server.takeRefusals())
            state.SkipWithError(refused.message.c_str());
    }

private:
    std::string m_folder = emptyFolder();
    GameServer m_server{m_folder};
    Cookies m_cookies;
    Id m_player = 0;
};

void ServerAction(benchmark::State& state)
{
    Village(state.range(0)).repeat(state, "bench_replace_field");
}

void ServerHome(benchmark::State& state)
{
    Village(state.range(0)).repeat(state, "user_home_get");
}

void ServerFirstStart(benchmark::State& state)
{
    for (auto _ : state)
        const Village village(0);
}

BENCHMARK(ServerAction)
    ->ArgName("players")
    ->Arg(1)
    ->Arg(100)
    ->Iterations(500)
    ->UseRealTime()
    ->Unit(benchmark::kMillisecond);
BENCHMARK(ServerHome)
    ->ArgName("players")
    ->Arg(1)
    ->Arg(100)
    ->Iterations(50)
    ->UseRealTime()
    ->Unit(benchmark::kMillisecond);
BENCHMARK(ServerFirstStart)->UseRealTime()->Unit(benchmark::kMillisecond);

} // namespace
