// What arrives on the farm for the house.
#include "Data/Reward.h"
#include "Farm/Stage.h"
#include "House/HouseInventoryGauge.h"
#include "tests/FarmTest.h"

namespace {

TEST_F(FarmTest, TheHouseAppearsWhileThingsFlyToIt)
{
    enterFarm();
    Stage& stage = *Stage::g_stage;
    const auto* gauge = stage.firstChild<HouseInventoryGauge>();
    ASSERT_TRUE(gauge);
    EXPECT_FALSE(gauge->isVisible());
    const Reward chair{.type = "HOUSE_OBJECT", .id = 700101, .value = 1};
    stage.onMailAttachHouse(chair, {});
    wait(1);
    picture("house-gauge");
    EXPECT_TRUE(gauge->isVisible());
    wait(0.5);
    stage.onMailAttachHouse(chair, {});
    wait(1.7);
    EXPECT_TRUE(gauge->isVisible()) << "the second is there, too";
    wait(3);
    EXPECT_FALSE(gauge->isVisible());
}

} // namespace
