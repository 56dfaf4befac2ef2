// What the server tells of a house, and what the game makes of it.
#include "Base/EnvMgr.h"
#include "Base/STR.h"
#include "Farm/Stage.h"
#include "House/Rooms/HouseMgr.h"
#include "House/Rooms/StageHouse.h"
#include "server/House.h"
#include "tests/FarmTest.h"

namespace {

class HouseRepliesTest : public FarmTest
{
protected:
    HouseRepliesTest()
    {
        phone.setFirstFarm("grown");
        enterFarm();
    }

    static void goInto(std::int64_t owner)
    {
        HouseMgr::instance()->moveStage(owner);
        until(
            "the room", [] { return StageHouse::g_stageHouse && StageHouse::g_stageHouse->mapLayer(); }, 60);
        settle();
    }
};

TEST_F(HouseRepliesTest, GameAndServerComeToTheSameScore)
{
    for (const std::int64_t owner :
         {std::int64_t{0}, std::int64_t{200}, std::int64_t{201}, std::int64_t{202}}) {
        goInto(owner);
        const std::int64_t shown = EnvMgr::instance()->homeUserId;
        const int score = server().use([&](server::World& world) { return roomScore(world.player(shown)); });
        EXPECT_GT(score, 0);
        EXPECT_EQ(HouseMgr::instance()->getRoomScore(false), score) << shown;
    }
}

TEST_F(HouseRepliesTest, AClosedHouseSaysWhyAndLeadsBackToTheFarm)
{
    server().use(
        [](server::World& world) { world.player(EnvMgr::instance()->userId)["status"]["level"] = 13; });
    HouseMgr::instance()->moveStage(0);
    untilShown(STR::get("ROOM_IS_LOCKED_LEVEL"));
    tap("ok");
    until("the farm", [] { return Stage::g_stage && Stage::g_stage->mapLayer(); });

    server().use([](server::World& world) { world.removePlayer(202); });
    HouseMgr::instance()->moveStage(202);
    untilShown(STR::get("FARM_IS_GONE"));
    tap("ok");
    until("the farm", [] { return Stage::g_stage && Stage::g_stage->mapLayer(); });
}

} // namespace
