// What arrives on the farm for the house.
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
    const Point middle{284, 160};
    stage.showHouseObjectOutput(middle, 700101, 1, 0); // whose look the farm does not know yet
    stage.showHouseCurrencyOutput(middle, CURRENCY_LEAF, 30, 1.5f, false);
    wait(1);
    picture("house-gauge");
    EXPECT_TRUE(gauge->isVisible());
    wait(2.2);
    EXPECT_TRUE(gauge->isVisible()) << "the second is there, too";
    wait(3);
    EXPECT_FALSE(gauge->isVisible());
}

} // namespace
