// The progress popup, and the two popups of what is locked.
#include "Base/STR.h"
#include "Buildings/ProductProgress.h"
#include "Buildings/UnlockObjectUI.h"
#include "Buildings/finishForGems.h"
#include "GemShop/InsufficientDiaUI.h"
#include "Inventory/Payment.h"
#include "MapObjects/BuildingUnlockInfoUI.h"
#include "Progress/PendingLevelUp.h"
#include "Toolkit/TimeUtil.h"
#include "tests/Buildings/BakeryTest.h"

namespace {

// --- Progress ----------------------------------------------------------------------------------------------

class ProgressTest : public BakeryTest
{
protected:
    // The product of size and scale is what is seen, whichever of the two the popup changes to
    // fill the gauge.
    static float gaugeWidth() { return node("gauge")->size().width * node("gauge")->scaleX(); }
};

TEST_F(ProgressTest, ASiteShowsItsTimeAndIsFinishedForGems)
{
    const int whole = bakery()->object()->buildTime;
    makeItASite(whole);
    tap("object:bakery");
    untilShown("gem_button");
    EXPECT_EQ(text("name"), bakery()->object()->getName());
    // Some time has run since the site was made, so the jump is reckoned from what is left. With a
    // whole of 60 and 58 left it skips 28, and exactly half, 30, remains.
    skip(bakery()->getRemainTime() - whole / 2);
    wait(0.05);
    // The gauge is 4 wide when empty and grows by 91, so half the time gives 49.5. The tolerance
    // of 2 covers the moments that pass while the popup is up.
    EXPECT_NEAR(gaugeWidth(), 4 + 91 / 2.0, 2);
    EXPECT_EQ(text("time"), TimeUtil::toString(static_cast<int>(bakery()->getRemainTime())));

    tap("object:bakery");
    EXPECT_TRUE(shown<ProductProgress>()) << "a second tap on the site";
    wait(0.5);
    // The price falls with the time left, so it is read from the label just before the tap and not
    // worked out here.
    const int before = gems(), price = std::stoi(text("label_gem"));
    tap("gem_button");
    untilGone("gem_button");
    EXPECT_EQ(gems(), before - price);
    // The site is finished by now although it has not been opened yet. A second call must neither
    // succeed nor charge again.
    EXPECT_FALSE(finishConstructionForGems(*bakery()));
    tap("object:bakery");
    // The restart loads the server's view, which must also have the building open and the gems
    // paid once.
    restart();
    EXPECT_TRUE(bakery()->isOpen());
    EXPECT_EQ(gems(), before - price);
}

TEST_F(ProgressTest, ASiteCostsLessTheLongerItHasBeenThere)
{
    const int whole = bakery()->object()->buildTime;
    makeItASite(whole);
    // 10 gems would be the price of the whole time; with half of it left the label has to say 5.
    bakery()->object()->flashGem = 10;
    skip(bakery()->getRemainTime() - whole / 2);
    tap("object:bakery");
    untilShown("gem_button");
    EXPECT_EQ(text("label_gem"), "5");
}

TEST_F(ProgressTest, GemsFinishAnEntryAndTheNextStartsAtOnce)
{
    bake();
    bake();
    skip(30);
    Stage::g_stage->openProgressUI(bakery());
    // The popup has only just opened. A second tap that follows the opening one at once must not
    // buy anything, hence the half second of waiting before the real purchase.
    EXPECT_FALSE(finishForGems(*bakery())) << "the second of two quick taps";
    wait(0.5);
    EXPECT_EQ(text("name"), item("bread")->getName());
    const int before = gems(), price = std::stoi(text("label_gem"));
    tap("gem_button");
    untilGone("gem_button");
    // The finished bread is still first in the queue, so the one that follows is at 1. Its start
    // must be the moment of payment, not the end that the first one would have had.
    const MapObjectItem next = bakery()->queue().at(1);
    EXPECT_NEAR(next.startTime, now(), 1);
    // Another make is an occasion to report finished entries. The paid one must not be reported a
    // second time as item_finish.
    bake();
    EXPECT_EQ(sent("item_finish"), 0) << "it is reported already";
    restart();
    EXPECT_EQ(gems(), before - price);
    EXPECT_EQ(bakery()->queue().at(0).endTime, next.endTime);

    skip(3600);
    // After an hour nothing is being made any more, so there is nothing to pay for.
    EXPECT_FALSE(finishForGems(*bakery()));
    EXPECT_EQ(gems(), before - price);
}

TEST_F(ProgressTest, TooFewGemsFinishNothing)
{
    comeBackTo([](server::Player me, auto&) { me.wallet().set(server::Currency::Gem, 0); });
    bake();
    Stage::g_stage->openProgressUI(bakery());
    wait(0.5);
    tap("gem_button");
    until("the way to the gem shop", [] { return shown<InsufficientDiaUI>(); });
    EXPECT_EQ(bakery()->getWorkingItemCount(), 1);
    EXPECT_EQ(sent("item_finish_cost"), 0);
}

TEST_F(ProgressTest, GoesByATapElsewhereOrWithItsTimeAndNeedsSomethingToShow)
{
    bake();
    Stage::g_stage->openProgressUI(bakery());
    // Nothing is done yet, so the gauge is at its empty width of 4.
    EXPECT_LT(gaugeWidth(), 5);
    play("tap 90 150");
    EXPECT_FALSE(shown<ProductProgress>());

    Stage::g_stage->openProgressUI(bakery());
    skip(3600);
    wait(0.1);
    EXPECT_FALSE(shown<ProductProgress>());
    // The bread is ready, so the popup has nothing to show and must not even open.
    Stage::g_stage->openProgressUI(bakery());
    EXPECT_FALSE(shown<ProductProgress>());
}

// --- Unlocking ---------------------------------------------------------------------------------------------

/// Takes its price as station and boat do, and tells nobody.
class Ruin : public Building
{
public:
    Kind kind() const override { return is; }
    void unlock(const std::vector<UnlockValue>& prices, bool payWithGems) override
    {
        // Taking the price here and noting each call lets a test tell both faults apart: a price
        // taken twice shows in the currencies, a second unlock in the length of the list.
        takeUnlockPrice(prices);
        unlocks.push_back(payWithGems);
    }

