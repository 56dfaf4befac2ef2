// The ways into the farm.
#include "tests/Login/LoginTest.h"

namespace {

TEST_F(LoginTest, AGuestComesFromTheTapToHisFarmAndBackToItNextTime)
{
    playAsGuest();
    const std::int64_t farmer = EnvMgr::instance()->userId;
    EXPECT_GT(farmer, 0);
    EXPECT_EQ(json::integer(player()["status"], "level"), 8);

    launch();
    expectFarm();
    EXPECT_EQ(EnvMgr::instance()->userId, farmer) << "the platform still knows him";

    launch("expired");
    comeBackAsGuest();
    expectFarm();
    EXPECT_EQ(EnvMgr::instance()->userId, farmer) << "the farm outlives the platform's token";
}

TEST_F(LoginTest, AnotherProviderLeadsToAFarmOfItsOwnOnceTheAccountIsChecked)
{
    playAsGuest();
    const std::int64_t guest = EnvMgr::instance()->userId;

    launch("expired");
    tap("Google");
    tap("Sign in");
    expectFarm();
    const std::int64_t farmer = EnvMgr::instance()->userId;
    EXPECT_NE(farmer, guest);

    // He has asked for the end of his account, and thinks again.
    server->use([&](server::World& world) { world.player(farmer)["deleted_at"] = world.now() + 60; });
    launch();
    untilShown(STR::get("WITHDRAW_CHECK_TEXT"));
    tap("Yes");
    expectFarm();
    EXPECT_FALSE(player().isMember("deleted_at"));

    server->use([&](server::World& world) { world.player(farmer)["deleted_at"] = world.now(); });
    launch();
    untilShown(STR::get("WITHDRAW_ACCOUNT_TEXT"));
    tap("OK");
    untilShown("Play as a guest");
}

} // namespace
