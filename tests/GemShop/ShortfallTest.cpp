// The dialogs that take gems for what is missing, and those that ask or tell before anything is spent.
#include "Base/STR.h"
#include "Comm/Comm.h"
#include "Comm/GlobalLock.h"
#include "Data/DataMgr.h"
#include "Farm/Stage.h"
#include "GemShop/BuyItemUI.h"
#include "GemShop/BuyObjectUI.h"
#include "GemShop/CoinShop.h"
#include "GemShop/ConfirmSpendUI.h"
#include "GemShop/InsufficientDiaUI.h"
#include "Inventory/InventoryMgr.h"
#include "Inventory/ItemInfo.h"
#include "Inventory/Payment.h"
#include "Toolkit/GeometryUtil.h"
#include "Tsuri/Core/TsuriMgr.h"
#include "engine/View.h"
#include "tests/FarmTest.h"
#include "tests/FindNodes.h"
#include "tests/SampleData.h"

#include <limits>

namespace {

using payment::currency;
using payment::items;
using Heard = std::vector<std::string>;

// The look test counts on from this id to get six different items.
constexpr int kWheat = 100001;
// Every test starts with this many gems, and gemsSpent() counts down from it.
constexpr int kGems = 500;

// Stands in for whatever opened a dialog and writes down each callback in heard, so a test can
// compare the exact calls and their order.
struct Requester : UILayerModal, MakeObjectInterface, ObjectPriceInterface
{
    bool makeItem(Item* item, bool withGems, bool asksAgain) override
    {
        // Notes a proper make only if gems are allowed, no further question is asked and the
        // ingredients are already in the wallet. This catches a dialog that calls back before
        // adding what was bought.
        heard.push_back(withGems && !asksAgain && item->isEnoughIngredients(0) ? "make " + item->code
                                                                               : "wrong make");
        return true;
    }
    bool deleteObject(bool withGems) override
    {
        return heard.emplace_back(withGems ? "delete" : "wrong delete"), true;
    }
    void itemPurchased() override { heard.emplace_back("purchased"); }
    void objectPurchased(bool paid) override { heard.emplace_back(paid ? "paid" : "unpaid"); }
    bool checkStillOnSale() override { return isOnSale; }
    PriceList getInsufficientPrices(bool) const override { return missing; }

    // What the object dialog finds missing when it asks through getInsufficientPrices().
    PriceList missing;
    bool isOnSale = true;
    Heard heard;
};

// Fixture for the dialogs that cover a shortfall with gems. It fixes the player's gems and the
// price of wheat, so that each expected sum can be worked out by hand.
class ShortfallTest : public FarmTest
{
protected:
    void SetUp() override
    {
        enterFarm();
        stage = Stage::g_stage;
        requester = make<Requester>();
        wallet()->setCurrency(CURRENCY_GEM, kGems, 0);
        // With wheat at 4 gems, the 500 gems in the wallet buy 125 of it.
        DataMgr::instance()->getItem(kWheat)->priceGem = 4;
    }
    void TearDown() override
    {
        // Lets go of the requester before the base class takes the game down, since it is a node
        // of that game.
        requester = nullptr;
        FarmTest::TearDown();
    }