    Kind is = Kind::TrainStation;
    std::vector<bool> unlocks;
};

class UnlockTest : public BakeryTest
{
protected:
    void offer(const PriceList& prices, int coinsHeld, int gemsHeld, const char* file = nullptr)
    {
        // A static rule makes the building ask for exactly the prices given. The list of unlocks
        // is emptied as well, so that one ruin can serve many offers within a test.
        kind.makePriceRule = Object::STATIC;
        kind.makePrices = prices;
        ruin->setObject(&kind);
        ruin->unlocks.clear();
        InventoryMgr::instance()->setCurrency(CURRENCY_COIN, coinsHeld, 0);
        InventoryMgr::instance()->setCurrency(CURRENCY_GEM, gemsHeld, 0);
        UnlockObjectUI::openFor(*Stage::g_stage, ruin, file);
    }
    static void press(const char* button)
    {
        tap(button);
        wait(0.2);
    }
    static int coins() { return InventoryMgr::instance()->getCurrency(CURRENCY_COIN); }
    static ObjectPrice inCoins(int amount) { return payment::currency(CURRENCY_COIN, amount); }
    static ObjectPrice inGems(int amount) { return payment::currency(CURRENCY_GEM, amount); }

    // Declared before the ruin, which is given its address, so that it is destroyed after the
    // fixture's reference to the ruin.
    Object kind;
    Ref<Ruin> ruin = make<Ruin>();
};

TEST_F(UnlockTest, EachEntryOfThePriceIsTakenExactlyOnce)
{
    // The worth of 1000 coins in gems: what is missing when 3000 are asked and 2000 held.
    const int shortfall = static_cast<int>(payment::gemsFor({inCoins(1000)}));
    // Coins that are missing are made up with gems, on top of any gems in the price itself. One
    // missing coin, 2999 of 3000, already costs a gem, and the last row pays 40 for the price and
    // the shortfall besides.
    const struct
    {
        PriceList prices;
        int coinsHeld, coinsLeft, gemsSpent;
    } cases[] = {
        {{inCoins(3000)}, 3500, 500, 0},
        {{inGems(40)}, 3500, 3500, 40},
        {{inCoins(3000), inGems(40)}, 3500, 500, 40},
        {{inCoins(3000)}, 2000, 0, shortfall},
        {{inCoins(3000)}, 2999, 0, 1},
        {{inCoins(3000), inGems(40)}, 2000, 0, 40 + shortfall},
    };
    for (const auto& [prices, coinsHeld, coinsLeft, gemsSpent] : cases) {
        SCOPED_TRACE(gemsSpent);
        offer(prices, coinsHeld, 500);
        EXPECT_EQ(text("title"), STR::get("TRAIN_REPAIR_TITLE"));
        press("unlock_btn");
        // Coins are used up only in the rows where they did not suffice, so coinsLeft of 0 marks
        // those in which the player is asked to buy the rest.
        if (coinsLeft == 0)
            press("buy_btn");
        EXPECT_EQ(ruin->unlocks, std::vector{gemsSpent > 0});
        EXPECT_EQ(coins(), coinsLeft);
        EXPECT_EQ(gems(), 500 - gemsSpent);
        EXPECT_FALSE(shown<UnlockObjectUI>());
    }

    for (const int coinsHeld : {3000, 2000}) {
        SCOPED_TRACE("while the star that brings a level is on its way");
        InventoryMgr* wallet = InventoryMgr::instance();
        const int level = wallet->getLevel();
        bool& blocksGathering = Stage::g_stage->farmState<PendingLevelUp>().isSet;
        blocksGathering = true;
        // The star carries the whole need of the level, so the level rises while the unlocking is
        // under way. Neither way of paying, with enough coins or with gems for the rest, may lose
        // the unlock or run it twice.
        Stage::g_stage->showExpEffect(Point{}, DataMgr::instance()->getNeedExp(level), 60);
        offer({inCoins(3000)}, coinsHeld, 500);
        press("unlock_btn");
        if (coinsHeld < 3000)
            press("buy_btn");
        untilShown("level_label");
        EXPECT_EQ(text("level_label"), std::to_string(level + 1));
        EXPECT_EQ(ruin->unlocks.size(), 1u);
        play("wait 1\n tap ok_btn\n until-not level_label 2");
        // The flag was set by hand above; the level-up has to clear it, or nothing could be
        // gathered afterwards.
        EXPECT_FALSE(blocksGathering);
        EXPECT_FALSE(shown<UnlockObjectUI>());
    }
}

TEST_F(UnlockTest, NothingIsTakenForWhatCannotBePaidOrIsCalledOff)
{
    // 39 gems are held each time. The first two prices lack one gem, and in the second the 10
    // coins must stay although they would suffice. In the third the 39 gems cover their own entry,
    // but the missing coin would need a fortieth.
    for (const auto& [prices, coinsHeld] : {std::pair<PriceList, int>({inGems(40)}, 0),
                                            {{inCoins(10), inGems(40)}, 10},
                                            {{inCoins(10), inGems(39)}, 9}}) {
        offer(prices, coinsHeld, 39);
        press("unlock_btn");
        EXPECT_TRUE(shown<InsufficientDiaUI>());
        EXPECT_EQ(std::pair(coins(), gems()), std::pair(coinsHeld, 39));
        EXPECT_TRUE(ruin->unlocks.empty());
        Stage::g_stage->closeAllUI();
        wait(0.1);
    }

    offer({inCoins(3000)}, 2000, 500);
    press("unlock_btn");
    press("close");
    // The first press asked for gems to fill up the coins, and that was called off. With enough
    // coins now, the same popup must take coins only and not remember the earlier way.
    InventoryMgr::instance()->setCurrency(CURRENCY_COIN, 3000, 0);
    press("unlock_btn");
    EXPECT_EQ(std::pair(coins(), gems()), std::pair(0, 500));
}

TEST_F(UnlockTest, APriceThatIsNoneOfCoinsAndGemsIsNotOffered)
{
    expectFault("unlock mode not set.");
    for (const PriceList& prices : {PriceList(), PriceList{inCoins(5), payment::items(100001, 1)}}) {
        offer(prices, 100, 100);
        EXPECT_FALSE(Stage::g_stage->firstChild<UnlockObjectUI>());
    }
}

TEST_F(UnlockTest, TheInfoTellsTheLevelAndGoesWithTheNextTouch)
{
    const std::pair<const char*, const char*> cases[] = {
        {"station_normal", "17"}, {"roadside_shop", "7"}, {"fisher_house", "22"}, {"bakery", "0"}};
    for (const auto& [code, level] : cases) {
        play(std::string("look object:") + code);
        BuildingUnlockInfoUI::showBeside(objectOf(code));
        EXPECT_EQ(text("name"), objectOf(code)->object()->getName());
        // The space before the number matters: without it a 7 would also be found at the end of
        // 17.
        EXPECT_TRUE(text("unlockLevel").ends_with(std::string(" ") + level)) << text("unlockLevel");
        // The finger goes down and stays down, which shows that the touch itself closes the info
        // and not its release. The move and release below end the touch before the next building
        // is looked for.
        play("press 90 150");
        EXPECT_FALSE(Stage::g_stage->firstChild<BuildingUnlockInfoUI>());
        play("move 150 150 0.3\n release");
    }
}

TEST_F(UnlockTest, PicturesInBothLanguages)
{
    for (const std::string language : {"en", "ko"}) {
        play("language " + language);
        // Language and frame are chosen before makeItASite(), because its restart lets the farm
        // come up with both.
        phone.options.frame = language == "en" ? Size{1024, 768} : Size{1280, 640};
        makeItASite(45);
        tap("object:bakery");
        wait(0.5);
        picture("progress_" + language);
        play("look object:station_normal");
        BuildingUnlockInfoUI::showBeside(objectOf("station_normal"));
        wait(0.5);
        picture("unlock_info_" + language);
        // The two rounds differ in kind, price and layout file, so that the price in coins alone
        // and the one in coins and gems are both pictured. Only the latter may show count_coingem.
        ruin->is = language == "en" ? MapObjectKind::TrainStation : MapObjectKind::TsuriEntrance;
        offer(language == "en" ? PriceList{inCoins(30000)} : PriceList{inCoins(125000), inGems(40)}, 0, 0,
              language == "en" ? nullptr : "unlock_object_ui_tsuri");
        wait(0.5);
        picture("unlock_" + language);
        EXPECT_EQ(shows("count_coingem"), language == "ko");
    }
}

} // namespace
