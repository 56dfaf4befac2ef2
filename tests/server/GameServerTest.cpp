#include "server/GameServer.h"
#include "engine/Clock.h"
#include "engine/Files.h"
#include "engine/Json.h"
#include "engine/Log.h"

#include <gtest/gtest.h>
#include <httplib.h>

#include <filesystem>
#include <optional>

namespace {

namespace fs = std::filesystem;
namespace json = engine::json;
using server::GameServer;
using server::World;

constexpr const char* kActions = "/farm_vlumo/api/actions";

std::string batchOf(std::initializer_list<const char*> names)
{
    Json::Value body;
    for (const char* name : names) {
        Json::Value action;
        action["name"] = name;
        action["login_id"] = 7;
        body["actions"].append(action);
    }
    return json::compact(body);
}

class GameServerTest : public testing::Test
{
protected:
    GameServerTest()
    {
        engine::Log::setEcho(false);
        std::string name = (fs::temp_directory_path() / "server-test-XXXXXX").string();
        folder = mkdtemp(name.data());
        server.emplace(folder);
    }
    ~GameServerTest() override
    {
        server.reset();
        fs::remove_all(folder);
    }

    void restart()
    {
        server.reset();
        server.emplace(folder);
    }

    httplib::Result post(const std::string& path, const std::string& body)
    {
        httplib::Client client(server->address());
        client.set_ca_cert_path(server->authorityFile());
        return client.Post(path, body, "application/json");
    }

    Json::Value reply(const std::string& path, const std::string& body)
    {
        const httplib::Result result = post(path, body);
        Json::Value value;
        if (!result)
            ADD_FAILURE() << "no reply: " << httplib::to_string(result.error());
        else
            EXPECT_TRUE(json::parse(result->body, value)) << result->body;
        return value;
    }

    /// The count in each result of a reply.
    static std::vector<int> counts(const Json::Value& reply)
    {
        std::vector<int> found;
        for (const Json::Value& result : json::list(reply, "result"))
            found.push_back(result["data"]["result_list"][0]["count"].asInt());
        return found;
    }

    std::int64_t pings()
    {
        std::int64_t count = 0;
        server->use([&](World& world) { count = json::integer(world.player(7), "pings"); });
        return count;
    }

    std::string folder;
    std::optional<GameServer> server;
};

using Counts = std::vector<int>;

TEST_F(GameServerTest, CarriesOutAListOfActionsInOrder)
{
    const Json::Value answer = reply(kActions, batchOf({"ping", "ping"}));
    EXPECT_EQ(answer["error_code"], 0);
    EXPECT_EQ(answer["result"][1]["name"], "ping");
    EXPECT_EQ(counts(answer), (Counts{1, 2}));
}

TEST_F(GameServerTest, TakesABareBodyForTheActionOfItsAddress)
{
    const Json::Value answer = reply("/farm_vlumo/api/ping", R"({"login_id": 7})");
    EXPECT_EQ(answer["result"]["data"]["result_list"][0]["count"], 1);
    EXPECT_EQ(pings(), 1);
}

TEST_F(GameServerTest, RemembersPlayersAndAuthorityAfterARestart)
{
    reply(kActions, batchOf({"ping"}));
    const std::string authority = engine::Files::read(server->authorityFile());
    restart();
    EXPECT_EQ(counts(reply(kActions, batchOf({"ping"}))), Counts{2});
    EXPECT_EQ(engine::Files::read(server->authorityFile()), authority);
}

TEST_F(GameServerTest, KeepsNothingOfARefusedRequest)
{
    EXPECT_EQ(reply(kActions, batchOf({"ping", "no such action"}))["error_code"], 404);
    EXPECT_EQ(reply(kActions, "{broken")["error_code"], 400);
    EXPECT_EQ(reply(kActions, R"({"actions": [7]})")["error_code"], 404);
    EXPECT_EQ(pings(), 0);
}

TEST_F(GameServerTest, IsNotTrustedUnderAnotherAuthority)
{
    const GameServer other(folder + "/other");
    httplib::Client client(server->address());
    client.set_ca_cert_path(other.authorityFile());
    EXPECT_EQ(client.Post(kActions).error(), httplib::Error::SSLServerVerification);
}

TEST_F(GameServerTest, KeepsItsKeyFromOthers)
{
    const fs::perms perms = fs::status(folder + "/authority.key").permissions();
    EXPECT_EQ(perms & (fs::perms::group_all | fs::perms::others_all), fs::perms::none);
}

TEST_F(GameServerTest, ReplacesBrokenFiles)
{
    server.reset();
    engine::Files::write(folder + "/authority.pem", "broken");
    engine::Files::write(folder + "/state.json", "[1, 2");
    server.emplace(folder);
    EXPECT_EQ(counts(reply(kActions, batchOf({"ping"}))), Counts{1});
    EXPECT_EQ(engine::Files::read(folder + "/state.json.broken"), "[1, 2");
}

TEST_F(GameServerTest, SpoilsOneReplyAfterTheOther)
{
    server->spoilNext({.errorCode = 1410});
    server->spoilNext({.dropped = true});
    server->spoilNext({.twice = true});
    server->spoilNext({.text = "{\"result\""});

    EXPECT_EQ(reply(kActions, batchOf({"ping"}))["error_code"], 1410);
    EXPECT_EQ(pings(), 0);
    EXPECT_FALSE(post(kActions, batchOf({"ping"})));
    EXPECT_EQ(pings(), 1);
    EXPECT_EQ(counts(reply(kActions, batchOf({"ping"}))), (Counts{2, 2}));
    EXPECT_EQ(post(kActions, batchOf({"ping"}))->body, "{\"result\"");
    EXPECT_EQ(counts(reply(kActions, batchOf({"ping"}))), Counts{4});
}

TEST_F(GameServerTest, IsLateAndStillEndsAtOnce)
{
    using Clock = std::chrono::steady_clock;
    server->spoilNext({.lateSeconds = 0.2});
    auto start = Clock::now();
    reply(kActions, batchOf({"ping"}));
    EXPECT_GE(Clock::now() - start, std::chrono::milliseconds(200));

    server->spoilNext({.lateSeconds = 60});
    std::thread asking([this] { post(kActions, batchOf({"ping"})); });
    while (pings() < 2)
        std::this_thread::yield();
    start = Clock::now();
    server.reset();
    EXPECT_LT(Clock::now() - start, std::chrono::seconds(10));
    asking.join();
}

TEST_F(GameServerTest, IsSetFromOutside)
{
    reply("/developer/world",
          R"({"clock": 2000000000, "seed": 5, "state": {"players": {"7": {"pings": 41}}}})");
    const Json::Value answer = reply(kActions, batchOf({"ping"}));
    EXPECT_EQ(counts(answer), Counts{42});
    EXPECT_NEAR(answer["result"][0]["data"]["result_list"][0]["server_time"].asDouble(), 2e9, 60);

    post("/developer/trouble", R"({"error_code": 401, "times": 2})");
    for (const int code : {401, 401, 0})
        EXPECT_EQ(reply(kActions, batchOf({"ping"}))["error_code"], code);
}

TEST_F(GameServerTest, AnswersManyAtOnce)
{
    std::vector<std::thread> players;
    for (int i = 0; i < 8; ++i) {
        players.emplace_back([this] {
            for (int turn = 0; turn < 5; ++turn)
                reply(kActions, batchOf({"ping"}));
        });
    }
    for (std::thread& player : players)
        player.join();
    EXPECT_EQ(pings(), 40);
}

} // namespace