    static InventoryMgr* wallet() { return InventoryMgr::instance(); }
    static int gemsSpent() { return kGems - wallet()->getCurrency(CURRENCY_GEM); }
    // The rate is the number of gems for 1000 coins, and part of a gem counts as a whole one. At
    // 40, 1500 coins cost 60 gems and 1501 cost 61.
    static void setCoinRate(int rate)
    {
        Json::Value factors;
        factors["EXCHANGE_RATE_GEM_COIN"] = rate;
        factors["EXCHANGE_RATE_GEM_RED_MARBLE"] = 2000; // no dialog asks for it
        factors["EXCHANGE_RATE_GEM_DAILY_MISSION_POINT"] = 1000;
        // The factors are handed over as a whole, so the present limit is copied into them to keep
        // it as it was.
        factors["USER_MAX_CURRENCY"] = DataMgr::factors().userMaxCurrency;
        DataMgr::instance()->setFactors(factors);
    }
    void offerItems(const PriceList& missing, BuyItemUI::MODE mode = BuyItemUI::PURCHASE_ITEM)
    {
        stage->openBuyItemUI(mode, requester, missing);
        wait(0.5); // it takes no payment before
    }
    void offerObject(const PriceList& missing)
    {
        // Set before opening, because this dialog is given no list and has to ask the requester
        // for it.
        requester->missing = missing;
        stage->openBuyObjectUI(requester, requester);
        wait(0.5);
    }
    void askBeforeUsing(std::size_t count)
    {
        std::vector<Item*> crops = DataMgr::instance()->getItemList(Item::SILO);
        // The data must hold at least count silo items, since resize() would otherwise fill up
        // with null pointers.
        crops.resize(count);
        const auto question = ConfirmSpendUI::createFromUIFile();
        // Each answer leaves its own word in heard, so a test sees which one was given and how
        // often.
        question->setSpendingInfo(
            crops, [this] { requester->heard.emplace_back("use"); },
            [this] { requester->heard.emplace_back("stop"); });
        stage->addChild(question);
        stage->openUI(question);
    }
    void tapAndWait(const std::string& name)
    {
        tap(name);
        wait(0.3);
    }

