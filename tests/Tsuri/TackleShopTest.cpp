// The player buys his fishing gear, with the game server beside it.
#include "Base/EnvMgr.h"
#include "Comm/Comm.h"
#include "Farm/Stage.h"
#include "Shell/GameApp.h"
#include "Toolkit/MsgBox.h"
#include "Tsuri/Core/StageTsuri.h"
#include "Tsuri/Core/TsuriInventoryMgr.h"
#include "Tsuri/Core/TsuriMgr.h"
#include "Tsuri/Progress/TsuriMailMgr.h"
#include "Tsuri/Shops/BuyTsuriItemUI.h"
#include "Tsuri/Shops/TsuriShop.h"
#include "Tsuri/Shops/TsuriShopPopups.h"
#include "engine/Durations.h"
#include "host/Angler.h"
#include "host/Judge.h"
#include "host/Monkey.h"
#include "tests/FarmTest.h"
#include "tests/SampleData.h"

namespace {

// 3 is both the kind of bait and the instance by which the tackle box finds it; the shop sells
// corn under a number of its own, 202.
constexpr int kCorn = 3, kCornPrice = 40;
constexpr int kGreenBrookRod = 104;
constexpr int kMinnows = 301;
constexpr int kBambooRodPrice = 150;

// openShop() sets the purse on the server, goes to the water at noon and opens one tab; the tests
// then buy through the cards and compare purse and tackle box with what they were.
class TackleShopTest : public FarmTest
{
protected:
    void SetUp() override
    {
        phone.setFirstFarm("grown");
        enterFarm();
    }

    static TsuriInventoryMgr& gear() { return *TsuriInventoryMgr::instance(); }
    static int held(CURRENCY_TYPE currency) { return gear().getCurrency(currency); }
    static int baits(int kind)
    {
        // A kind he has none of may have no entry at all, which counts as 0, so differences hold
        // for a first purchase too.
        const TsuriBait* bait = gear().getBaitByInstanceId(kind);
        return bait ? bait->total_count : 0;
    }
    static const TsuriShopItem& offer(int shopId) { return *TsuriMgr::instance()->getShopItem(shopId); }

