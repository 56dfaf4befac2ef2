#include "Comm/CommWorker.h"
#include "engine/Json.h"
#include "engine/Log.h"
#include "server/Actions.h"
#include "server/GameServer.h"
#include "tests/TestFolder.h"

#include <gtest/gtest.h>

#include <chrono>
#include <map>
#include <thread>

namespace {

using namespace engine;
using server::Trouble;

Json::Value echo(const server::Call& call)
{
    Json::Value data;
    data["sent"] = call.data;
    return data;
}

using server::For;

class CommWorkerTest : public testing::Test
{
protected:
    CommWorkerTest() { Log::setEcho(false); }

    CommRequest action(const std::string& name, int number, const std::string& attachment = "",
                       Endpoint endpoint = Endpoint::Actions)
    {
        CommRequest request{server.address() + "/farm_vlumo/api/" +
                                (endpoint == Endpoint::Tsuri ? "tsuri_actions" : "actions"),
                            endpoint,
                            {},
                            server.authorityFile()};
        request.body["name"] = name;
        request.body["data"]["number"] = number;
        if (!attachment.empty())
            request.body["attachment"] = attachment;
        return request;
    }

    template <class Take>
    auto within(double seconds, Take take)
    {
        const auto end = std::chrono::steady_clock::now() + std::chrono::duration<double>(seconds);
        auto taken = take();
        while (!taken && std::chrono::steady_clock::now() < end) {
            std::this_thread::sleep_for(std::chrono::milliseconds(2));
            taken = take();
        }
        return taken;
    }
    auto result(double seconds = 10)
    {
        return within(seconds, [this] { return worker.takeResult(); });
    }
    auto stop()
    {
        return within(10, [this] { return worker.takeStop(); });
    }

