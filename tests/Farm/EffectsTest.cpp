/*
 * Checks the effects that fly, sink or sparkle over the farm: where they land, when the counters
 * change, and that nothing stays behind. Each test calls the stage's show methods directly and
 * then waits in steps, so the expected values depend on the delays and flight times of the
 * effects. Some effects also book what they show, such as experience and gems, while others only
 * picture what is already in the store. The tests therefore compare the wallet, which changes at
 * once, with the labels, which follow when an icon arrives.
 */
#include "Data/DataMgr.h"
#include "Data/Object.h"
#include "Farm/Stage.h"
#include "House/HouseInventoryGauge.h"
#include "Hud/MoneyHUD.h"
#include "Inventory/InventoryGauge.h"
#include "Inventory/InventoryMgr.h"
#include "Map/MapLayer.h"
#include "Map/TiledMap.h"
#include "MapObjects/MapObject.h"
#include "Modes/Flight.h"
#include "Modes/OutputIcon.h"
#include "Progress/Level.h"
#include "engine/View.h"
#include "tests/FarmTest.h"
#include "tests/FindNodes.h"

namespace {

// A start point for the effects that is away from the counters, so that an icon has a real way to
// fly.
constexpr Point kMiddle{250, 150};

/// The new player has 24 things in his silo and 15 in his barn; each holds 50.
class EffectsTest : public FarmTest
{
protected:
    void SetUp() override
    {
        FarmTest::SetUp();
        enterFarm();
        // Icons aim at places on the HUD, and a test that began while it was still moving would
        // compare with places that change.
        wait(3); // the HUD slides in
    }
    static Stage& stage() { return *Stage::g_stage; }
    static InventoryMgr& wallet() { return *InventoryMgr::instance(); }
    static Item* item(const std::string& code) { return DataMgr::instance()->getItem(code); }
    // Dereferences the first gauge on the stage, so the farm must be entered before this is
    // called.
    static InventoryGauge& gauge() { return *stage().firstChild<InventoryGauge>(); }
    static std::string counted() { return textOf(&gauge(), "count"); }
};

TEST_F(EffectsTest, AHarvestIsCountedIntoItsStoreAndBringsExperience)
{
    const std::size_t children = stage().children().size();
    const std::int64_t exp = wallet().getExp();
    // showOutput() does not put the wheat into the store, so the test books it first, as a harvest
    // would. Experience is different: the call books its 2 points itself.
    wallet().increaseCount(item("wheat")->id, 3);
    stage().showOutput(kMiddle, item("wheat"), 3, 2, 0.5f, false);
    EXPECT_EQ(wallet().getExp(), exp + 2);
    // Two nodes are added to the stage for the one call. They are gone again at the end, when the
    // count is back at its first value.
    EXPECT_EQ(stage().children().size(), children + 2);

    wait(1);
    EXPECT_FALSE(gauge().isOpen());
    wait(0.3);
    // The gauge opens between 1 and 1.3 seconds and still shows the count before the harvest. It
    // then runs from 28 to 31, the three wheat, by the second second.
    EXPECT_EQ(counted(), "28 / 50");
    picture("harvest");
    wait(0.7);
    EXPECT_EQ(counted(), "31 / 50");
    EXPECT_LT(stage().firstChild<OutputIcon>()->position().distanceTo(gauge().getIconWorldPos()), 1);
    wait(4);
    EXPECT_FALSE(gauge().isOpen());
    EXPECT_EQ(stage().children().size(), children);
}

TEST_F(EffectsTest, TheGaugeFollowsTheStoreButNotAFind)
{
    // The four calls come at once. The two for wheat join into one run from 10 to 25, the plank is
    // marked as a find and is not shown, and the egg comes two seconds later. That is why the
    // label starts at 10, passes 25 and ends at 5.
    stage().showInventoryGauge(*item("wheat"), 10, 13, 0, false);
    stage().showInventoryGauge(*item("wheat"), 13, 25, 0, false);
    stage().showInventoryGauge(*item("plank"), 40, 41, 0, true);
    stage().showInventoryGauge(*item("egg"), 3, 5, 2, false);
    EXPECT_EQ(counted(), "10 / 50");
    wait(1.5);
    EXPECT_EQ(counted(), "25 / 50");
    // 25 of 50 fills half of the bar, which is 82 wide at that count.
    EXPECT_FLOAT_EQ(findTopmost(&gauge(), "gauge")->size().width, 82);
    wait(3);
    EXPECT_EQ(counted(), "5 / 50");
    // The egg's call starts later and keeps the gauge open for its own time, so it closes only
    // after the last one.
    EXPECT_TRUE(gauge().isOpen());
    wait(2);
    EXPECT_FALSE(gauge().isOpen());

    stage().showInventoryGauge(*item("egg"), 1, 2, 1.5f, false);
    // With a delay of 1.5 the gauge is still hidden at 1.3 seconds and shown at 1.7.
    wait(1.3);
    EXPECT_FALSE(isShown(&gauge(), "node_top"));
    wait(0.4);
    EXPECT_TRUE(isShown(&gauge(), "node_top"));

    gauge().close();
    expectFault("to count is lower than from.");
    // From 2 to 2 is refused too: equal counts have nothing to show, so the line is logged and the
    // gauge stays closed.
    stage().showInventoryGauge(*item("egg"), 2, 2, 0, false);
    EXPECT_FALSE(gauge().isOpen());
}

TEST_F(EffectsTest, AGaugePassesUnderWindows)
{
    // The gauge's layer is not fixed. It drops below the screens while a window is open, and must
    // come back to this value, or later effects would be hidden.
    const int over = gauge().z();
    stage().openAchieveUI();
    EXPECT_LT(gauge().z(), stageZ::kScreen);
    stage().closeCurUI();
    wait(1);
    EXPECT_EQ(gauge().z(), over);
}

TEST_F(EffectsTest, EachRewardFliesToItsCounterAndCreditsNothing)
{
    // Taken once before the flights, since several rewards share this target.
    const Point shop = middleOf(node("shop_btn"));
    // One row for each kind of target. The count is the text on the icon, which is the amount
    // except for an object: three houses still fly as "+1".
    const struct
    {
        Price reward;
        const char* count;
        Point target;
    } cases[] = {
        {{Price::Item, item("egg")->id, 2}, "+2", gauge().getIconWorldPos()},
        {{Price::Currency, CURRENCY_GEM, 5}, "+5", stage().moneyHUD()->getGemIconWorldPos()},
        {{Price::Currency, CURRENCY_COIN, 70}, "+70", stage().moneyHUD()->getCoinIconWorldPos()},
        {{Price::Currency, CURRENCY_TRAIN_COUPON, 1}, "+1", stage().levelPanel()->getPortraitIconWorldPos()},
        {{Price::Currency, CURRENCY_GACHA_RESIDENT_TICKET, 1}, "+1", shop},
        {{Price::Currency, CURRENCY_DAILY_MISSION_POINT, 4}, "+4", {View::designSize().width / 2 - 111, 26}},
        {{Price::Currency, CURRENCY_FISH_COIN, 4}, "+4", Flight::overTheTop()},
        {{Price::Currency, CURRENCY_LEAF, 4},
         "+4",
         stage().firstChild<HouseInventoryGauge>()->getIconWorldPos()},
        {{Price::Object, DataMgr::instance()->getObject("house")->id, 3}, "+1", shop},
    };
    for (const auto& [reward, count, target] : cases) {
        stage().showReward(kMiddle, reward, 0, 0);
        // Holding a reference keeps the icon alive after the stage has dropped it, so its last
        // position can still be read once it has no parent.
        const Ref<OutputIcon> icon = stage().firstChild<OutputIcon>();
        ASSERT_TRUE(icon) << reward.id;
        EXPECT_EQ(textOf(icon, "count"), count) << reward.id;
        // Long enough for every flight in the table to end, so that the next round finds its own
        // icon as the first one.
        wait(2.6);
        EXPECT_LT(icon->position().distanceTo(target), 1) << reward.id;
        EXPECT_FALSE(icon->parent());
    }
    EXPECT_EQ(counted(), "15 / 50") << "what flies is in its store already";
    // Two eggs and five gems have flown, yet the counts are those of before: whoever calls
    // showReward() has to book the reward himself.
    EXPECT_EQ(wallet().getCount("egg"), 3);
    EXPECT_EQ(wallet().getCurrency(CURRENCY_GEM), 150);

    expectFault("Unknown icon for Stage::showRewards.");
    stage().showReward(kMiddle, {Price::Other, 1, 1}, 0, 0);
    EXPECT_FALSE(stage().firstChild<OutputIcon>());
}

TEST_F(EffectsTest, MoneyIsBookedAtOnceAndShownWhenItArrives)
{
    const std::string before = text("gem");
    // The gems are booked by the call: 150 and 7 make 157 before anything has moved. The label
    // keeps its old text for at least a second and changes when the icon is there.
    stage().showGemEffect(kMiddle, 7, 0, true);
    stage().showCoinEffect(kMiddle, 100, 0, false);
    stage().showCoinEffect(stage().mapLayer()->m_silo, 30, 0);
    stage().showCouponEffect(kMiddle, 2, 0, CURRENCY_TRAIN_COUPON);
    EXPECT_EQ(wallet().getCurrency(CURRENCY_GEM), 157);
    EXPECT_EQ(wallet().getCurrency(CURRENCY_COIN), 12530);
    EXPECT_EQ(wallet().getCurrency(CURRENCY_TRAIN_COUPON), 2);
    wait(1);
    EXPECT_EQ(text("gem"), before);
    wait(0.5);
    EXPECT_EQ(text("gem"), "157");
}

TEST_F(EffectsTest, TheTopLevelGetsNoExperience)
{
    // The level is changed in the server's player, so the game needs a restart to learn of it.
    changePlayer([](Json::Value& player) { player["status"]["level"] = DataMgr::factors().userMaxLevel; });
    restart();
    const std::int64_t exp = wallet().getExp();
    stage().showExpEffect(kMiddle, 5, 0);
    EXPECT_EQ(wallet().getExp(), exp);
    // Without experience to gain there is no icon either, not one that flies for nothing.
    EXPECT_FALSE(stage().firstChild<OutputIcon>());
}

TEST_F(EffectsTest, WhatSinksSparklesOrCelebratesLeavesNothingBehind)
{
    // The effects hang on two parents, the stage and the silo's map, so both are counted before
    // and after.
    MapObject* silo = stage().mapLayer()->m_silo;
    const Node* map = silo->parent();
    const std::size_t onStage = stage().children().size(), onMap = map->children().size();
    stage().showInput(silo, item("wheat"), 12, 0);
    // The last argument delays this one by a second. At 0.5 seconds the label found is "-12" of
    // the first call, at 1.3 it is "-3" of this one.
    stage().showInput(kMiddle, CURRENCY_COIN, 3, 1);
    stage().showFieldInput(silo, item("corn"), 0);
    stage().showOutput(silo, item("bread"), 0, true);
    stage().showKeepEffect(silo, 0);
    stage().showSignDecoEffect();
    stage().showTrainCompleteEffect();
    stage().showFullScreenEffect("effect_get_item", "idle", kMiddle);
    wait(0.5);
    EXPECT_EQ(text("input_count"), "-12");
    EXPECT_TRUE(shows("sown_icon") && shows("kept_icon"));
    // Of all the effects above, a single node goes to the map; the others are on the stage.
    EXPECT_EQ(map->children().size(), onMap + 1);
    EXPECT_FALSE(stage().childByTag(stageTag::kQuitQuestion)) << "the back key would be dead meanwhile";
    picture("effects");
    wait(0.8);
    EXPECT_EQ(text("input_count"), "-3");
    wait(3);
    EXPECT_EQ(stage().children().size(), onStage);
    EXPECT_EQ(map->children().size(), onMap);
}

} // namespace
