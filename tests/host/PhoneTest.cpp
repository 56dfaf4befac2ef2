// The fixture keeps what it promises to all other tests.
#include "Base/EnvMgr.h"
#include "Base/STR.h"
#include "Comm/Comm.h"
#include "Inventory/InventoryMgr.h"
#include "tests/FarmTest.h"

namespace {

using PhoneTest = FarmTest;

TEST_F(PhoneTest, ARestartLeadsToTheSameFarmAsTheServerKnowsIt)
{
    enterFarm();
    const std::int64_t farmer = EnvMgr::instance()->userId;
    changePlayer([](Json::Value& player) { player["status"]["level"] = 11; });
    play("language ko\n restart");
    EXPECT_EQ(EnvMgr::instance()->userId, farmer);
    EXPECT_EQ(InventoryMgr::instance()->getLevel(), 11);
    EXPECT_EQ(STR::g_locale, "ko");
}

TEST_F(PhoneTest, ASlowServerCostsNoGameTime)
{
    enterFarm();
    changePlayer([](Json::Value& player) { player["status"]["level"] = 11; });
    server().spoilNext({.lateSeconds = 0.3});
    Comm::instance()->getUserStatus();
    Comm::instance()->flush();
    wait(0.2);
    EXPECT_EQ(InventoryMgr::instance()->getLevel(), 11);
}

TEST_F(PhoneTest, TheServersClockJumpsWithTheGames)
{
    enterFarm();
    const std::int64_t before = EnvMgr::instance()->serverNow();
    play("clock +3600\n away 600\n settle\n restart");
    EXPECT_NEAR(static_cast<double>(EnvMgr::instance()->serverNow() - before), 4200, 30);
}

} // namespace