    const server::ReplaceActions echoes{{"object_make", echo, For::Anybody},
                                        {"object_move", echo, For::Anybody},
                                        {"tsuri_rod_equip", echo, For::Anybody}};
    TestFolder folder;
    server::GameServer server{folder.path + "server"};
    CommWorker worker{0.01};
};

TEST_F(CommWorkerTest, ResultsComeInOrderEachWithItsOwnAttachment)
{
    worker.add(action("object_make", 1, "first"), false);
    worker.add(action("object_move", 2), false);
    worker.add(action("object_make", 3, "third"), false);
    worker.add(action("tsuri_rod_equip", 4, "", Endpoint::Tsuri), true);
    for (int number = 1; number <= 4; ++number) {
        const auto answer = result();
        ASSERT_TRUE(answer);
        EXPECT_EQ(json::integer(answer->value["sent"], "number"), number);
        const Json::Value& attachment = answer->value["attachment"];
        if (number % 2 == 0) {
            EXPECT_TRUE(attachment.isNull());
        } else {
            ASSERT_EQ(attachment.size(), 1u);
            EXPECT_EQ(attachment[0], number == 1 ? "first" : "third");
        }
        EXPECT_FALSE(json::member(answer->value["sent"], "attachment"));
    }
}

TEST_F(CommWorkerTest, AFailedTryIsRepeatedAndAWithheldResultIsKnownAsSuch)
{
    server.spoilNext({.dropped = true});
    server.spoilNext({.text = "no JSON"});
    server.spoilNext({.text =
                          R"({"error_code": 0, "result": [)"
                          R"({"name": "object_make", "error_code": 150001, "data": {}},)"
                          R"({"name": "nobody knows this"}, 7, {"name": "object_move", "error_code": 3}]})"});
    worker.add(action("object_make", 1), true);
    for (const bool isWithheld : {true, false}) {
        const auto answer = result();
        ASSERT_TRUE(answer);
        EXPECT_TRUE(answer->value.isNull());
        EXPECT_EQ(answer->isWithheld, isWithheld);
    }
    EXPECT_FALSE(result(0.1));
}

TEST_F(CommWorkerTest, AResultToldTwiceIsHandedOnOnce)
{
    server.spoilNext({.twice = true});
    worker.add(action("object_make", 1, "first"), false);
    worker.add(action("object_make", 1, "its like"), false);
    worker.add(action("object_make", 2, "other"), true);
    for (const char* attachment : {"first", "its like", "other"}) {
        const auto answer = result();
        ASSERT_TRUE(answer);
        EXPECT_EQ(answer->value["attachment"][0], attachment);
        EXPECT_EQ(json::integer(answer->value["sent"], "number"), attachment == std::string("other") ? 2 : 1);
    }
    EXPECT_TRUE(within(10, [this] { return worker.isIdle(); })) << "a result is left";
}

TEST_F(CommWorkerTest, EachErrorCodeEndsTheSessionInItsWay)
{
    const struct
    {
        const char* reply;
        SessionStop stop;
    } cases[] = {
        {R"({"result": [], "error_code": 401})", {.messageKey = "SESSION_DISCONNECTED"}},
        {R"({"result": [], "error_code": 1602})", {.messageKey = "SERVER_UPGRADE", .dropsData = true}},
        {R"({"result": [], "error_code": 7})",
         {.errorCode = 7, .messageKey = "SESSION_DISCONNECTED", .log = "Result Error : 7"}},
        {R"({"result": []})", {.messageKey = "SESSION_DISCONNECTED", .log = "Result Error : 0"}},
    };
    for (const auto& c : cases) {
        server.spoilNext({.text = c.reply});
        worker.add(action("object_make", 1), true);
        const auto reason = stop();
        ASSERT_TRUE(reason) << c.reply;
        EXPECT_EQ(reason->errorCode, c.stop.errorCode) << c.reply;
        EXPECT_EQ(reason->messageKey, c.stop.messageKey) << c.reply;
        EXPECT_EQ(reason->log, c.stop.log) << c.reply;
        EXPECT_EQ(reason->dropsData, c.stop.dropsData) << c.reply;
        worker.add(action("object_make", 2), true);
        EXPECT_TRUE(within(10, [this] { return worker.isIdle(); })) << "nothing leaves until the next login";
        worker.startSession({});
    }
    EXPECT_EQ(server.actions().size(), std::size(cases));
}

TEST_F(CommWorkerTest, AServerWithoutTheRightCertificateGetsNothing)
{
    CommRequest request = action("object_make", 1);
    folder.put("other.pem", "");
    request.authorities.clear();
    worker.add(request, true);
    const auto reason = stop();
    ASSERT_TRUE(reason);
    EXPECT_EQ(reason->messageKey, "SERVER_DISTRUSTED");
    EXPECT_TRUE(server.actions().empty());
}

TEST_F(CommWorkerTest, WhatThePlayerHasDoneLeavesBeforeTheSessionEnds)
{
    worker.add(action("object_make", 1), false);
    worker.add(action("mail_get", 2), false);
    worker.finish(10);
    EXPECT_EQ(server.actions(), std::vector<std::string>{"object_make"});
    worker.startSession({});
    worker.add(action("object_move", 3), false);
    worker.finish(10);
    EXPECT_EQ(server.actions().back(), "object_move") << "and it can be done again";
}

TEST_F(CommWorkerTest, ALoginFollowsTheFarewellAndNobodyWaitsForEither)
{
    worker.startSession({{"user_token", "old"}});
    server.spoilNext({.lateSeconds = 0.3});
    worker.add(action("object_make", 1), false);
    worker.add(action("mail_get", 2), false);
    worker.endSession(10);
    EXPECT_FALSE(worker.isIdle());
    worker.startSession({{"user_token", "new"}});
    worker.add(action("object_move", 3), true);
    const auto answer = result();
    ASSERT_TRUE(answer);
    EXPECT_EQ(answer->action, "object_move");
    EXPECT_EQ(server.actions(), (std::vector<std::string>{"object_make", "object_move"}));

    server.spoilNext({.lateSeconds = 20});
    worker.add(action("object_make", 4), false);
    worker.endSession(0.1);
    worker.startSession({});
    worker.add(action("object_move", 5), true);
    EXPECT_TRUE(result(10)) << "a line that is dead holds it up only so long";
}

TEST_F(CommWorkerTest, ANewSessionHearsNothingOfTheOldOne)
{
    server.spoilNext({.lateSeconds = 0.3});
    worker.startSession({{"user_token", "old"}});
    worker.add(action("object_make", 1), true);
    std::this_thread::sleep_for(std::chrono::milliseconds(100));
    worker.startSession({{"user_token", "new"}});
    worker.add(action("object_move", 2), true);
    const auto answer = result();
    ASSERT_TRUE(answer);
    EXPECT_EQ(json::integer(answer->value["sent"], "number"), 2);
    EXPECT_FALSE(result(0.5));
    EXPECT_EQ(worker.cookies().at("user_token"), "new");
}

} // namespace
