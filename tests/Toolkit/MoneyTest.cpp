/*
 * Runs the money bar on a stage and checks the amounts it shows, the buttons each shop leaves
 * visible, its bubble, the timed gem sale and how a level icon shares touches with a small screen.
 * Tests change the wallet or tap a widget, then read the result from the widgets by name or from
 * the story that the stage writes. The wallet, the tutorial flags and the screen mode are shared
 * by the whole program, so the fixture sets or resets them around each test.
 */
#include "Hud/MoneyHUD.h"

#include "Base/EnvMgr.h"
#include "Hud/HudIcon.h"
#include "Hud/MoneyHUDInfo.h"
#include "Hud/PriceEffect.h"
#include "Inventory/InventoryMgr.h"
#include "Toolkit/SimpleTimer.h"
#include "Toolkit/UILayerModaless.h"
#include "Tutorial/TutorialMgr.h"
#include "tests/SampleData.h"
#include "tests/Toolkit/WidgetTest.h"

namespace {

class MoneyTest : public WidgetTest
{
protected:
    MoneyTest() { DataMgr::instance()->setFactors(parsed(R"({"USER_MAX_CURRENCY": 9999999})")); }
    void SetUp() override
    {
        WidgetTest::SetUp();
        // The wallet is a singleton, so amounts from an earlier test would still be in it.
        wallet->clear();
        TutorialMgr::g_tutorialFlags = {"COIN_OPEN", "GEM_OPEN"};
        wallet->setCurrency(CURRENCY_COIN, 100, 0);
        bar = MoneyHUD::createFromUIFile();
        ASSERT_TRUE(bar);
        stage->addChild(bar);
        bar->refresh(true);
    }
    void TearDown() override
    {
        TutorialMgr::g_tutorialFlags.clear();
        MoneyHUD::screenMode = MoneyHUD::NO_SHOP;
        // The bar is let go here, before the base class takes the stage down.
        bar = nullptr;
        WidgetTest::TearDown();
    }

