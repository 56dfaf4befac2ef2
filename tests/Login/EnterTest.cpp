// The ways into the farm.
#include "tests/Login/LoginTest.h"

namespace {

TEST_F(LoginTest, AGuestComesFromTheTapToHisFarmAndBackToItNextTime)
{
    playAsGuest();
    const std::int64_t farmer = EnvMgr::instance()->userId;
    EXPECT_GT(farmer, 0);
    // The level of the settled farm that LoginTest gives to the first player.
    EXPECT_EQ(json::integer(player()["status"], "level"), 8);

    launch();
    expectFarm();
    EXPECT_EQ(EnvMgr::instance()->userId, farmer) << "the platform still knows him";

    // With the platform's token expired the start screen asks again, but not for the terms.
    launch("expired");
    comeBackAsGuest();
    expectFarm();
    EXPECT_EQ(EnvMgr::instance()->userId, farmer) << "the farm outlives the platform's token";
}

TEST_F(LoginTest, AnotherProviderLeadsToAFarmOfItsOwnOnceTheAccountIsChecked)
{
    const auto signIn = [this] {
        tap("Google");
        tap("Sign in");
    };
    playAsGuest();
    const std::int64_t guest = EnvMgr::instance()->userId;
    // The expired token brings back the choice of provider; otherwise the launch would enter the
    // guest's farm.
    launch("expired");
    signIn();
    expectFarm();
    const std::int64_t farmer = EnvMgr::instance()->userId;
    EXPECT_NE(farmer, guest);

    // He asks for the end of his account, and thinks again.
    Comm::instance()->withdrawal();
    // Sends the withdrawal now, so that the sign-in after it meets an account marked for deletion.
    Comm::instance()->flush();
    signIn();
    untilShown(STR::get("WITHDRAW_CHECK_TEXT"));
    tap("Yes");
    expectFarm();
    EXPECT_EQ(EnvMgr::instance()->userId, farmer);
    // Restoring must remove the mark itself, not merely let him in.
    EXPECT_FALSE(player().isMember("deleted_at"));

    // Marks the player in the server's world without a withdrawal by the game. This time there is
    // no question, only a notice that leads back to the start screen.
    server->use([&](server::World& world) { world.player(farmer)["deleted_at"] = world.now(); });
    launch();
    untilShown(STR::get("WITHDRAW_ACCOUNT_TEXT"));
    tap("OK");
    untilShown("Play as a guest");
}

TEST_F(LoginTest, DevelopersVisitAnyFarmWithTheSecretOfTheServer)
{
    playAsGuest();
    const std::int64_t farmer = EnvMgr::instance()->userId;
    server->use([](server::World& world) { world.addPlayer("settled", 5); });
    Comm::instance()->login(5, server->developerSecret());
    until("the other farm", [] { return EnvMgr::instance()->userId == 5; });
    // Even his own farm is refused with a wrong secret, and the session ends.
    Comm::instance()->login(farmer, "wrong");
    expectEnd("SERVER_UNAVAILABLE_RESTART");
}

TEST_F(LoginTest, NobodyAsksForTheAccountOfNobody)
{
    launch();
    // Before any login there is no account to ask about, so both calls report false.
    EXPECT_FALSE(Comm::instance()->loginUserStatusCheck());
    EXPECT_FALSE(Comm::instance()->withdrawalCancel());
    untilShown("Play as a guest");
}

} // namespace
