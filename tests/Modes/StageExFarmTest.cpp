/*
 * Credits prizes, lets them fly to a stage that is not the farm, and checks that its inventory
 * gauge shows the new total on arrival.
 */
#include "Modes/StageExFarm.h"

#include "Inventory/Payment.h"
#include "Modes/FarmInventoryGauge.h"
#include "Modes/Flight.h"
#include "Modes/OutputIcon.h"
#include "tests/FindNodes.h"
#include "tests/Inventory/WalletTest.h"
#include "tests/PackagedContent.h"

namespace {

struct OtherMode : StageExFarm
{
    void playFarmAcquisitionSound() override { ++arrivals; }
    int arrivals = 0;

    void openGemShopUI() override {}
    void refreshGemShopUI(bool) override {}
    void openInsufficientDiaUI() override {}
    void refreshHUD(bool) override {}
    void refreshShop(bool) override {}
    void refreshBanner() override {}
};

class StageExFarmTest : public WalletTest
{
    PackagedContent m_content;
};

TEST_F(StageExFarmTest, TheGaugeCountsUpToWhatThePlayerOwns)
{
    wallet->setCount(WHEAT, 7);
    // An object's total is what stands on the map plus what could be placed: 1 + 2, and the one
    // credited below makes 4. The max of 9 is not part of it.
    wallet->setObjectCount(STATUE, {.mapped = 1, .mappable = 2, .max = 9});
    const auto stage = inScene<OtherMode>();
    auto* gauge = stage->firstChild<FarmInventoryGauge>();
    const auto countAfter = [&](const Reward& prize) {
        // The credit comes before the flight, so the gauge reads a count that already holds the
        // prize: 7 + 5 gives 12.
        payment::credit(prize);
        stage->wayOf(prize, false)->bring(stage, prize, {100, 100}, 0);
        Engine::run(3);
        std::string count = gauge->isOpen() ? textOf(gauge, "count") : "closed";
        gauge->close();
        return count;
    };
    EXPECT_EQ(countAfter({.type = "ITEM", .id = WHEAT, .value = 5}), "12");
    EXPECT_EQ(countAfter({.type = "OBJECT", .id = STATUE, .value = 1}), "4");
    // A prize of nothing still arrives and is counted in arrivals, but the gauge stays closed.
    EXPECT_EQ(countAfter({.type = "ITEM", .id = CORN, .value = 0}), "closed");
    EXPECT_EQ(stage->arrivals, 3);
    EXPECT_FALSE(stage->firstChild<OutputIcon>());
}

} // namespace