    InventoryMgr* const wallet = InventoryMgr::instance();
    Ref<MoneyHUD> bar;
};

TEST_F(MoneyTest, CountsUpWithEachCoinThatArrives)
{
    // The wallet goes to 130 at once while the bar stays at 100. Each effect, coin or gem, then
    // adds one arrival of 10 to the coin text, and refresh(true) jumps to the full 130, after
    // which a further effect must not count beyond it.
    for (int i = 0; i < 3; ++i)
        wallet->addCurrency(CURRENCY_COIN, 10);
    EXPECT_EQ(textOf("coin"), "100");
    bar->onCoinEffect();
    EXPECT_EQ(textOf("coin"), "110");
    bar->onGemEffect();
    EXPECT_EQ(textOf("coin"), "120");
    bar->refresh(true);
    EXPECT_EQ(textOf("coin"), "130");
    bar->onCoinEffect();
    EXPECT_EQ(textOf("coin"), "130");
}

TEST_F(MoneyTest, ShowsWhatTheOpenShopTakesUpToALimit)
{
    wallet->setCurrency(CURRENCY_FRIENDSHIP_POINT, 123456, 0);
    wallet->setCurrency(CURRENCY_SECRET_COUPON, 1234567, 0);
    bar->refresh(false);
    // Each text has its own ceiling: 123456 points show as 99,999 and 1234567 coupons as 999,999.
    EXPECT_EQ(textOf("friendship") + " " + textOf("secret_coupon"), "99,999 999,999");

    const std::pair<MoneyHUD::SCREEN_MODE, const char*> cases[] = {
        {MoneyHUD::NO_SHOP, "frpt_btn"},
        {MoneyHUD::OBJECT_SHOP, "frpt_btn"},
        {MoneyHUD::GACHA_SHOP, "coupon_btn"},
        {MoneyHUD::SECRET_SHOP, "secretcoupon_btn"}};
    // The three currency buttons share one slot, so exactly one is visible in each mode.
    for (const auto& [mode, expected] : cases) {
        MoneyHUD::screenMode = mode;
        bar->refresh(false);
        for (const std::string name : {"frpt_btn", "coupon_btn", "secretcoupon_btn"})
            EXPECT_EQ(isShown(name), name == expected) << mode << name;
        EXPECT_EQ(isShown("option_btn"), mode == MoneyHUD::NO_SHOP);
    }

    // Without COIN_OPEN the coin text reads 0, although the wallet still holds 100.
    TutorialMgr::g_tutorialFlags = {"GEM_OPEN"};
    wallet->setCurrency(CURRENCY_GEM, 5, 0);
    bar->refresh(false);
    EXPECT_EQ(textOf("coin") + " " + textOf("gem"), "0 5");
}

TEST_F(MoneyTest, TheBubbleGoesWithTheNextTouch)
{
    const auto bubbles = [this] {
        int count = 0;
        // A bubble hangs directly under the bar, so its own children are enough to count.
        for (const Ref<Node>& child : bar->children())
            count += dynamic_cast<MoneyHUDInfo*>(child.get()) != nullptr;
        return count;
    };
    for (const char* button : {"coin_btn", "frpt_btn"}) {
        tapOn(button);
        ASSERT_EQ(bubbles(), 1) << button;
        frames(10);
        const Node* board = find("board");
        // The board's origin in world coordinates is its left edge; both edges must lie within the
        // design width, with one unit of slack on the right.
        const float left = board->toWorld({}).x;
        EXPECT_GE(left, 0) << button;
        EXPECT_LE(left + board->size().width, View::designSize().width + 1) << button;
        tapOn(button);
        EXPECT_EQ(bubbles(), 1) << "the touch reaches the button as well";
        // Drops the notes so far, so that "map+" below can only come from the tap beside the
        // bubble.
        told();
        tap({20, 20});
        EXPECT_EQ(bubbles(), 0);
        EXPECT_NE(told().find("map+"), std::string::npos);
    }
    bar->disableMenu();
    tapOn("coin_btn");
    EXPECT_EQ(bubbles(), 0);
    bar->enableMenu();
    told();
    tapOn("hud_gem_btn");
    frames(2);
    // The exact match also proves that the map heard nothing of this tap.
    EXPECT_EQ(told(), "gemshop ");
}

TEST_F(MoneyTest, TheGemSaleEndsByItself)
{
    SimpleTimer::instance()->moveInto(stage);
    bar->showGemSale(true, 5);
    // At 30 frames a second this is the full five seconds, and the sale must still show; two
    // seconds later it must be gone.
    frames(5 * 30);
    EXPECT_TRUE(isShown("gem_event_node")) << "its last second belongs to it";
    frames(2 * 30);
    EXPECT_FALSE(isShown("gem_event_node"));
}

TEST_F(MoneyTest, TheLevelIconYieldsToASmallScreenOverIt)
{
    class SmallScreen : public UILayerModaless
    {
    };
    const auto screen = make<SmallScreen>();
    screen->setPosition(150, 100);
    screen->setSize({100, 100});
    stage->addChild(screen);
    screen->open();
    // The stage hands this out as its current screen.
    stage->currentScreen = screen;

    const auto icon = readUI<HudIcon>(fileWith(
        R"({"children": [{"kind": "picture", "name": "image", "file": "level_badge.png", "position": 150}]})"));
    stage->addChild(icon);

    // At x 160 the screen lies over the icon, which then stays quiet, and the map gets the touch.
    // At x 140 the icon is free and asks the stage to close the modaless screen. At y 250 the icon
    // is missed and the map hears the tap again.
    tap({160, 150});
    EXPECT_EQ(told(), "map+ map- ");
    tap({140, 150});
    EXPECT_EQ(told(), "no screen ");
    tap({140, 250});
    EXPECT_NE(told().find("map+"), std::string::npos);
}

} // namespace
