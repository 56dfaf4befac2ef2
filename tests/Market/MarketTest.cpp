/*
 * Checks trading between farms, from the bounds of a single offer to the player's own stand,
 * visits to other stands and the billboard. The fixture enters a grown farm, and tests then drive
 * the windows with short scripts or send requests directly. Many of them change the server's stand
 * after the game has read it, or let something happen between a request and its answer. What
 * matters there is the order of the steps, with settle() as the point where answers have come in.
 * Goods, money and achievement counts are read before and after.
 */
#include "server/Market.h"
#include "Base/EnvMgr.h"
#include "Base/STR.h"
#include "Comm/Comm.h"
#include "Data/Item.h"
#include "Farm/Stage.h"
#include "Inventory/InventoryMgr.h"
#include "Mail/MailMgr.h"
#include "Market/BillboardUI.h"
#include "Market/Offer.h"
#include "Market/RoadsideShopMgr.h"
#include "Market/RoadsideShopUI.h"
#include "Progress/AchieveMgr.h"
#include "engine/Json.h"
#include "server/Mail.h"
#include "tests/FarmTest.h"
#include "tests/SampleData.h"

namespace {

constexpr int kWheat = 100001;
constexpr std::int64_t kUncle = 200, kMina = 201;

TEST(OfferTest, CountAndPriceStayWithinTheirBounds)
{
    Item item;
    item.marketPriceDefault = 30;
    item.marketPriceMax = 400;
    // An offer starts with half the stock, rounded up and at most ten: 3 gives 2, 20 gives 10, and
    // 500 also gives 10.
    for (const auto& [stock, count] : {std::pair{1, 1}, {2, 1}, {3, 2}, {20, 10}, {500, 10}})
        EXPECT_EQ(Offer(item, stock).count(), count) << stock;
    // With one piece in stock the count is at its lowest and highest at once. An offer without an
    // item has no price to raise.
    EXPECT_FALSE(Offer(item, 1).canAdd() || Offer(item, 1).canRemove() || Offer().canRaise());

    // Eight in stock give a count of 4 at 30 each, so 120. Taking one away leaves 3 and a price of
    // 90.
    Offer offer(item, 8);
    offer.remove();
    EXPECT_EQ(offer.price(), 90);
    offer.raise(1);
    EXPECT_EQ(offer.price(), 100);
    // The ceiling is 40 for each piece, 400 for ten, so three pieces stop at 120 however far the
    // price is raised.
    offer.raise(3);
    EXPECT_EQ(offer.price(), 120);
    offer.remove();
    EXPECT_EQ(offer.price(), 80) << "the ceiling for two";
    // The price never drops to zero but stops at 1. Adding a piece then puts the default price of
    // 30 on top, which makes 31.
    offer.lower(3);
    EXPECT_EQ(offer.price(), 1);
    offer.add();
    EXPECT_EQ(offer.price(), 31);
}

class MarketTest : public FarmTest
{
protected:
    static constexpr int kListings = 28;
    static constexpr int kPurchases = 29;

    MarketTest()
    {
        phone.setFirstFarm("grown");
        enterFarm();
    }

    void openStand() { play("tap object:roadside_shop\n until slot1 5"); }
    // The slot must be empty and the stand open. The offer is registered as the window proposes
    // it, and the last step waits until that window has closed.
    void listWheat(const std::string& slot)
    {
        play("tap " + slot +
             "\n tap silo_tab_btn\n wait 0.3\n tap wheat\n tap btn_register\n until-not btn_register 2");
    }
    // The flag is set before the request because it is the arrival at the other farm that opens
    // the stand. Both the farm and the stand's listings must be loaded before a test may tap.
    void visitStand(std::int64_t owner)
    {
        RoadsideShopUI::g_openAfterGetUserHome = true;
        Comm::instance()->getUserHome(owner, false);
        until("the stand", [] { return !Stage::g_stage->isLoading() && market().isLoaded(); });
        wait(3);
    }
    template <class Change>
    void changeStand(std::int64_t owner, Change change)
    {
        server().use([&](server::World& world) { change(server::standOf(world.player(owner))); });
    }

