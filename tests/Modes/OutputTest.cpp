/*
 * Checks how the player is told of goods that come and go: an icon with a signed count, its flight
 * to a counter, and a gauge that counts up and closes by itself. SetUp() shows the stage and opens
 * a gauge on it. The tests then advance time through frames(), so the values they expect depend on
 * the number of frames passed so far.
 */
#include "Farm/Stage.h"
#include "Modes/FarmInventoryGauge.h"
#include "Modes/Flight.h"
#include "Modes/OutputIcon.h"
#include "tests/EngineTest.h"
#include "tests/FindNodes.h"
#include "tests/PackagedContent.h"

namespace {

class OutputTest : public EngineTest
{
protected:
    void SetUp() override
    {
        Scene::show(scene = Stage::scene());
        frames(1);
        stage = Stage::g_stage;
        gauge = FarmInventoryGauge::createFromUIFile();
        ASSERT_TRUE(gauge);
        stage->addChild(gauge);
        gauge->open();
    }
    void TearDown() override
    {
        stage = nullptr;
        gauge = nullptr;
        EngineTest::TearDown();
    }
    std::string count() const { return textOf(gauge, "count"); }

    // Declared first, so it is built before the stage and the gauge and destroyed after them.
    PackagedContent content;
    Ref<Stage> stage;
    Ref<FarmInventoryGauge> gauge;
};

TEST_F(OutputTest, TheIconTellsWhatCameAndWhatWent)
{
    const auto icon = OutputIcon::createFromUIFile();
    ASSERT_TRUE(icon);
    const auto shown = [&](int count, bool minus) {
        minus ? icon->setInfoMinus("gem_icon.png", count) : icon->setInfo("gem_icon.png", count);
        return textOf(icon, "count");
    };
    // Only "+5" and "-3" leave a text; a zero, or a positive count given as a loss, leaves it
    // empty.
    EXPECT_EQ(shown(5, false) + shown(0, false) + shown(-3, true) + shown(2, true), "+5-3");
    EXPECT_FALSE(findTopmost(icon, "particle1")->isVisible());
}

TEST_F(OutputTest, AnIconFliesToItsCounterAndGoes)
{
    int arrived = 0;
    const Point to{300, 300};
    Flight{.icon = "coin_icon.png",
           .count = 3,
           .from = {100, 100},
           .to = to,
           .wait = 0.5f,
           .onTheWay = call([&] { ++arrived; })}
        .start(stage);
    // Holding a Ref keeps the icon alive after it leaves the stage, so parent() can still be asked
    // at the end.
    const Ref<OutputIcon> icon = stage->firstChild<OutputIcon>();
    ASSERT_TRUE(icon);
    frames(10);
    EXPECT_FALSE(icon->isVisible());
    frames(20);
    EXPECT_GE(icon->position().y, 125) << "it rises first";
    frames(25);
    EXPECT_EQ(arrived, 1);
    EXPECT_LT(icon->position().distanceTo(to), 5);
    frames(60);
    EXPECT_FALSE(icon->parent());
}

TEST_F(OutputTest, TwoArrivalsCountOnAndTheGaugeCloses)
{
    gauge->addGaugeAnimation(5, 5, 0, 0.25f);
    EXPECT_EQ(linesWith("to count is lower than from."), 1);

    gauge->addGaugeAnimation(10, 12, 0, 0.25f);
    gauge->addGaugeAnimation(12, 112, 1, 0.25f);
    EXPECT_EQ(count(), "10");
    frames(30);
    EXPECT_EQ(count(), "12");
    frames(14); // the second is there after 1.4 seconds, and counts 16 a step
    EXPECT_EQ(count(), "28");
    // From 12, six steps of 16 make 108 and a seventh would make 124; the count must stop at 112.
    frames(15);
    EXPECT_EQ(count(), "112");
    frames(30 * 2);
    EXPECT_TRUE(gauge->isOpen());
    frames(30 * 2);
    EXPECT_FALSE(gauge->isOpen());
}

TEST_F(OutputTest, AClosedGaugeCountsNoMore)
{
    gauge->addGaugeAnimation(10, 20, 0, 0.25f);
    // Closing drops the pending count, so reopening must not resume it towards 20.
    gauge->close();
    gauge->open();
    frames(60);
    EXPECT_EQ(count(), "10");
    gauge->addGaugeAnimation(3, 4, 0, 0.25f);
    frames(30);
    EXPECT_EQ(count(), "4");
}

} // namespace
