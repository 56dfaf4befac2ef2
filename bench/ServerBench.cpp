// The game server without its transfers, from the text of a request to that of its reply, disk included; and
// how long players wait who all come at once.
#include "bench/ScratchFolder.h"
#include "bench/Stopwatch.h"
#include "server/GameServer.h"
#include "server/Production.h"

#include <benchmark/benchmark.h>

#include <algorithm>
#include <latch>
#include <thread>
#include <vector>

#include <httplib.h>

namespace {

using namespace server;

// Times the game server inside this process. Village sets up a server in a scratch folder, with
// players whose farms are filled up to 500 objects, and plays as the last of them: repeat sends
// one action over and over, catchUp a single long request. Both hand text straight to the server
// and turn refusals into benchmark errors once the timing is over. serverManyArrive does without a
// Village and lets 200 threads connect through HTTP clients at the same moment.
constexpr int kObjects = 500;
constexpr int kField = 500001, kWheat = 100001;

/// As much as a purchase takes. An older field makes room, so that the farm keeps its size.
void replaceField(const Call& call)
{
    const Farm farm = call.player.farm();
    const MasterData& data = call.world.data();
    // Worked out before the farm changes and used both for paying and for the credit at the end,
    // so the purse comes out even however often this runs.
    const Prices prices = data.makePrices(data.object(kField), farm.placed(kField));
    call.player.pay(prices);
    const Id id = call.player.nextClientId();
    farm.place({.id = id, .kind = kField, .placedAt = call.world.now()});
    // Counts on ids that run on by one: a call that places 1200 removes 1199, and the next places
    // 1201 and removes 1200. The first call removes what the Village placed last.
    farm.remove(id - 1);
    call.player.credit(prices);
}

const AddActions kActions{once("bench_replace_field", replaceField)};

/// So many players with large farms. The last one plays.
class Village
{
public:
    explicit Village(std::int64_t players)
    {
        m_server.setFirstFarm("settled"); // a newcomer cannot pay for a field among so many
        for (int i = 0; i < players; ++i) {
            // Each i gives a token of its own and so a new player. Cookies and id are overwritten
            // on each pass, which leaves those of the last; with no players the id stays 0.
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

    void repeat(benchmark::State& state, const char* action)
    {
        Json::Value body = record({{"login_id", m_player}});
        body["user_list"].append(m_player);
        std::int64_t serial = 0;
        for (auto _ : state) {
            body["serial"] = ++serial;
            benchmark::DoNotOptimize(m_server.reply(action, json::compact(body), m_cookies));
        }
        expectNoRefusal(state);
    }

    /// All that he can have done while his game tried to reach the server: he reaps a field, and sows that
    /// one and another.
    void catchUp(benchmark::State& state)
    {
        // 740 fields are reaped and 1,480 sown: 2,220 deeds in 40 actions, two to a round.
        constexpr int kRounds = 20, kReapedInEach = 37;
        std::vector<Json::Value> actions;
        m_server.use([&](World& world) {
            const Player player = world.player(m_player);
            player["status"]["level"] = 45;
            player["items"] = Json::nullValue;
            player["store_grades"]["SILO"] = 18;
            for (int round = 0; round < kRounds; ++round) {
                Json::Value reaped, sown;
                for (int n = 0; n < kReapedInEach; ++n) {
                    PlacedObject& ripe =
                        player.farm().place({.id = player.nextClientId(), .kind = kField, .placedAt = 1});
                    // The wheat is started an hour in the past, as the request is to gather it at
                    // once.
                    enqueue(player, ripe, player.nextClientId(), kWheat, world.now() - kHour);
                    reaped.append(record({{"map_object_client_action_id", ripe.id},
                                          {"client_action_id", ripe.queue.front().id}}));
                    const Id field = player.nextClientId();
                    player.farm().place({.id = field, .kind = kField, .placedAt = 1});
                    for (const Id id : {ripe.id, field}) {
                        // Uses up an id for this sowing, which is then the one below the next: if
                        // 900 is free, noting it makes 901 the next, and the sowing carries 900.
                        player.noteClientId(player.nextClientId());
                        sown.append(record({{"map_object_client_action_id", id},
                                            {"client_action_id", player.nextClientId() - 1},
                                            {"item_id", kWheat},
                                            {"reg_time", world.now()}}));
                    }
                }
                // Gathering comes before sowing, because the list to sow includes the fields that
                // this round has just reaped.
                for (const auto& [name, list] : {std::pair("item_gather", reaped), {"item_make", sown}})
                    actions.push_back(record({{"name", name},
                                              {"login_id", m_player},
                                              {"serial", std::ssize(actions) + 1},
                                              {"data", record({{"item_list", list}})}}));
            }
        });
        // Written before the loop, so that its making is not timed. It can be played only once, as
        // its fields are sown afterwards; hence the single iteration where the benchmark is
        // registered.
        const std::string request = json::compact(record({{"actions", toJson(actions)}}));
        for (auto _ : state)
            benchmark::DoNotOptimize(m_server.reply("actions", request, m_cookies));
        expectNoRefusal(state);
    }

private:
    void expectNoRefusal(benchmark::State& state)
    {
        for (const Refused& refused : m_server.takeRefusals())
            state.SkipWithError(refused.message.c_str());
    }

    // Declared before the server, which works in it: members are destroyed in reverse, so the
    // folder is deleted after the server has gone.
    ScratchFolder m_folder{"server"};
    GameServer m_server{m_folder.path};
    Cookies m_cookies;
    Id m_player = 0;
};

void serverAction(benchmark::State& state)
{
    // The Village is complete before repeat enters the timed loop, so its logins and fields are
    // not counted.
    Village(state.range(0)).repeat(state, "bench_replace_field");
}

void serverHome(benchmark::State& state)
{
    Village(state.range(0)).repeat(state, "user_home_get");
}

/// Everybody else waits meanwhile.
void serverLongestRequest(benchmark::State& state)
{
    Village(1).catchUp(state);
}

void serverFirstStart(benchmark::State& state)
{
    // The Village lives for one pass, so its removal is timed along with its start.
    for (auto _ : state)
        const Village village(0);
}

/// Each has a line of his own, which is made secure first. Their work counts too: they share the machine.
void serverManyArrive(benchmark::State& state)
{
    constexpr int kPlayers = 200;
    const ScratchFolder folder{"server"};
    const GameServer server{folder.path};
    std::vector<double> waits(kPlayers);
    for (auto _ : state) {
        // Outlives the threads, which are declared after it and join when their vector is
        // destroyed. Each makes its client first and then waits here, so that the laps cover only
        // the requests.
        std::latch start(kPlayers);
        std::vector<std::jthread> players;
        for (double& wait : waits)
            players.emplace_back([&] {
                httplib::Client client(server.address());
                client.set_ca_cert_path(server.authorityFile());
                start.arrive_and_wait();
                Stopwatch clock = Stopwatch::ofWallClock();
                if (!client.Get("/farm_vlumo/api/version"))
                    state.SkipWithError("a player was turned away");
                wait = clock.lap();
            });
    }
    std::ranges::sort(waits);
    // Index 198 of 0 to 199, once sorted: the second longest wait.
    state.counters["slowest_hundredth_ms"] = waits[kPlayers * 99 / 100];
}

// Real time, because the requests are made in other threads, whose work the main thread's CPU time
// lacks.
BENCHMARK(serverManyArrive)->Iterations(1)->UseRealTime()->Unit(benchmark::kMillisecond);
BENCHMARK(serverAction)
    ->ArgName("players")
    ->Arg(1)
    ->Arg(100)
    ->Iterations(500)
    ->UseRealTime()
    ->Unit(benchmark::kMillisecond);
BENCHMARK(serverHome)
    ->ArgName("players")
    ->Arg(1)
    ->Arg(100)
    ->Iterations(50)
    ->UseRealTime()
    ->Unit(benchmark::kMillisecond);
BENCHMARK(serverLongestRequest)->Iterations(1)->UseRealTime()->Unit(benchmark::kMillisecond);
BENCHMARK(serverFirstStart)->UseRealTime()->Unit(benchmark::kMillisecond);

} // namespace
