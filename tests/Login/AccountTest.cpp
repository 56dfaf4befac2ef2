// Leaving an account, deleting it and thinking again.
#include "Shell/MigrationLoginPopup.h"
#include "Shell/UnlinkZunoPopup.h"
#include "tests/Login/LoginTest.h"

namespace {

// Opens the account popup directly on the stage, without a way through the menus. A farm must be
// running.
class AccountTest : public LoginTest
{
protected:
    void ask(UnlinkZunoPopup::UnlinkType type)
    {
        const auto popup = UnlinkZunoPopup::createFromUIFile();
        popup->setContent(type);
        Stage::g_stage->addChild(popup, 95);
    }
};

TEST_F(AccountTest, AGuestWhoDeletesHisFarmIsForgottenAndTheNextOneStartsAnew)
{
    playAsGuest();
    const std::int64_t first = EnvMgr::instance()->userId;
    // Answering no must leave the farm running; only the second popup goes through with it.
    ask(UnlinkZunoPopup::WITHDRAW);
    tap("No");
    expectFarm();

    ask(UnlinkZunoPopup::WITHDRAW);
    tap("Yes");
    // The terms were agreed to before, so no question about them comes between.
    comeBackAsGuest();
    expectFarm();
    EXPECT_NE(EnvMgr::instance()->userId, first);
}

TEST_F(AccountTest, AGuestIsNotShutOutWhenTheGameEndsWhileHeIsDeleted)
{
    playAsGuest();
    const std::int64_t first = EnvMgr::instance()->userId;
    Comm::instance()->withdrawal();
    Comm::instance()->uninit(); // it is sent, and nobody hears the answer
    // The platform still knows the guest, so this launch logs in without a tap. He must get a new
    // farm, not a dead end at the deleted one.
    launch();
    expectFarm();
    EXPECT_NE(EnvMgr::instance()->userId, first);
}

/// The server starts anew each time, too. At the end there is one farm, and it is his.
TEST_F(AccountTest, WhateverEndsBetweenDeletingAndRestoringTheFarmKeepsItsOwner)
{
    playAsGuest();
    launch("expired");
    tap("Google");
    tap("Sign in");
    expectFarm();
    // Lets pending requests finish, so that the deletion is what the game's end cuts off.
    play("settle\n wait 3\n settle");
    const std::int64_t farmer = EnvMgr::instance()->userId;
    Comm::instance()->withdrawal();
    Comm::instance()->uninit();
    // Game and server both go down, so the pending deletion has to survive in the server's folder.
    endGame();
    startServer();
    launch();
    untilShown(STR::get("WITHDRAW_CHECK_TEXT"));
    endGame(); // without an answer
    launch();
    untilShown(STR::get("WITHDRAW_CHECK_TEXT"));
    tap("No"); // another may play here now
    untilShown("Play as a guest");
    tap("Google");
    tap("Sign in");
    untilShown(STR::get("WITHDRAW_CHECK_TEXT"));
    tap("Yes");
    // Long enough to send the answer, but the game ends before the farm is back.
    host::playing::wait(0.3);
    endGame();
    startServer();
    launch();
    expectFarm();
    // The same id shows that the old farm was restored and not replaced.
    EXPECT_EQ(EnvMgr::instance()->userId, farmer);
}

TEST_F(AccountTest, AFarmIsLinkedWhileTheGameGoesOnAndAFullAccountAsksFirst)
{
    // Links the account of the running game to Google; what follows depends on whether that
    // account has a farm.
    const auto link = [this] {
        Stage::g_stage->addChild(MigrationLoginPopup::createFromUIFile(), 95);
        tap("Google");
        tap("Sign in");
    };
    playAsGuest();
    const std::int64_t farmer = EnvMgr::instance()->userId;
    link();
    until("the link", [] { return KoravelManager::instance()->getProviderID() == "GOOGLE"; });
    // expectFarm only looks for the money on the screen, which may still be that of the session
    // before.
    play("wait 3"); // he is logged in anew
    expectFarm();
    play("settle\n wait 3\n settle");
    EXPECT_EQ(EnvMgr::instance()->userId, farmer);

    ask(UnlinkZunoPopup::LOGOUT);
    tap("Yes");
    // Logging out leaves the linked farm with Google, so the guest begins another one.
    comeBackAsGuest();
    expectFarm();
    const std::int64_t guest = EnvMgr::instance()->userId;
    EXPECT_NE(guest, farmer);
    play("settle\n wait 3\n settle");
    link();
    untilShown(STR::get("LOAD_ACCOUNT_DATA"));
    tap("Load");
    // Both farms can show the same money, so the id tells when the other one is loaded.
    until("the other farm", [farmer] { return EnvMgr::instance()->userId == farmer; });
    expectFarm();
}

} // namespace
