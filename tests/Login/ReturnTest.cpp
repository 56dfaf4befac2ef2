// The player turns to something else, and comes back.
#include "Mail/MailMgr.h"
#include "Orders/OrderMgr.h"
#include "tests/Login/LoginTest.h"

#include <thread>

namespace {

// 31 days, that is 2,678,400 seconds.
constexpr double kMonth = 31 * 24 * 3600;

class ReturnTest : public LoginTest
{
protected:
    static void leave() { host::sendToBackground(*GameApp::instance()); }
    static void comeBack() { host::bringToForeground(*GameApp::instance()); }
    bool isAway() { return json::flag(player(), "away"); }
};

TEST_F(ReturnTest, TheServerHearsOfItAndItsClockCounts)
{
    playAsGuest();
    leave();
    until("he is away", [this] { return isAway(); });
    // Taken while he is away and before the server's clock jumps, so that the difference at the
    // end holds the 100 seconds he missed.
    const std::int64_t before = EnvMgr::instance()->serverNow();
    server->use([](server::World& world) { world.setNow(world.now() + 100); });

    comeBack();
    EXPECT_TRUE(Stage::g_stage->isPacketLoadingVisible());
    leave(); // at once, and only then for good
    comeBack();
    until("he can go on", [] { return !Stage::g_stage->isPacketLoadingVisible(); });
    EXPECT_FALSE(isAway());
    // A clock that ignored the jump would give about 0; the 20 seconds either way leave room for
    // the real time that passes during the test.
    EXPECT_NEAR(static_cast<double>(EnvMgr::instance()->serverNow() - before), 100, 20);
}

TEST_F(ReturnTest, AServerThatDoesNotAnswerNeverHoldsUpTheScreen)
{
    playAsGuest();
    leave();
    until("he is away", [this] { return isAway(); });
    // The reply is held for 2 seconds and then lost, so the wait of 1 second below falls inside
    // the hold.
    server->spoilNext({.heldSeconds = 2, .dropped = true});
    comeBack();
    until("the server keeps him waiting", [this] { return server->isHoldingReply(); });
    play("wait 1");
    EXPECT_TRUE(Stage::g_stage->isPacketLoadingVisible());
    EXPECT_EQ(linesWith("syncServerTime failure"), 0) << "frames went on, and he still waits";

    stopServer();
    expectEnd("SERVER_UNAVAILABLE_RESTART");
    EXPECT_EQ(linesWith("syncServerTime failure"), 5) << "four tries, and the reason";
}

TEST_F(ReturnTest, WhoWasAwayForAMonthGoesOnAndWhomThePlatformHasForgottenSignsInAgain)
{
    playAsGuest();
    leave();
    Clock::advance(kMonth);
    comeBack();
    until("he can go on", [] { return !Stage::g_stage->isPacketLoadingVisible(); });
    expectFarm();

    leave();
    StandIn::instance().expireToken();
    comeBack();
    expectEnd("PLEASE_RELOGIN_2");
    tap("No");
    comeBackAsGuest();
    expectFarm();
}

TEST_F(ReturnTest, WhoLeavesWhileTheGameSignsInAnewIsNotToldThatItFailed)
{
    playAsGuest();
    // Kept for its address alone: when g_stage differs from it, the restart has built a new stage.
    const Stage* former = Stage::g_stage;
    // Emptied first, so that the held reply below meets the login rather than a request that still
    // waits.
    Comm::instance()->cleanQ();
    server->spoilNext({.heldSeconds = 3});
    GameApp::instance()->asyncRestart();
    until("the login is on its way", [this] { return server->isHoldingReply(); });
    leave();
    comeBack();
    until("he is back", [&] { return Stage::g_stage != former && host::findVisible("12,500"); });
    for (const auto& refusal : server->takeRefusals())
        ADD_FAILURE() << refusal.action << ": " << refusal.message;
}

TEST_F(ReturnTest, WhoLeavesBeforeHisFarmHasComeIsNotAskedForItsTrain)
{
    server->setFirstFarm("grown");
    launch();
    enterAsGuest();
    // Without a known train the new session would have nothing to ask for too early, and the test
    // would prove nothing.
    until("there is a train", [] { return OrderMgr::instance()->m_orderMass.m_serverActionId != 0; });
    const Stage* former = Stage::g_stage;
    GameApp::instance()->asyncRestart();
    // The manager outlives the restart; its userId drops to 0 and is filled again, and the two
    // waits follow that.
    const EnvMgr* session = EnvMgr::instance();
    until("the session ends", [&] { return session->userId == 0; });
    until("the next one begins", [&] { return session->userId != 0; });
    // The user is known and his farm is not: the test needs exactly this gap, so it stops here if
    // the farm was faster.
    ASSERT_EQ(session->homeUserId, 0);
    leave();
    comeBack();
    until("he is back", [&] { return Stage::g_stage != former && session->homeUserId != 0; });
    for (const auto& refusal : server->takeRefusals())
        ADD_FAILURE() << refusal.action << ": " << refusal.message;
}

TEST_F(ReturnTest, MailAndFreeAdvertsAreTheServersInEachSession)
{
    playAsGuest();
    EnvMgr* session = EnvMgr::instance();
    session->nextAdTime = session->serverNow() + 300; // the advert was refused when the session ended
    // Mail 7 is put in on the client alone. The new session must start from the server's list, so
    // it has to be gone.
    MailInfo taken;
    taken.mailId = 7;
    MailMgr::instance()->insertMailInfo(taken);
    GameApp::instance()->asyncRestart();
    until("the session ends", [&] { return session->userId == 0; });
    until("the next one begins", [&] { return session->userId != 0; });
    EXPECT_EQ(MailMgr::instance()->getMailInfoById(7), nullptr);
    expectFarm();
    EXPECT_LE(session->nextAdTime, session->serverNow());
}

TEST_F(ReturnTest, SomebodyElseHasLoggedInMeanwhile)
{
    playAsGuest();
    leave();
    until("he is away", [this] { return isAway(); });
    server->use([](server::World& world) {
        // With another ticket in the record, the next action sent with his own is refused.
        world.player(EnvMgr::instance()->userId)["session"]["ticket"] = "of another phone";
    });
    // The time comes late, and an action is refused before it.
    server->spoilNext({.heldSeconds = 2});
    comeBack();
    until("the time is asked for", [this] { return server->isHoldingReply(); });
    Comm::instance()->flush();
    // Plain spinning plays no frames, so the server has refused the action before the game can
    // deal with the late time.
    while (server->takeRefusals().empty())
        std::this_thread::yield();
    untilShown(STR::get("LOGIN_FAILED"));
    const Stage* former = Stage::g_stage;
    tap("OK");
    until("he is back", [&] { return Stage::g_stage != former && host::findVisible("12,500"); });
}

} // namespace
