/*
 * Plays the clearing of obstacles and the buying of land plots by touch, and checks what they
 * cost. A test enters a farm with a given level and chosen objects, taps one to open its popup,
 * then drags the tool or presses a button. Stock, coins, gems and the requests sent are compared
 * with values read beforehand, so those readings have to come before the gesture. Between the two
 * groups stand tests of the hints shown for locked things and of the unlock icon.
 */
#include "Growing/SeedIcon.h"
#include "Inventory/ItemInfo.h"
#include "Inventory/Payment.h"
#include "MapObjects/MapExpandUI.h"
#include "MapObjects/RemoveUI.h"
#include "MapObjects/UnlockIcon.h"
#include "MapObjects/UnlockInfoUI.h"
#include "engine/Touch.h"
#include "engine/View.h"
#include "tests/FindNodes.h"
#include "tests/MapObjects/LandTest.h"

namespace {

using server::Goods;

constexpr int kRope = 100134;
constexpr int kHammer = 100135;

class ObstacleTest : public LandTest
{
protected:
    // The pause gives the popup time to open, since tool() reads the place of an icon that exists
    // only while it is shown.
    void offerToolFor(const std::string& code) { play("tap object:" + code + "\n wait 0.6"); }
    static Point tool() { return shown<SeedIcon>()->toWorld({}); }
    // The tap comes first because the drag starts from the icon it brings up. The object must
    // still be on the map, as its position is the target.
    void dragToolOver(const std::string& code)
    {
        offerToolFor(code);
        host::playing::drag(tool(), object(code)->toWorld({}), 0.3);
    }
};

TEST_F(ObstacleTest, EachIsClearedWithItsOwnToolAndStaysAway)
{
    enterWith(8, {{"map_rock_01", kMeadow}, {"map_puddle_02", {29, 60}}, {"map_tree_01", {23, 60}}});
    for (const auto& [code, needed] :
         {std::pair{"map_rock_01", "pickaxe"}, {"map_puddle_02", "shovel"}, {"map_tree_01", "axe"}}) {
        const int before = stock(needed);
        const auto exp = InventoryMgr::instance()->getExp();
        offerToolFor(code);
        ASSERT_TRUE(shown<RemoveUI>()) << code;
        EXPECT_EQ(shown<SeedIcon>()->item()->code, needed);

        host::playing::press(tool());
        // The end point lies past the obstacle on the same line, at twice the distance from tool
        // to middle. With the tool at (100, 100) and the middle at (150, 120) it is (250, 160).
        // The assertion below makes sure this point is not on the obstacle, so the hit can come
        // only from the path between two frames.
        const Point middle = object(code)->toWorld({}), beyond = middle + (middle - tool()) * 2;
        ASSERT_FALSE(object(code)->isSelected(beyond));
        host::playing::move(beyond, 0);
        EXPECT_EQ(stock(needed), before - 1) << "by a finger that is past it in one frame";
        // The finger now returns over an obstacle that is already being cleared, which must not
        // use up a second tool.
        host::playing::move(middle, 0.3);
        EXPECT_EQ(stock(needed), before - 1) << "once, and before the finger lifts";
        host::playing::release();
        // The object is still on the map while it falls, so it can be tapped, but the popup must
        // not open for it again.
        host::playing::tap(object(code)->toWorld({}));
        EXPECT_FALSE(shown<RemoveUI>()) << "it is falling already";

        wait(1.5);
        EXPECT_FALSE(object(code));
        EXPECT_EQ(InventoryMgr::instance()->getExp(), exp + kindOf(code)->deleteExp);
    }
    judge();
}

TEST_F(ObstacleTest, AToolThatMissesGoesBackAndNothingHappens)
{
    enterWith(8, {{"map_rock_01", kMeadow}});
    offerToolFor("map_rock_01");
    const Point home = tool();
    host::playing::tap(object("map_rock_01")->toWorld({}));
    ASSERT_TRUE(shown<RemoveUI>()) << "a tap on the rock keeps the popup";

    host::playing::press(home);
    // Once the tool is carried off, the popup gives way while the icon stays under the finger and
    // the corners are shown.
    host::playing::move(home + Point{120, 30}, 0.2);
    EXPECT_FALSE(shown<RemoveUI>());
    EXPECT_NEAR(tool().x, home.x + 120, 1);
    EXPECT_TRUE(shows("corners"));
    // The touch is cancelled here and not lifted, and that too must clear away both the icon and
    // the corners.
    Input::cancelFingers();
    wait(0.1);
    EXPECT_FALSE(shown<SeedIcon>() || shows("corners"));

    offerToolFor("map_rock_01");
    // The icon is back at its starting place and not where the cancelled drag left it.
    EXPECT_EQ(shown<SeedIcon>()->position(), Point());
    host::playing::tap(tool() + Point{150, 0});
    EXPECT_FALSE(shown<RemoveUI>());
    EXPECT_EQ(stock("pickaxe"), 1);
    EXPECT_EQ(sent("object_delete"), 0);
}

TEST_F(ObstacleTest, AMissingToolIsBoughtWithGemsOrNotAtAll)
{
    enterWith(8, {{"map_rock_01", kMeadow}, {"map_rock_02", {29, 60}}});
    // Clearing the second rock first uses up the pickaxe, so the first rock has to be offered for
    // gems.
    dragToolOver("map_rock_02");
    const int before = gems();

    dragToolOver("map_rock_01");
    // Closing the offer is a refusal to buy: the rock can still be cleared later and the dragged
    // icon is gone.
    tap("close");
    EXPECT_TRUE(object("map_rock_01")->isDeletable());
    EXPECT_FALSE(shown<SeedIcon>());

    offerToolFor("map_rock_01");
    EXPECT_EQ(text("count_gem"), "2");
    host::playing::drag(tool(), object("map_rock_01")->toWorld({}), 0.3);
    tap("buy_btn");
    wait(1.5);
    EXPECT_FALSE(object("map_rock_01"));
    EXPECT_EQ(gems(), before - 2);
    EXPECT_EQ(sent("object_delete_cost"), 1);
    judge();
}

TEST_F(ObstacleTest, TheHelpTagIsOfferedOnlyWhenAskedFor)
{
    enterWith(12, {{"apple_tree", kMeadow}});
    play("look object:apple_tree");
    Stage::g_stage->openRemoveUIWithHelpRequest(object("apple_tree"));
    wait(0.6);
    EXPECT_TRUE(findTopmost(shown<RemoveUI>(), "help_icon")->isShown());
    // The plain call comes second on purpose: a tag left over from the request before it would
    // show up here.
    Stage::g_stage->openRemoveUI(object("apple_tree"));
    wait(0.6);
    EXPECT_FALSE(findTopmost(shown<RemoveUI>(), "help_icon")->isShown());
}

// --- Hints -------------------------------------------------------------------------------------------------

TEST_F(ObstacleTest, BelowTheirLevelsRocksAndPlotsOnlyTellThem)
{
    // The second rock stands on the plot. At level 8 a rock of this sort could be cleared by
    // itself, so the level 22 in the message belongs to the plot.
    enterWith(8, {{"map_rock_01", kMeadow}, {"map_expand_01", {22, 44}}, {"map_rock_02", {22, 47}}});
    offerToolFor("map_rock_02");
    EXPECT_EQ(text("msg"), "Unlocks at level 22") << "what stands on a plot speaks for the plot";
    const Ref<UnlockInfoUI> first = shown<UnlockInfoUI>();

    // Lowers the player to level 4, one below what the first rock needs, so that the same tap now
    // gives a hint instead of a tool.
    Json::Value status;
    status["user_id"] = EnvMgr::instance()->userId;
    status["level"] = 4;
    InventoryMgr::instance()->setUserStatus(status);
    offerToolFor("map_rock_01");
    EXPECT_EQ(text("msg"), "Unlocks at level 5");
    // The second message appears in the hint that is already open, so no two hints lie on top of
    // each other.
    EXPECT_EQ(shown<UnlockInfoUI>(), first);
    EXPECT_FALSE(shown<RemoveUI>() || shown<MapExpandUI>());
    untilGone("msg");
}

TEST_F(ObstacleTest, AHintStaysOnTheScreenAndKeepsItsSize)
{
    enterWith(8, {{"map_rock_01", kMeadow}});
    play("look object:map_rock_01");
    MapObject* rock = object("map_rock_01");
    // Gives the left and right edges of the board in world coordinates, read afresh at each call
    // because the hint moves between the checks.
    const auto span = [] {
        const Node* board = findTopmost(UnlockInfoUI::g_unlockInfoUI, "board");
        return std::pair(board->toWorld({}).x, board->toWorld({board->size().width, 0}).x);
    };
    // An offset of 5000 would carry the hint far off to the right. It has to stop with its right
    // edge on the edge of the design size.
    ASSERT_TRUE(UnlockInfoUI::show("A text much longer than that of a level", rock, {5000, 0}));
    wait(0.4);
    EXPECT_NEAR(span().second, View::designSize().width, 0.1);

    // Level 0 stands for no known level and gives the general text. The offset now pushes left,
    // where the board stops at 0.
    ASSERT_TRUE(UnlockInfoUI::show(0, rock, {-5000, 0}));
    wait(0.4);
    EXPECT_EQ(textOf(UnlockInfoUI::g_unlockInfoUI, "msg"), "Still locked");
    EXPECT_NEAR(span().first, 0, 0.1);
    // The left edge is at 0, so the right edge equals the width. After the map is zoomed by 1.3
    // the board must still measure the same.
    const float width = span().second;
    map().setZoom(map().getMapScale() * 1.3f);
    wait(0.1);
    EXPECT_NEAR(span().second - span().first, width, 0.1);

    EXPECT_FALSE(UnlockInfoUI::show(5, nullptr, {}));
    // The hint belongs to an object on the map, so it must go with the objects and leave no stale
    // pointer behind.
    map().removeAllObject();
    EXPECT_FALSE(UnlockInfoUI::g_unlockInfoUI);
}

TEST_F(ObstacleTest, AnUnlockIconIsNewOnlyWhenTold)
{
    enterFarm();
    const auto tile = UnlockIcon::createFromUIFile();
    Stage::g_stage->addChild(tile);
    tile->setInfo("ITEM", kRope, "rope_icon.png", "+3");
    tile->refreshNew();
    EXPECT_FALSE(isShown(tile, "new_label"));
    tile->setNew(true);
    tile->refreshNew();
    EXPECT_TRUE(isShown(tile, "new_label"));
    EXPECT_TRUE(tile->isSelected(middleOf(tile)));
    EXPECT_FALSE(tile->isSelected(tile->toWorld({1, 1}))) << "the card around the picture does not count";
}

// --- Plots -------------------------------------------------------------------------------------------------

class PlotTest : public LandTest
{
protected:
    void openPlot()
    {
        play("tap object:map_expand_03");
        untilShown("title");
        wait(0.4);
    }
    // Prices are written to the kind itself before the tap, so the popup opens with them. They
    // stay there until the next call replaces them.
    void openPlotPriced(const PriceList& prices)
    {
        kindOf("map_expand_03")->deletePrices = prices;
        openPlot();
    }
    void enterBesidePlot(const server::Rewards& goods = {})
    {
        enterWith(22, {{"map_expand_03", {22, 44}}}, goods);
    }
};

TEST_F(PlotTest, ItIsPaidWithItemsAndCoinsAndTheFarmRestsUntilTheNews)
{
    enterBesidePlot({Goods::item(kRope, 3), Goods::item(kHammer, 2)});
    const int coinsBefore = coins();
    openPlot();
    // The label reads held/needed: three ropes for a price of two. With everything at hand the gem
    // button stays hidden.
    EXPECT_EQ(text("count_item_1"), "3/2");
    EXPECT_EQ(text("count_item_2"), "2/2");
    EXPECT_TRUE(shows("sprite_check_2") && shows("sprite_check_3"));
    EXPECT_FALSE(shows("btn_expand_cost") || shows("icon_item_4"));
    play("press icon_item_1");
    EXPECT_TRUE(shown<ItemInfo>());
    play("release");
    EXPECT_FALSE(shown<ItemInfo>());

    tap("btn_expand");
    wait(0.3);
    // Payment and the removal from the list happen at once, while the news of the larger farm
    // comes later. In between, the map and the shop button must not respond.
    EXPECT_EQ(coins(), coinsBefore - 5000);
    EXPECT_TRUE(map().m_mapExpandList.empty());
    // Drags across the map and tells whether it moved, so it serves both for the resting farm and
    // for the one set free again.
    const auto mapFollowsFinger = [] {
        const Point before = map().getMapPosition();
        host::playing::drag({250, 150}, {300, 170}, 0.2);
        return map().getMapPosition() != before;
    };
    EXPECT_FALSE(mapFollowsFinger());
    EXPECT_FALSE(static_cast<ImageButton*>(node("shop_btn"))->isEnabled());

    untilShown("Your farm has grown!");
    tap("ok");
    EXPECT_TRUE(mapFollowsFinger());
    EXPECT_TRUE(static_cast<ImageButton*>(node("shop_btn"))->isEnabled());
    EXPECT_FALSE(object("map_expand_03"));
    judge();
}

TEST_F(PlotTest, WhatIsMissingIsPaidInGems)
{
    enterBesidePlot({Goods::item(kRope, 1)});
    const int before = gems();
    openPlot();
    // One rope and both hammers are missing, at 4 gems apiece: 4 + 8 = 12.
    EXPECT_EQ(text("count_gem"), "12");
    EXPECT_FALSE(shows("sprite_check_1") || shows("btn_expand"));
    tap("btn_expand_cost");
    untilShown("Your farm has grown!");
    EXPECT_EQ(gems(), before - 12);
    // The rope he did hold is spent as well, so gems replace only the missing part.
    EXPECT_EQ(stock("rope") + stock("hammer"), 0);
    EXPECT_EQ(sent("object_delete_cost"), 1);
    judge();
}

TEST_F(PlotTest, APlotThatCannotBePaidOrPricedIsNotSold)
{
    using payment::currency, payment::items;
    enterBesidePlot();
    const int held = gems();
    const char* const kUnpriced = "necessary gem calculation error.";
    // The price expected on the gem button, or "-" if none can be worked out. In the first case
    // three ropes make 12 of the 19 gems, and the missing coins and gem make the other 7. In the
    // second a rope costs 4, but the gem price itself leaves only 3. In the third a rope, a hammer
    // and 100 nails at 4 each give 408.
    const struct
    {
        PriceList prices;
        std::string gemPrice;
    } cases[] = {
        {{items(kRope, 3), currency(CURRENCY_COIN, coins() + 260), currency(CURRENCY_GEM, held + 1)}, "19"},
        {{items(kRope, 1), currency(CURRENCY_GEM, held - 3)}, "4"}, // the same gems would pay twice
        {{items(kRope, 1), items(kHammer, 1), currency(CURRENCY_COIN, 1), currency(CURRENCY_GEM, 1),
          items(itemId("nail"), 100)},
         "408"}, // the fifth is not shown, but counts
        {{items(kRope, 1), currency(CURRENCY_TRAIN_COUPON, 1)}, "-"},
    };
    for (const auto& [prices, gemPrice] : cases) {
        openPlotPriced(prices);
        EXPECT_EQ(text("count_gem"), gemPrice);
        tap("btn_expand_cost");
        wait(0.5);
        EXPECT_FALSE(shown<MapExpandUI>());
        // The error text belongs only to the price that cannot be calculated. A price that is
        // merely too high must not bring it up.
        EXPECT_EQ(shows(kUnpriced), gemPrice == "-");
        EXPECT_TRUE(object("map_expand_03")->isDeletable());
        EXPECT_EQ(gems(), held);
        // Whatever the failed purchase opened is closed here, or it would cover the plot when the
        // next case taps it.
        Stage::g_stage->closeAllUI();
        wait(0.1);
    }
}

} // namespace