    Stage* stage = nullptr;
    Ref<Requester> requester;
};

TEST_F(ShortfallTest, EachDialogHasItsOwnPrices)
{
    setCoinRate(40);
    TsuriMgr::instance()->setFactors(parsed(R"({"EXCHANGE_RATE_GEM_FISH_COIN": 100})"));
    // Each case goes to both dialogs. The item dialog multiplies by the count while the object
    // dialog takes one price per kind of item, so 3 wheat cost 12 gems in one and 4 in the other.
    const struct
    {
        PriceList missing;
        const char* forItems;
        const char* forObject;
    } cases[] = {
        {{currency(CURRENCY_COIN, 1)}, "1", "1"},
        {{currency(CURRENCY_COIN, 1500)}, "60", "60"},
        {{currency(CURRENCY_COIN, 1501)}, "61", "61"},
        {{currency(CURRENCY_COIN, std::numeric_limits<int>::max())}, "85899346", "85899346"},
        {{items(kWheat, 3)}, "12", "4"},
        {{items(kWheat, 1'000'000'000), currency(CURRENCY_COIN, 250)}, "4000000010", "14"},
        {{currency(CURRENCY_COIN, 250), currency(CURRENCY_RED_MARBLE, 2)}, "0", "0"},
        {{currency(CURRENCY_FISH_COIN, 30)}, "0", "3"},
    };
    for (const auto& [missing, forItems, forObject] : cases) {
        offerItems(missing);
        EXPECT_EQ(text("count_gem"), forItems);
        shown<BuyItemUI>()->close();
        offerObject(missing);
        EXPECT_EQ(text("count_gem"), forObject);
        shown<BuyObjectUI>()->close();
    }
    // Opening and closing the dialogs must not cost anything.
    EXPECT_EQ(gemsSpent(), 0);
}

TEST_F(ShortfallTest, BoughtIngredientsAreThereWhenTheMakingGoesOn)
{
    Item* bread = DataMgr::instance()->getItem("bread");
    // Leaves exactly one wheat, so that the recipe lacks wheat and the dialog should list a single
    // item.
    wallet()->decreaseCount(kWheat, wallet()->getCount(kWheat) - 1);
    const int lacking = bread->getInsufficientIngredients(0).at(0).count;

    stage->openBuyItemUIAsMake(requester, bread, 0);
    EXPECT_EQ(text("count_item_1"), std::to_string(lacking));
    EXPECT_FALSE(shows("icon_item_2"));
    tapAndWait("buy_btn");

    // The requester only notes this if the bought wheat was in the wallet by the time it was
    // called.
    EXPECT_EQ(requester->heard, Heard{"make bread"});
    EXPECT_EQ(gemsSpent(), 4 * lacking);
    EXPECT_FALSE(shown<BuyItemUI>());
}

TEST_F(ShortfallTest, AllEntriesArePaidAndAllButMissionPointsAreAdded)
{
    setCoinRate(40);
    const int coins = wallet()->getCurrency(CURRENCY_COIN), wheat = wallet()->getCount(kWheat);
    const int points = wallet()->getCurrency(CURRENCY_DAILY_MISSION_POINT);
    // Five entries of the same item are not merged beforehand, so each has to be paid and added: 5
    // wheat for 20 gems.
    PriceList seven(5, items(kWheat, 1));
    seven.push_back(currency(CURRENCY_DAILY_MISSION_POINT, 3));
    seven.push_back(currency(CURRENCY_COIN, 50));

    // The mode decides which callback follows the payment, here deleteObject().
    offerItems(seven, BuyItemUI::DELETE_OBJECT);
    EXPECT_EQ(textOf(stage, "message"), STR::get("BUY_MISSION_POINT_UI_MESSAGE"));
    tapAndWait("buy_btn");

    EXPECT_EQ(requester->heard, Heard{"delete"});
    // 20 gems for the wheat, 3 for the mission points at 1000 gems per 1000 points, and 2 for 50
    // coins at 40 per 1000.
    EXPECT_EQ(gemsSpent(), 20 + 3 + 2);
    EXPECT_EQ(wallet()->getCount(kWheat), wheat + 5);
    EXPECT_EQ(wallet()->getCurrency(CURRENCY_COIN), coins + 50);
    // The points are paid for but not added to the wallet, unlike the other entries.
    EXPECT_EQ(wallet()->getCurrency(CURRENCY_DAILY_MISSION_POINT), points);
}

TEST_F(ShortfallTest, TooFewGemsCloseTheRequesterAndChargeNothing)
{
    // Unlike in the other tests, the requester is really on the stage and open, so that its
    // closing can be observed.
    stage->addChild(requester);
    requester->open();
    // 126 wheat cost 504 gems, just more than the 500 in the wallet.
    offerItems({items(kWheat, kGems / 4 + 1)});
    tapAndWait("buy_btn");

    EXPECT_TRUE(shown<InsufficientDiaUI>());
    EXPECT_FALSE(shown<BuyItemUI>());
    EXPECT_FALSE(requester->isOpen());
    EXPECT_EQ(requester->heard, Heard{});
    EXPECT_EQ(gemsSpent(), 0);
}

TEST_F(ShortfallTest, GemsAreNotBoughtWithGemsAndThePlayerIsToldOnce)
{
    // A shortfall of gems can't be covered with gems, so neither dialog may stay open. Only the
    // object's requester is told of the outcome.
    offerItems({items(kWheat, 1), currency(CURRENCY_GEM, 3)});
    offerObject({currency(CURRENCY_GEM, 3)});
    wait(0.3);
    EXPECT_FALSE(shown<ShortfallUI>());
    EXPECT_EQ(requester->heard, Heard{"unpaid"});

    // A single no has to clear the stage. A second dialog of the same kind beneath would show up
    // in the checks that follow.
    tapAndWait("no");
    EXPECT_FALSE(shown<InsufficientDiaUI>());
    EXPECT_EQ(stage->getCurUI(), nullptr);
    EXPECT_EQ(gemsSpent(), 0);
}

TEST_F(ShortfallTest, TheBuyerOfAnObjectHearsOneOutcome)
{
    const int wheat = wallet()->getCount(kWheat);
    // Opens the dialog, plays the commands and returns what was heard, emptying the list so that
    // each outcome is judged alone. Two calls for one dialog would fail the comparison.
    const auto outcomeOf = [this](const PriceList& missing, const std::string& commands) {
        offerObject(missing);
        play(commands + "\n wait 0.5");
        EXPECT_FALSE(shown<BuyObjectUI>());
        return std::exchange(requester->heard, {});
    };
    EXPECT_EQ(outcomeOf({items(kWheat, 3)}, "tap close"), Heard{"unpaid"});
    // A tap beside the dialog counts as closing it.
    EXPECT_EQ(outcomeOf({items(kWheat, 3)}, "tap 10 150"), Heard{"unpaid"});
    // The object goes off sale while its dialog is open, so the buy button must end without
    // payment.
    requester->isOnSale = false;
    EXPECT_EQ(outcomeOf({items(kWheat, 3)}, "tap buy_btn"), Heard{"unpaid"});
    requester->isOnSale = true;
    // This many coins cost more than the wallet holds, so the last tap answers the dialog about
    // too few gems.
    EXPECT_EQ(outcomeOf({currency(CURRENCY_COIN, 9'000'000)}, "tap buy_btn\n wait 0.5\n tap no"),
              Heard{"unpaid"});
    EXPECT_EQ(gemsSpent(), 0);

    EXPECT_EQ(outcomeOf({items(kWheat, 3)}, "tap buy_btn"), Heard{"paid"});
    EXPECT_EQ(gemsSpent(), 4);
    // Wheat bought for an object goes straight into it, so the wallet's count stays as it was.
    EXPECT_EQ(wallet()->getCount(kWheat), wheat);
}

TEST_F(ShortfallTest, AShortfallThatCannotBeShownIsNotSold)
{
    // Five entries are more than the object dialog can show, and it reports this as a fault.
    // Buying must then be turned down, or the player would pay for something not displayed.
    expectFault("Not supported price count.");
    offerObject(PriceList(5, items(kWheat, 1)));
    tapAndWait("buy_btn");
    EXPECT_EQ(requester->heard, Heard{"unpaid"});
    EXPECT_EQ(gemsSpent(), 0);
}

TEST_F(ShortfallTest, AnItemWithoutAPriceIsNotThrownIn)
{
    Item* bread = DataMgr::instance()->getItem("bread");
    // Without a price the bread would count as free next to the wheat. The whole list has to be
    // refused instead, by both dialogs.
    bread->priceGem = 0;
    const PriceList missing = {items(kWheat, 1), items(bread->id, 1)};

    offerItems(missing);
    play("tap buy_btn\n wait 0.5\n tap no\n wait 0.5");
    offerObject(missing);
    tapAndWait("buy_btn");

    // Only the object dialog reports a refusal, so one entry is expected from the two attempts.
    EXPECT_EQ(requester->heard, Heard{"unpaid"});
    EXPECT_EQ(gemsSpent(), 0);
}

TEST_F(ShortfallTest, ABalloonNamesTheIconUnderTheFingerAndStaysOnTheScreen)
{
    offerItems(PriceList(6, items(kWheat, 2)));
    for (const std::string icon : {"icon_item_1", "icon_item_6"}) {
        play("wait 0.5\n press " + icon + "\n wait 0.5");
        const ItemInfo* balloon = shown<ItemInfo>();
        ASSERT_TRUE(balloon);
        // One comparison for both ends of the row: the balloon of the first icon has to lie to the
        // right of it, and that of the sixth to the left, where there is room.
        EXPECT_EQ(balloon->position().x > middleOf(node(icon)).x, icon == "icon_item_1");
        EXPECT_TRUE(shows(DataMgr::instance()->getItem(kWheat)->getName()));
        // Lifting the finger takes away the balloon but not the dialog beneath it.
        play("release\n wait 0.1");
        EXPECT_FALSE(shown<ItemInfo>());
    }
    EXPECT_TRUE(shown<BuyItemUI>());
}

TEST_F(ShortfallTest, TheLastCropIsUsedOnlyOnAYes)
{
    askBeforeUsing(5);
    EXPECT_TRUE(shows("icon_item_4"));
    // A tap before the dialog has fully opened must be ignored, or a stray second tap would answer
    // a question the player hasn't read.
    Input::tap({10, 150}); // while it pops up
    wait(0.5);
    EXPECT_EQ(requester->heard, Heard{});
    // The same tap once the dialog is open means stop.
    Input::tap({10, 150});
    wait(0.1);
    askBeforeUsing(1);
    EXPECT_FALSE(shows("icon_item_2"));
    tapAndWait("stop_btn");
    askBeforeUsing(2);
    tapAndWait("use_btn");

    // One stop from the tap beside the dialog, one from its button, and a use only from the
    // explicit yes.
    EXPECT_EQ(requester->heard, (Heard{"stop", "stop", "use"}));
    EXPECT_FALSE(shown<ConfirmSpendUI>());
}

TEST_F(ShortfallTest, ALockThatIsNotGrantedEndsTheWaitAsRefused)
{
    std::vector<bool> answers;
    // Sets the lock's state by hand in place of a reply. Whatever the state, the callback has to
    // come and the loading overlay has to go.
    const auto awaitLock = [&](GlobalLock::STATE state) {
        GlobalLock::beginWait();
        GlobalLock::await(stage, [&](bool granted) { answers.push_back(granted); });
        EXPECT_TRUE(stage->isPacketLoadingVisible());
        GlobalLock::g_lockState = state;
        settle();
        wait(0.5);
        EXPECT_FALSE(stage->isPacketLoadingVisible());
    };
    awaitLock(GlobalLock::GRANTED);
    awaitLock(GlobalLock::REFUSED);
    // With the state left at waiting, the wait has to end by itself and count as refused.
    awaitLock(GlobalLock::WAITING); // the reply never comes
    // One answer for each wait, so a callback that came twice would fail here too.
    EXPECT_EQ(answers, (std::vector{true, false, false}));
}

TEST_F(ShortfallTest, TheCoinPanelGoesAtATapBesideIt)
{
    stage->addChild(CoinShop::createFromUIFile());
    // A tap on the panel itself must not count as one beside it.
    tapAndWait("board");
    EXPECT_TRUE(shown<CoinShop>());
    play("tap 10 150\n wait 0.3");
    EXPECT_FALSE(shown<CoinShop>());
}

// Runs the same layout check for each pair of language and screen size.
class ShortfallLookTest : public ShortfallTest,
                          public testing::WithParamInterface<std::pair<std::string, Size>>
{
    void SetUp() override
    {
        // The options are set before the base SetUp(), since that already starts the game with
        // them.
        std::tie(phone.options.language, phone.options.frame) = GetParam();
        ShortfallTest::SetUp();
    }
};

TEST_P(ShortfallLookTest, EveryDialogFitsTheScreen)
{
    // Takes a picture, checks that the dialog's board lies within the design size, and closes the
    // dialog so that the next one stands alone. The language in the picture's name keeps the runs
    // from overwriting each other.
    const auto check = [this](const std::string& name) {
        wait(0.5);
        picture(name + "_" + GetParam().first);
        const Node* board = node("board");
        EXPECT_TRUE(RectUtil::containsRect({{}, View::designSize()}, board->boundingBox())) << name;
        shown<UILayerModal>()->close();
    };
    PriceList six;
    for (int n = 0; n < 6; ++n)
        six.push_back(items(kWheat + n, 1 + 7 * n));
    offerItems(six);
    check("buy_item");
    offerObject({currency(CURRENCY_COIN, 125'000), items(kWheat, 2)});
    check("buy_object");
    askBeforeUsing(3);
    check("use_up");
    stage->openInsufficientDiaUI();
    check("too_few_gems");
}

// Pairs a wide 2:1 screen with English and a 4:3 one with Korean, to cover different text widths
// and proportions.
INSTANTIATE_TEST_SUITE_P(Phones, ShortfallLookTest,
                         testing::Values(std::pair("en", Size{1280, 640}), std::pair("ko", Size{1024, 768})));

} // namespace