    void openShop(TSURI_SHOP_TYPE tab, int fishCoins = 1000)
    {
        changePlayer([=](Json::Value& player) { player["currency"]["fish_coin"] = fishCoins; });
        // Noon leaves 43,200 seconds to the end of the day, so the tests that add 50,000 pass
        // exactly one midnight. The purse is changed before sailing, so it is known on arrival.
        play("clock noon\n sail\n settle");
        StageTsuri::g_stageTsuri->openShop(tab);
        settle();
        wait(1);
    }
    void buyCorn()
    {
        // It does not settle at the end: the caller decides whether the purchase goes through,
        // stops at the question for gems or is cut off by an end of the game.
        tap("Sweetcorn");
        wait(0.5);
        tap("yes_btn");
        wait(0.5);
    }
};

TEST_F(TackleShopTest, ARodIsBoughtAtThePriceOnItsCard)
{
    openShop(TSURI_SHOP_ROD);
    picture("tackle-shop-rods");
    const std::size_t rods = gear().getRodItems().size();
    tap("Green brook rod");
    wait(0.5);
    picture("tackle-shop-rod");
    const int price = std::atoi(text("price").c_str());
    tap("buy_btn");
    settle();
    EXPECT_EQ(held(CURRENCY_FISH_COIN), 1000 - price);
    EXPECT_EQ(gear().getRodItems().size(), rods + 1);
    untilShown("ok_btn");
    tap("ok_btn");
    wait(0.5);

    // The rod costs more than half of the 1000 coins, so a second one cannot be paid and the purse
    // must stay as it is.
    tap("Green brook rod");
    wait(0.5);
    tap("buy_btn");
    wait(0.5);
    picture("tackle-shop-too-poor");
    EXPECT_EQ(held(CURRENCY_FISH_COIN), 1000 - price);
    judge();
}

TEST_F(TackleShopTest, AFullTackleBoxIsToldOfBeforeAnythingIsPaid)
{
    openShop(TSURI_SHOP_ROD);
    // Fills the client's tackle box alone, with instance numbers from 100 on, until there is no
    // room; the server knows nothing of these rods. So the message must come from the client,
    // before a request goes out.
    for (int id = 100; gear().hasRoomForRod(); ++id)
        gear().addRod({.level = 1, .instance_id = id, .rod_id = 11101});
    tap("Green brook rod");
    wait(0.5);
    tap("buy_btn");
    wait(0.5);
    picture("tackle-shop-full");
    EXPECT_TRUE(shown<MsgBox>());
    EXPECT_FALSE(StageTsuri::g_stageTsuri->isPacketLoadingVisible());
    EXPECT_EQ(held(CURRENCY_FISH_COIN), 1000);
}

TEST_F(TackleShopTest, ABaitIsOnTheHookAndGemsPayWhatIsMissing)
{
    // 50 coins: the first corn takes 40 and leaves 10, the second lacks 30, which gems must cover.
    // A purchase brings 10 baits, and the second lot may not arrive before the gems are agreed to.
    openShop(TSURI_SHOP_BAIT, kCornPrice + 10);
    const int before = baits(kCorn);
    buyCorn();
    settle();
    EXPECT_EQ(held(CURRENCY_FISH_COIN), 10);
    EXPECT_EQ(baits(kCorn), before + 10);
    EXPECT_EQ(gear().getSelectedBait()->bait_id, kCorn);
    untilShown("ok_btn");
    tap("ok_btn");
    wait(0.5);

    buyCorn();
    picture("tackle-shop-shortfall");
    EXPECT_EQ(baits(kCorn), before + 10);
    const int gems = held(CURRENCY_GEM);
    tap("buy_btn");
    settle();
    EXPECT_EQ(held(CURRENCY_FISH_COIN), 0);
    EXPECT_LT(held(CURRENCY_GEM), gems);
    EXPECT_EQ(baits(kCorn), before + 20);
    judge();
}

TEST_F(TackleShopTest, ARefusedPurchaseCostsNothingAndBringsNothing)
{
    openShop(TSURI_SHOP_BAIT);
    const int before = baits(kCorn);
    expectFault("processTsuriShopBuy failed");
    play("refuse tsuri_shop_buy");
    buyCorn();
    settle();
    EXPECT_FALSE(StageTsuri::g_stageTsuri->isPacketLoadingVisible());
    EXPECT_EQ(baits(kCorn), before);
    EXPECT_EQ(held(CURRENCY_FISH_COIN), 1000);
    EXPECT_EQ(text("coin"), "1,000");
    judge();
}

TEST_F(TackleShopTest, FishBallsAreExchangedUntilTheDayIsOver)
{
    openShop(TSURI_SHOP_FISH_BALL);
    picture("tackle-shop-exchange");
    const int balls = held(CURRENCY_FISH_BALL);
    const auto choose = [] {
        const auto popup = TsuriShopFishBallPopup::createFromUIFile();
        popup->setItem(kMinnows);
        StageTsuri::g_stageTsuri->presentOnTop(popup, tsuriZ::kScreen);
        wait(0.5);
    };
    choose();
    tap("count_add");
    wait(0.5);
    picture("tackle-shop-exchange-two");
    tap("buy_btn");
    settle();
    EXPECT_EQ(held(CURRENCY_FISH_BALL), balls - 2 * offer(kMinnows).price());
    // Five a day: two taken leave 3. After the day has changed the count is 5 again.
    EXPECT_EQ(TsuriMgr::instance()->getFishBallLeftCount(offer(kMinnows)), 3);
    EXPECT_FALSE(shown<TsuriShopFishBallPopup>());
    untilShown("ok_btn");
    tap("ok_btn");
    wait(0.5);

    choose();
    // The day ends between the choice and the tap. The purchase must not go through on yesterday's
    // terms: the popup goes, the balls stay and the count starts anew.
    server().advanceClock(engine::kDay);
    tap("buy_btn");
    settle();
    picture("tackle-shop-renewed");
    EXPECT_FALSE(shown<TsuriShopFishBallPopup>());
    EXPECT_EQ(held(CURRENCY_FISH_BALL), balls - 2 * offer(kMinnows).price());
    EXPECT_EQ(TsuriMgr::instance()->getFishBallLeftCount(offer(kMinnows)), 5);
}

TEST_F(TackleShopTest, TheOpenShopTurnsToTheNewDay)
{
    openShop(TSURI_SHOP_ROD);
    tap("Green brook rod");
    wait(0.5);
    const std::int64_t endOfDay = TsuriMgr::instance()->getFishBallResetTime();
    play("clock +50000");
    wait(3);
    settle();
    EXPECT_EQ(TsuriMgr::instance()->getFishBallResetTime(), endOfDay + engine::kDay);
    EXPECT_FALSE(shown<TsuriShopRodPopup>()) << "its price was that of yesterday";
}

TEST_F(TackleShopTest, NobodyPaysMoreThanHeHasSeenWhenASaleEnds)
{
    constexpr int kDayBeforeSale = 1; // of corn; the shop opens at the next noon
    play("clock noon");
    // The remainder by 7 names a day of the week. A "clock noon" goes on to the next noon, so the
    // loop ends after at most six, and openShop() adds one more to reach the day of the sale.
    while (EnvMgr::instance()->serverNow() / engine::kDay % 7 != kDayBeforeSale)
        play("clock noon");
    openShop(TSURI_SHOP_BAIT, 25);
    ASSERT_LT(offer(202).price(), kCornPrice);
    const int gems = held(CURRENCY_GEM), before = baits(kCorn);
    buyCorn();
    ASSERT_TRUE(shown<BuyTsuriItemUI>()) << "for what is missing today";
    play("clock +50000");
    wait(3);
    settle();
    EXPECT_EQ(offer(202).price(), kCornPrice);
    // The popup may have closed with the old price or still stand there; in both cases nothing may
    // be paid and nothing may arrive.
    if (shown<BuyTsuriItemUI>())
        tap("buy_btn");
    settle();
    EXPECT_FALSE(StageTsuri::g_stageTsuri->isPacketLoadingVisible());
    EXPECT_EQ(held(CURRENCY_GEM), gems);
    EXPECT_EQ(held(CURRENCY_FISH_COIN), 25);
    EXPECT_EQ(baits(kCorn), before);
}

TEST_F(TackleShopTest, APurchaseIsTheFishersWhereverHeIsWhenItArrives)
{
    openShop(TSURI_SHOP_ROD);
    tap("Green brook rod");
    wait(0.5);
    server().spoilNext({.heldSeconds = 5, .action = "tsuri_shop_buy"});
    tap("buy_btn");
    // He leaves once the server is holding its answer, so the purchase is done there but unknown
    // to the client. The answer then finds him away from the shop and still has to be booked.
    until("the answer is on its way", [this] { return server().isHoldingReply(); });
    GameApp::instance()->gotoFarm();
    until(
        "the farm is shown", [] { return Stage::g_stage && !Stage::g_stage->isLoading(); }, 60);
    settle();
    EXPECT_LT(held(CURRENCY_FISH_COIN), 1000);
    judge();
}

TEST_F(TackleShopTest, PriceAndGoodsChangeHandsOnceWhateverBecomesOfTheReply)
{
    openShop(TSURI_SHOP_ROD);
    const Json::Value before = player();
    const int price = offer(kGreenBrookRod).price();
    tap("Green brook rod");
    wait(0.5);
    // The first answer is lost, and yet one price and one rod must have changed hands after
    // settling; a repeated request that was booked twice would show here.
    server().spoilNext({.dropped = true, .action = "tsuri_shop_buy"});
    tap("buy_btn");
    settle();
    Json::Value now = player();
    EXPECT_EQ(now["currency"]["fish_coin"], 1000 - price);
    EXPECT_EQ(now["tsuri"]["rods"].size(), before["tsuri"]["rods"].size() + 1);
    untilShown("ok_btn");
    tap("ok_btn");
    wait(0.5);

    StageTsuri::g_stageTsuri->openShop(TSURI_SHOP_BAIT);
    wait(0.5);
    buyCorn();
    enterFarm(); // the game has ended before any reply
    const Json::Value later = player();
    const bool isPaid = later["currency"]["fish_coin"].asInt() < 1000 - price;
    // The purse and the baits must tell the same: paid and delivered, or neither. The state in now
    // was taken after the rod and before the corn, so a difference is the corn's.
    EXPECT_EQ(isPaid, later["tsuri"]["baits"] != now["tsuri"]["baits"]);
    judge();
}

TEST_F(TackleShopTest, AFirstDayBringsABetterRod)
{
    changePlayer([](Json::Value& player) {
        player["tsuri"] = sampleFile("first_tackle.json");
        player["currency"]["fish_coin"] = 0;
    });
    play("clock noon\n restart\n sail 11\n settle");
    int fights = 0;
    // 40 is the limit that ends the loop if the coins do not come in; the real expectation, fewer
    // than 15, is checked after it.
    for (; fights < 40 && held(CURRENCY_FISH_COIN) < kBambooRodPrice; ++fights) {
        tap("btn_tsuri_start");
        if (fights == 0)
            tap("btn_ok"); // he is told how it is done
        ASSERT_TRUE(host::fightFish(60));
        for (int screens = 0; screens < 8 && !shows("btn_tsuri_start"); ++screens) {
            wait(2);
            if (shows("OK"))
                tap("OK");
            else if (!shows("btn_tsuri_start"))
                play("tap 284 20"); // a new page of the fish book
            wait(1);
        }
        untilShown("btn_tsuri_start");
        wait(0.5);
        // Letters are fetched and settled before their contents are taken, so that takeAttachAll()
        // finds the latest ones; what they bring may count towards the rod.
        Comm::instance()->tsuriMailGet();
        settle();
        TsuriMailMgr::instance()->takeAttachAll();
        settle();
    }
    EXPECT_LT(fights, 15) << "it takes him longer than a cup of tea";
    const std::size_t rods = gear().getRodItems().size();
    StageTsuri::g_stageTsuri->openShop(TSURI_SHOP_ROD);
    settle();
    wait(1);
    play("scroll-to \"Bamboo rod\"");
    tap("Bamboo rod");
    wait(0.5);
    tap("buy_btn");
    settle();
    EXPECT_EQ(gear().getRodItems().size(), rods + 1);
    // The shop was opened directly, so the level is checked on its own: by now he has to have
    // earned the one that unlocks it.
    EXPECT_GE(gear().getLevel(), TsuriMgr::factors().tsuriShopUnlockLevel);
    judge();
}

TEST_F(TackleShopTest, AMonkeyShopsWhateverGoesWrong)
{
    openShop(TSURI_SHOP_BAIT, 5000);
    play("troubles 11 5");
    host::Monkey::Memory memory;
    host::Monkey monkey(3, &phone, memory);
    for (int moves = 0; moves < 200; ++moves)
        ASSERT_TRUE(monkey.move()) << monkey.trail();
    EXPECT_EQ(host::judge(phone), "") << monkey.trail();
}

} // namespace
