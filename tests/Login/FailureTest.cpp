// Whatever goes wrong between game and server ends on the start screen, which says why and leads back.
#include "tests/Login/LoginTest.h"

namespace {

// The action that the troubles are aimed at, and the name that a forged reply must carry.
constexpr const char* kLogin = "login_guest_new";

// Wraps the data in a reply whose outer error_code is 0, so that a failure can lie only in the
// inner part.
std::string loginReply(const std::string& data)
{
    return std::string(R"({"error_code": 0, "result": {"name": ")") + kLogin + R"(", "data": {)" + data +
           "}}}";
}

TEST_F(LoginTest, EachRefusedLoginSaysWhyAndCanBeTriedAgain)
{
    // The last two replies claim success but lack server_time or user_id, which must count as
    // failure. The upgrade notice has OK as its button instead of Yes.
    const struct
    {
        server::Trouble trouble;
        const char* message;
        const char* answer = "Yes";
    } cases[] = {
        {{.errorCode = 401}, "SESSION_DISCONNECTED"},
        {{.errorCode = 1602}, "SERVER_UPGRADE", "OK"},
        {{.errorCode = 90001}, "SESSION_DISCONNECTED"},
        {{.repeated = true}, "SERVER_UNAVAILABLE_RESTART"},
        {{.text = loginReply(R"("result": "false", "error_code": 5)")}, "SERVER_UNAVAILABLE_RESTART"},
        {{.text = loginReply(R"("result": "true", "user_id": 5)")}, "SERVER_UNAVAILABLE_RESTART"},
        {{.text = loginReply(R"("result": "true", "server_time": 5)")}, "SERVER_UNAVAILABLE_RESTART"},
    };
    // All troubles are queued before the first login, and each try uses up the next one in order.
    for (const auto& each : cases) {
        server::Trouble trouble = each.trouble;
        trouble.action = kLogin; // the game also asks for news meanwhile
        server->spoilNext(trouble);
    }
    launch();
    enterAsGuest();
    for (const auto& [trouble, message, answer] : cases) {
        expectEnd(message);
        EXPECT_EQ(EnvMgr::instance()->userId, 0);
        tap(answer);
        // expectEnd has just seen that no stage exists, so a new one proves that the next try has
        // begun.
        until("he tries again", [] { return Stage::g_stage != nullptr; });
    }
    // With the troubles used up, the eighth try gets in.
    expectFarm();
}

TEST_F(LoginTest, ATokenThatTheServerFindsTooOldIsRenewedOnce)
{
    playAsGuest();
    const std::string expired = loginReply(R"("result": "false", "error_code": 400002)");
    // One such answer is met by a renewal unseen by the player. Two in a row, as below, must end
    // the login, or it could go round forever.
    server->spoilNext({.text = expired, .action = kLogin});
    launch();
    expectFarm();

    server->spoilNext({.text = expired, .action = kLogin});
    server->spoilNext({.text = expired, .action = kLogin});
    launch();
    expectEnd("SERVER_UNAVAILABLE_RESTART");
}

TEST_F(LoginTest, AServerThatCannotProveWhoItIsLearnsNothing)
{
    const server::GameServer other(folder.path + "other");
    launch();
    // Set after launch, which would overwrite it with the authority file of the real server.
    EnvMgr::instance()->authorities = other.authorityFile();
    enterAsGuest();
    expectEnd("SERVER_DISTRUSTED");
    // The connection must fail before any request reaches the server.
    EXPECT_TRUE(server->actions().empty());
}

TEST_F(LoginTest, AServerThatStartsAnewKnowsThePlayerStill)
{
    playAsGuest();
    // The new server takes the same folder and port, so the running game finds it and the player
    // again.
    startServer();
    server->spoilNext({.status = 503}); // it is not quite up at the first try
    Comm::instance()->userLinkMessageSet(true);
    until("the server hears of it", [&] { return json::flag(player()["settings"], "link_message"); });
    EXPECT_TRUE(Stage::g_stage);

    // With no server at all, trying again does not help, and the session ends.
    stopServer();
    Comm::instance()->userLinkMessageSet(false);
    expectEnd("SERVER_UNAVAILABLE_RESTART");
    startServer();
    tap("Yes");
    expectFarm();
}

TEST_F(LoginTest, AnOldAnswerCannotHarmTheNewLogin)
{
    playAsGuest();
    // The refusal is held back for 2 seconds, long enough for a new session to begin before it
    // arrives.
    server->spoilNext({.errorCode = 401, .heldSeconds = 2});
    Comm::instance()->userLinkMessageSet(true);
    until("the answer is on its way", [this] { return server->isHoldingReply(); });
    // Ends the session from the platform's side while the old request is still open.
    GameApp::instance()->msgFromNative("KEY:SESSION_DISCONNECTED", true);
    expectEnd("SESSION_DISCONNECTED");
    tap("Yes");
    expectFarm();
    const Cookies session = Comm::instance()->getCookies();
    // Longer than the 2 seconds, so the late 401 is due within it; stage and cookies must stay
    // those of the new login.
    play("wait 3");
    EXPECT_TRUE(Stage::g_stage);
    EXPECT_EQ(Comm::instance()->getCookies(), session);
    Comm::instance()->userLinkMessageSet(true);
    until("the server hears of it", [&] { return json::flag(player()["settings"], "link_message"); });
}

} // namespace
