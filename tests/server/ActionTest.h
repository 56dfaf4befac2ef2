// Tries actions without a game and without transfers:
//
//     TEST_F(ActionTest, AFieldCostsCoins)
//     {
//         change([](server::Player player) { player.wallet().set(Currency::Coin, 0); });
//         EXPECT_EQ(codes(act("object_make", R"({"object_list": [{"object_id": 500001, …}]})")),
//         Codes{kTooPoor});
//     }
#pragma once

#include "engine/Clock.h"
#include "engine/Log.h"
#include "server/GameServer.h"
#include "tests/TestFolder.h"

#include <gtest/gtest.h>

class ActionTest : public testing::Test
{
protected:
    /// What a game knows of its session.
    struct Game
    {
        server::Cookies cookies;
        server::Id player = 0;
        std::int64_t serial = 1;

        Json::Value action(const std::string& name, const std::string& data = "{}")
        {
            return server::record(
                {{"name", name}, {"login_id", player}, {"serial", ++serial}, {"data", parsed(data)}});
        }
    };
    using Codes = std::vector<int>;

    ActionTest()
    {
        engine::Log::setEcho(false);
        engine::Clock::hold(engine::Clock::microseconds()); // two looks at it in one test are to agree
        start();
        game = logIn("mina.secret.1");
    }
    ~ActionTest() override { engine::Clock::runFreely(); }

    /// In place of the one that runs.
    void start()
    {
        server.emplace(home, 0, server::Samples{.packs = folder.path + "packs"});
        server->setFirstFarm("settled");
    }

    /// Its player is 0 when the login was refused.
    Game logIn(const std::string& token)
    {
        Game made{{{"user_token", token}}};
        made.player = engine::json::integer(ask(made, "login_guest_new", R"({"serial": 1})"), "user_id");
        return made;
    }
    /// The data of the result, for an action with an address of its own.
    Json::Value ask(Game& asking, const std::string& address, const std::string& body)
    {
        return parsed(server->reply(address, body, asking.cookies))["result"]["data"];
    }

    static std::string batch(const std::vector<Json::Value>& actions)
    {
        return engine::json::compact(server::record({{"actions", server::toJson(actions)}}));
    }
    /// The whole reply.
    Json::Value send(Game& sending, const std::string& body)
    {
        return parsed(server->reply("actions", body, sending.cookies));
    }
    /// The data of the result.
    Json::Value act(const std::string& name, const std::string& data = "{}")
    {
        const Json::Value reply = send(game, batch({game.action(name, data)}));
        EXPECT_EQ(reply["error_code"], 0) << name;
        return reply["result"][0]["data"];
    }
    /// Of each entry; 0 for a good one.
    static Codes codes(const Json::Value& data, const char* list = "result_list")
    {
        Codes found;
        for (const Json::Value& entry : data[list]) {
            found.push_back(entry["error_code"].asInt());
            EXPECT_EQ(entry["result"], found.back() == 0);
        }
        return found;
    }

    /// Reads or changes the game's player.
    template <class Work>
    auto change(const Work& work)
    {
        return server->use([&](server::World& world) { return work(world.player(game.player)); });
    }
    Json::Value player() { return server->player(game.player); }

    static Json::Value parsed(const std::string& text)
    {
        Json::Value value;
        EXPECT_TRUE(engine::json::parse(text, value)) << text;
        return value;
    }

    TestFolder folder;
    const std::string home = folder.path + "server";
    std::optional<server::GameServer> server;
    Game game;
};