    static RoadsideShopMgr& market() { return *RoadsideShopMgr::instance(); }
    static int counted(int achievement) { return AchieveMgr::instance()->getAchieveInfo(achievement)->value; }
    static EnvMgr& env() { return *EnvMgr::instance(); }
    static int coins() { return InventoryMgr::instance()->getCurrency(CURRENCY_COIN); }
    static int gems() { return InventoryMgr::instance()->getCurrency(CURRENCY_GEM); }
    static int wheat() { return InventoryMgr::instance()->getCount(kWheat); }
};

TEST_F(MarketTest, ARefusedListingGivesBackItsOwnGoodsAndItsAdvert)
{
    openStand();
    const int listings = counted(kListings);
    listWheat("slot1");
    play("settle\n clock +14400\n until btn_sold 20");
    // The day's quota is marked as used up, so that the server refuses the next listing although
    // the game still believes it is possible.
    changeStand(env().userId, [](server::Stand& stand) {
        stand.dayEndsAt += server::kDay; // it may have ended while he waited for the buyer
        stand.listedToday = server::Stand::kListingsPerDay;
    });
    // Read after the first sale and before the refused attempt. Goods, advert time and action id
    // must all return to exactly these values.
    const auto before = std::tuple(wheat(), env().nextAdTime, env().clientActionId);
    listWheat("slot2");
    untilShown(STR::get("ROADSHOP_SELL_MAX"));
    EXPECT_EQ(std::tuple(wheat(), env().nextAdTime, env().clientActionId), before);
    EXPECT_TRUE(market().find(1) && !market().find(2));
    settle();
    EXPECT_EQ(counted(kListings), listings + 1);

    // The stand has closed and another id is in use when the refusal comes.
    const std::int64_t id = env().clientActionId;
    // Moves the counter on by two, as if other actions had used ids since. The refusal may take
    // back an id only if it is still the latest, so this value has to remain.
    env().clientActionId += 2;
    // The request is sent without the window, so the goods are taken out by hand. Otherwise giving
    // them back would leave three too many.
    InventoryMgr::instance()->decreaseCount(kWheat, 3);
    Comm::instance()->roadshopRegister(id, 15, false, 2, kWheat, 3, env().serverNow());
    shown<RoadsideShopUI>()->close();
    settle();
    EXPECT_EQ(wheat(), std::get<0>(before));
    EXPECT_EQ(env().clientActionId, id + 2);
    EXPECT_TRUE(shows("stand_notice")) << "the sale of the first slot";

    // The counter moved by hand is put back and the expected refusals are collected before judge()
    // looks at the result.
    env().clientActionId = id;
    server().takeRefusals();
    judge(); // the refused listing counts for no achievement
}

TEST_F(MarketTest, TheBalloonTellsOfASaleAtOnceWhileAnybodyHoldsTheLink)
{
    openStand();
    listWheat("slot1");
    // This handle lives to the end of the test and keeps the link in use after the stand closes,
    // which lets the sale be pushed to the game.
    const SslComm::Use asForHelp = SslComm::instance()->connect();
    shown<RoadsideShopUI>()->close();
    Comm::instance()->roadshopGet(); // its answer finds the stand closed
    play("settle\n wait 2\n expect-not stand_notice");
    EXPECT_FALSE(market().isLoaded());
    play("clock +14400\n until stand_notice 20");
    openStand();
    play("tap btn_sold\n tap close\n until-not stand_notice 2");
}

TEST_F(MarketTest, TheNextLookAtHisRecordTellsOfSalesAndLetters)
{
    openStand();
    listWheat("slot1");
    // Nobody holds the link once the stand is closed, so the sale stays unknown until the player's
    // record is fetched below.
    play("tap close\n settle\n clock +14400");
    const int letters = MailMgr::instance()->getMailCount();
    server().use([](server::World& world) {
        sendMail(world.player(env().userId), server::MailText::Present,
                 server::Goods::of(server::Currency::Coin, 5));
    });
    Comm::instance()->getUserInfo();
    untilShown("stand_notice");
    until("the letter", [=] { return MailMgr::instance()->getMailCount() == letters + 1; });
}

TEST_F(MarketTest, AStandThatWasAskedForEarlierUndoesNoPushedSale)
{
    openStand();
    listWheat("slot1");
    play("settle\n tap slot1\n until \"On sale\" 2\n clock +14400\n until btn_sold 20\n"
         "expect-not \"On sale\""); // its window goes with the sale

    // Builds the outdated answer: a stand whose only row names the owner and holds no listing. It
    // replaces the server's next answer to roadshop_get.
    Json::Value earlier = parsed(R"({"error_code": 0, "result": [{"name": "roadshop_get"}]})");
    earlier["result"][0]["data"]["roadshop_list"][0]["user_id"] = env().userId;
    server().spoilNext({.text = json::compact(earlier), .action = "roadshop_get"});
    Comm::instance()->roadshopGet();
    // The using-declaration opens processResult to the test, while its address still has the type
    // of a member of SslComm and so works on the real instance. The push is delivered by hand
    // after the request and before its answer.
    struct Link : SslComm
    {
        using SslComm::processResult;
    };
    (SslComm::instance()->*&Link::processResult)(parsed(R"({"name": "roadshop_buy_sync"})"));
    settle();
    EXPECT_TRUE(market().find(1) && market().find(1)->isSold);
}

TEST_F(MarketTest, AStandThatWasAskedForEarlierBringsNoCollectedCoinsBack)
{
    openStand();
    listWheat("slot1");
    play("settle\n clock +14400\n until btn_sold 20");
    // The stand is requested before the reward, so its answer still contains the sold listing. The
    // slot is emptied locally meanwhile, and that late answer must not fill it again or count the
    // sale once more.
    Comm::instance()->roadshopGet();
    Comm::instance()->roadshopReward(market().find(1)->clientActionId, 1);
    market().erase(1);
    settle();
    EXPECT_FALSE(market().find(1));
    EXPECT_EQ(env().roadshopSoldCount, 0);
}

TEST_F(MarketTest, AStandThatTheServerRefusesIsAskedForAgainAndThenClosed)
{
    // After two refusals the third request succeeds and the stand stays open. A third refusal ends
    // the attempts, with a message and the stand closed.
    for (const int refusals : {2, 3}) {
        for (int i = 0; i < refusals; ++i)
            server().refuseNext("roadshop_get");
        play("tap object:roadside_shop\n settle");
        EXPECT_EQ(shows(STR::get("REQUEST_REFUSED")), refusals == 3);
        EXPECT_EQ(shown<RoadsideShopUI>() != nullptr, refusals == 2);
        Stage::g_stage->closeAllUI();
        wait(1);
    }
}

TEST_F(MarketTest, GemsThrowOutAndAddASlot)
{
    const int gemsBefore = gems(), wheatBefore = wheat();
    openStand();
    listWheat("slot1");
    play("tap slot1\n until ad_runs 2\n tap btn_delete\n until-not btn_delete 5");
    EXPECT_FALSE(market().find(1));
    play("drag slot4 slot1 0.5\n wait 1\n tap btn_locked_gem\n wait 0.5\n tap upgrade\n until slot6 2");
    EXPECT_EQ(market().slotCount, 5);
    // One gem and nine gems are paid in the two steps above. The ten wheat that were thrown out do
    // not come back.
    EXPECT_EQ(gems(), gemsBefore - 1 - 9);
    EXPECT_EQ(wheat(), wheatBefore - 10);
    judge();
}

TEST_F(MarketTest, WhoComesTooLateKeepsHisCoins)
{
    for (const std::int64_t owner : {kMina, kUncle}) { // at the uncle's, only the purchase itself is refused
        visitStand(owner);
        const int item = market().find(1)->itemId;
        const auto held = [item] { return std::pair(coins(), InventoryMgr::instance()->getCount(item)); };
        const auto before = held();
        // The listing is sold on the server after the visitor has loaded the stand, so he still
        // sees it on offer and taps it in good faith.
        changeStand(owner, [](server::Stand& stand) {
            stand.listings[0].isSold = true;
            stand.listings[0].soldAt = stand.listings[0].listedAt;
        });
        tap("slot1");
        untilShown(STR::get("ROADSHOP_LOCK_FAILED"));
        play("tap ok\n settle\n until btn_other_sold 2");
        EXPECT_EQ(held(), before) << owner;
        EXPECT_FALSE(Stage::g_stage->isPacketLoadingVisible());
    }
}

TEST_F(MarketTest, APurchaseCountsOnlyWhenItIsGranted)
{
    visitStand(kMina);
    const int purchases = counted(kPurchases);
    play("tap slot1\n until btn_other_sold 5\n settle");
    EXPECT_EQ(counted(kPurchases), purchases + 1);

    // The refusal comes at the purchase itself. The count first rises to two, ahead of the answer,
    // and has to fall back to one.
    server().refuseNext("roadshop_buy", 50004); // sold, in spite of his lock
    tap("slot2");
    until("he has paid", [=] { return counted(kPurchases) == purchases + 2; });
    untilShown(STR::get("ROADSHOP_LOCK_FAILED"));
    settle();
    EXPECT_EQ(counted(kPurchases), purchases + 1);
}

TEST_F(MarketTest, AVisitorNeedsCoinsAndRoomAndGetsOnlyWhatHeReserved)
{
    visitStand(kMina);
    InventoryMgr* wallet = InventoryMgr::instance();
    // A copy, because the listing in the market is altered further down while its price and count
    // are still needed.
    const RBox listing = *market().find(1);
    // Leaves him one coin short. With a price of 50 and 200 coins it adds -151, which leaves 49,
    // and the window asks for the missing 1.
    wallet->addCurrency(CURRENCY_COIN, listing.itemPrice - 1 - coins());
    play("tap slot1\n until currency_value 2\n expect currency_value \"1\"\n tap ok\n wait 0.5");
    wallet->addCurrency(CURRENCY_COIN, 1);

    tap("slot1");
    until("the lock", [] { return Stage::g_stage->isPacketLoadingVisible(); });
    // The id changes while the lock is on its way, so what was reserved is no longer what lies in
    // the slot. Nothing may be bought, and the reservation has to be released.
    ++market().find(1)->clientActionId;
    play("settle\n wait 0.5\n settle");
    EXPECT_EQ(coins(), listing.itemPrice);
    EXPECT_EQ(server().actions().back(), "roadshop_item_unlock");

    // Fills the silo until there is room for one piece less than the listing holds. With 100
    // places, 40 taken and a listing of 10, it adds 51 and leaves 9 free.
    wallet->increaseCount(kWheat, wallet->getSiloMaxCount() - wallet->getSiloCount() - listing.itemCount + 1);
    play("tap slot1\n until btn_expand 2\n until-not slot1 2");
    EXPECT_EQ(coins(), listing.itemPrice);
}

TEST_F(MarketTest, TheBoardRemembersItsPageAndABlankRowLeadsNowhere)
{
    play("tap object:billboard\n until item_name 5");
    // Three drags lead from the first page to the fourth, the one the board must open on again
    // after it was closed.
    for (int page = 1; page < 4; ++page)
        play("drag 400 170 150 170 0.3\n wait 0.5");
    play("expect-not item_name\n tap item1\n wait 1");
    EXPECT_TRUE(shown<BillboardUI>() && env().isOwnHome());
    play("tap close\n wait 0.5\n tap object:billboard\n until mark 2");
    EXPECT_EQ(shown<BillboardUI>()->firstChild<PagedScrollLayer>()->currentPage(), 4);

    const int before = gems();
    // The first reset costs 1 gem and the second 2, after which the price shown is 3. A day later,
    // 86400 seconds, it starts at 1 again.
    play("wait 0.5\n tap btn_reset\n until item_name 5\n wait 0.5\n tap btn_reset\n wait 0.5\n settle\n "
         "expect "
         "reset_price \"3\"");
    EXPECT_EQ(gems(), before - 1 - 2);
    play("clock +86400\n wait 0.1\n expect reset_price \"1\"\n tap btn_reset\n wait 0.5");
    judge();
}

TEST_F(MarketTest, TheMonkeyTradesWithoutADifference)
{
    for (int seed = 1; seed <= 3; ++seed) {
        openStand();
        // Later rounds begin with whatever the round before left behind, so wheat is listed only
        // if the first slot is free.
        if (!market().find(1))
            listWheat("slot1");
        // Judging after every seed ties a difference to the round that caused it.
        play("monkey " + std::to_string(seed) + " 60\n judge");
    }
}

} // namespace
