// Purchases for real money, from the gem shop through the store to the wallet on both sides.
#include "tests/FarmTest.h"

#include "Base/EnvMgr.h"
#include "Base/STR.h"
#include "Base/ScreenLog.h"
#include "Comm/Comm.h"
#include "Events/EventMgr.h"
#include "Farm/Stage.h"
#include "GemShop/GemPackageBuyUI.h"
#include "GemShop/GemPackageEvents.h"
#include "GemShop/GemShopUI.h"
#include "GemShop/InsufficientDiaUI.h"
#include "GemShop/purchase.h"
#include "Inventory/InventoryMgr.h"
#include "Shell/GameApp.h"
#include "Toolkit/SimpleTimer.h"
#include "Tsuri/Progress/TsuriHUD.h"
#include "engine/Clock.h"
#include "engine/Durations.h"
#include "engine/Files.h"
#include "engine/SafeJson.h"
#include "host/Store.h"
#include "host/VisibleNodes.h"
#include "koravel/StandIn.h"
#include "server/Mail.h"

namespace {

using velmorax::koravel::StandIn;

constexpr const char* kHandful = "tobbinmoor.gems_2"; // 100 paid gems and 10 free ones
constexpr const char* kBasket = "tobbinmoor.harvest_basket";
constexpr const char* kFirstSteps = "tobbinmoor.first_steps";

// Holds either a wallet balance or the difference between two balances. Free gems come first in
// the braces, so Gems{10, 100} means 10 free and 100 paid.
struct Gems
{
    int free = 0;
    int paid = 0;
    bool operator==(const Gems&) const = default;
};

// GoogleTest finds this by argument-dependent lookup, so it must stay in the namespace of Gems. A
// failed comparison then reads "10 free, 100 paid" instead of raw bytes.
void PrintTo(const Gems& gems, std::ostream* to)
{
    *to << gems.free << " free, " << gems.paid << " paid";
}

// Fixture that measures purchases against a baseline: enter() logs in and remembers the wallet,
// and gained() tells what has been added since. A test has to call enter() before gained() means
// anything.
class PurchaseTest : public FarmTest
{
protected:
    void enter(const std::string& events = "none", const std::string& provider = "Google")
    {
        // The phone gets its settings before enterFarm(), so that this login already runs with
        // them.
        phone.provider = provider;
        phone.setFirstFarm("grown");
        phone.setEvents(events);
        enterFarm();
        // Read only after login, so that gained() starts at zero. A later plain enterFarm() leaves
        // this baseline alone, which lets gains add up over several logins.
        m_atFirst = inWallet();
    }

    void openShop()
    {
        Stage::g_stage->openGemShopUI();
        untilShown("offer");
    }

    /// Up to the store's window.
    void choose(const std::string& product)
    {
        // A shop that is already open is reused, so a test can buy twice in the same shop, or open
        // it itself beforehand.
        if (!shown<GemShopUI>())
            openShop();
        tap(product);
        // The confirming button depends on the dialog that the tap opened: a step-up package has
        // buy_step, other packages btn_ok, and plain gems yes. The step-up dialog is asked for
        // first, before the more general PackageDialog.
        tap(shown<GemPackageBuyUIStepUp>() ? "buy_step" : shown<PackageDialog>() ? "btn_ok" : "yes");
    }

    // Goes the whole way: choose() leads to the store's window, store_pay pays there, and ok
    // dismisses the message that follows.
    void buy(const std::string& product)
    {
        choose(product);
        tap("store_pay");
        tap("ok");
    }

    static Gems inWallet()
    {
        return {InventoryMgr::instance()->getFreeGem(), InventoryMgr::instance()->getPaidGem()};
    }
    // Can be negative if the wallet has shrunk since enter().
    Gems gained() const { return {inWallet().free - m_atFirst.free, inWallet().paid - m_atFirst.paid}; }
    // Counts the top-level members of store.json, whose names are the orders. An order is expected
    // there from payment until the game knows that it is confirmed, so 0 means that nothing is
    // left to retry.
    static unsigned unfinishedOrders() { return SafeJson::read(Files::writablePath() + "store.json").size(); }
    // Gives null when the shop doesn't list the product, which tests use to check that an offer
    // has gone.
    static const GemShopItem* row(const std::string& product)
    {
        return GemShopMgr::instance()->getGemShopItemFromProductId(product);
    }
    // Counts exact matches among the actions the server has recorded, to show that a request was
    // not sent more often than needed.
    int asked(const std::string& action)
    {
        return static_cast<int>(std::ranges::count(server().actions(), action));
    }

    // A purchase can end with its message shown and still block the game, so both the loading
    // overlay and the pending mark have to be gone.
    static void expectAtRest()
    {
        EXPECT_FALSE(Stage::g_stage->isPacketLoadingVisible());
        EXPECT_FALSE(GemShopMgr::instance()->m_purchaseInfo.m_pending);
    }

private:
    Gems m_atFirst;
};

TEST_F(PurchaseTest, GemsAreCreditedAsFreeAndPaidOnesAndTheOrderStaysOutOfTheLog)
{
    enter();
    choose(kHandful);
    // The store answers later on this button, which leaves time to read the order and to see that
    // no gems arrive before the answer.
    tap("store_late");
    // Read now because the record is gone once the purchase is complete, and the order is needed
    // below to search the log for it.
    const std::string order = SafeJson::read(Files::writablePath() + "store.json").getMemberNames().at(0);
    EXPECT_EQ(gained(), Gems());
    untilShown("ok");
    // The message names the sum of both kinds, 100 + 10, while the wallet keeps them apart.
    EXPECT_NE(text("text").find("110"), std::string::npos);
    EXPECT_EQ(gained(), (Gems{10, 100}));
    EXPECT_EQ(unfinishedOrders(), 0);
    EXPECT_EQ(story().find(order), std::string::npos);
    expectAtRest();
    judge();
}

TEST_F(PurchaseTest, EveryEndWithoutPaymentLeavesNothingBehind)
{
    // One way for a purchase to end unpaid. The before function runs ahead of the choice, inStore
    // is the button to tap in the store or null where the purchase ends without one, and isTold
    // says whether the player gets the failure message.
    struct Case
    {
        const char* name;
        std::function<void()> before;
        const char* inStore;
        bool isTold;
    };
    enter();
    // The order matters: the last case takes the store away and nothing in the loop puts it back,
    // so a case added after it would run without a store.
    const Case cases[] = {
        {"cancelled", [] {}, "store_cancel", false},
        {"failed", [] {}, "store_fail", true},
        {"refused by the server", [this] { server().refuseNext("billing_purchase"); }, nullptr, true},
        {"no notices", [] { StandIn::instance().refuse(StandIn::Call::Notices, -1); }, nullptr, true},
        {"no store", [] { StandIn::instance().setStore(nullptr); }, nullptr, true}};
    openShop();
    for (const Case& each : cases) {
        SCOPED_TRACE(each.name);
        each.before();
        choose(kHandful);
        if (each.inStore)
            tap(each.inStore);
        // Waits for the overlay and not for a message, since a cancelled purchase shows none.
        until("the purchase has ended", [] { return !Stage::g_stage->isPacketLoadingVisible(); });
        // Compares both ways, so a message after a mere cancellation fails the test just as a
        // missing one does after a failure.
        EXPECT_EQ(shows(STR::get("BUY_GEM_FAILED")), each.isTold);
        if (each.isTold)
            tap("ok");
        expectAtRest();
        EXPECT_EQ(gained(), Gems());
        EXPECT_EQ(unfinishedOrders(), 0);
    }
}

/// Steps of a purchase after the player has paid.
enum class Step
{
    // The player has paid, but the store's late answer hasn't reached the game.
    Paid,
    // The answer is in m_paidOrders, and payUntil() returns without waiting for the server's
    // confirmation.
    Delivered,
    // The confirmation was sent but its reply was spoilt, so the game still keeps the order as
    // unfinished.
    Confirmed,
    Finished
};

// Fixture for purchases that are interrupted after payment. payUntil() stops at a chosen step, the
// test then breaks something, and expectCreditedAfterLogin() checks that the next login makes up
// for it.
class CutPurchaseTest : public PurchaseTest
{
protected:
    void payUntil(Step step)
    {
        choose(kHandful);
        tap("store_late");
        if (step == Step::Paid)
            return;
        // A filled m_paidOrders is the sign that the store's answer has arrived.
        until("the store has answered", [] { return !GemShopMgr::instance()->m_paidOrders.empty(); });
        if (step == Step::Confirmed)
            server().spoilNext({.repeated = true, .action = "billing_confirm"}); // the game hears nothing
        // Settling lets the confirmation run its course, so it is left out where the purchase
        // should be caught before that.
        if (step != Step::Delivered)
            settle();
        // Delivered and Confirmed leave one order behind, Finished none. Paid has returned above
        // without this check.
        EXPECT_EQ(unfinishedOrders(), step == Step::Finished ? 0 : 1);
    }

    // Takes the number of purchases since enter(), not since the last login: for 3 it expects 30
    // free and 300 paid gems.
    void expectCreditedAfterLogin(int purchases)
    {
        // Calls enterFarm() and not enter(), which would take a new baseline and hide the gems
        // credited so far.
        enterFarm();
        settle();
        EXPECT_EQ(gained(), (Gems{10 * purchases, 100 * purchases}));
        EXPECT_EQ(unfinishedOrders(), 0);
        // Whether a message is still open depends on the step where the purchase was cut. It has
        // to go before the next round taps in the shop.
        if (shows("ok"))
            tap("ok");
    }
};

TEST_F(CutPurchaseTest, TheGameMayEndAtAnyStep)
{
    enter();
    int purchases = 0;
    // Each round adds one purchase to the same wallet, so the last one expects 40 free and 400
    // paid gems. An order credited twice, for instance one confirmed without the game hearing of
    // it, would show as a surplus.
    for (const Step step : {Step::Paid, Step::Delivered, Step::Confirmed, Step::Finished}) {
        SCOPED_TRACE(static_cast<int>(step));
        payUntil(step);
        phone.stopServer(); // or the game's good end would still send what waits
        phone.endGame();
        phone.startServer();
        expectCreditedAfterLogin(++purchases);
    }
    judge();
}

TEST_F(CutPurchaseTest, TheServerMayEndBeforeItHasTheReceipt)
{
    enter();
    payUntil(Step::Paid);
    // The server goes while the store's answer is still due, so the game gets the receipt but
    // can't hand it in. The failure message must not cost the player the order.
    phone.stopServer();
    untilShown(STR::get("BUY_GEM_FAILED"));
    EXPECT_EQ(gained(), Gems());
    phone.startServer();
    expectCreditedAfterLogin(1);
}

TEST_F(CutPurchaseTest, AFarmLoadedMeanwhileLosesNoOrder)
{
    enter();
    payUntil(Step::Paid);
    // Loading the player's own farm drops the chosen item from m_purchaseInfo, and clearGemInfo()
    // is called on top of that. The late answer then has to be credited without either.
    Comm::instance()->getUserHome(EnvMgr::instance()->userId, false);
    until("the purchase is forgotten", [] { return !GemShopMgr::instance()->m_purchaseInfo.m_item; });
    GemShopMgr::instance()->clearGemInfo();
    untilShown("ok");
    EXPECT_EQ(gained(), (Gems{10, 100}));
    judge();
}

TEST_F(CutPurchaseTest, TheStoreMayAnswerWhileTheGameLogsInAnew)
{
    enter();
    payUntil(Step::Paid);
    // The next reply is held two seconds longer than the store takes for its late answer, so the
    // store comes first. This has to be set before the restart sends its request.
    server().spoilNext({.heldSeconds = host::Store::kLateSeconds + 2});
    GameApp::instance()->asyncRestart();
    until("the store answers first", [] { return !GemShopMgr::instance()->m_paidOrders.empty(); });
    // Proves the intended order of events: the paid order is here while the login reply is still
    // held back.
    EXPECT_TRUE(server().isHoldingReply());
    tap("ok");
    settle();
    EXPECT_EQ(gained(), (Gems{10, 100}));
    judge();
}

TEST_F(CutPurchaseTest, ARefusedOrderRestartsOnceAndIsTriedAgainAtEachLogin)
{
    enter();
    // Set before paying, because the confirmation follows the store's answer without further
    // input.
    server().refuseNext("billing_confirm");
    payUntil(Step::Delivered);
    untilShown(STR::get("SERVER_UNAVAILABLE_RESTART"));

    // The second refusal meets the retry made at login. This time a plain failure message is
    // expected instead of another restart, and the login after that, which isn't refused, credits
    // the order once.
    server().refuseNext("billing_confirm");
    enterFarm();
    untilShown(STR::get("BUY_GEM_FAILED"));
    EXPECT_EQ(gained(), Gems());
    expectCreditedAfterLogin(1);
}

TEST_F(PurchaseTest, TheProductBoughtIsTheOneThatTheBoxShowed)
{
    enter();
    openShop();
    tap(kHandful);
    // Moves the list by one place while the box is open, so the tapped position now holds another
    // product. A purchase that went by position would not bring the 10 free and 100 paid gems.
    std::ranges::rotate(GemShopMgr::instance()->m_shopItems, GemShopMgr::instance()->m_shopItems.begin() + 1);
    tap("yes");
    tap("store_pay");
    tap("ok");
    EXPECT_EQ(gained(), (Gems{10, 100}));
}

TEST_F(PurchaseTest, WhatTheActivityReportsNeverLowersTheWalletNorTouchesAMissingRow)
{
    enter("SHOP_PACKAGE");
    openShop();
    // The package brings 120 paid gems, so keeping back 1000 for a single reward would take the
    // paid part far below zero. The wallet should gain the 30 free gems and lose nothing.
    row(kBasket)->package()->m_rewards.front().use_gem = 1000;
    expectFault("paidGem is under 0");
    // Reports the purchase directly, without store or server. That is why these gems vanish again
    // below, once the server's wallet arrives.
    GameApp::instance()->shopProductPurchased(true, kBasket);
    EXPECT_EQ(gained(), (Gems{30, 0}));
    tap("ok");

    GameApp::instance()->shopProductPurchased(true, "unheard_of");
    settle();
    EXPECT_EQ(gained(), Gems()) << "the wallet is the server's again";
}

// --- Packages ----------------------------------------------------------------------------------------------

TEST_F(PurchaseTest, APackageKeepsBackTheGemsOfItsRewardsAndLeavesWhenSoldOut)
{
    enter("SHOP_PACKAGE");
    buy(kBasket);
    // Of the 120 paid gems, 20 and 15 are kept back for the rewards in the package, which leaves
    // 85.
    EXPECT_EQ(gained(), (Gems{30, 120 - 20 - 15}));
    const Json::Value letters = player()["mail"];
    EXPECT_TRUE(std::ranges::any_of(letters, [](const Json::Value& letter) {
        return letter["msg_id"].asInt() == static_cast<int>(server::MailText::Package) &&
               letter["end_time"].asInt64() == 0;
    })) << "what is paid for waits for him";
    // The second purchase uses up the offer, so it has to leave the open shop and also be absent
    // when the shop is opened anew.
    buy(kBasket);
    untilGone(kBasket);
    judge();
    openShop();
    EXPECT_FALSE(row(kBasket));
}

TEST_F(PurchaseTest, AnOfferForAFirstPurchaseLeavesTheOpenShopAfterAnyOther)
{
    enter("SHOP_PACKAGE_TARGET_GROUP");
    openShop();
    tap(kFirstSteps);
    EXPECT_EQ(text("note"), STR::get("PACKAGE_NOTE_first_buyers"));
    tap("close_offer");
    buy(kHandful);
    untilGone(kFirstSteps);

    // The reply about the player's groups is held for 3 seconds. The box is opened meanwhile and
    // the 4 second wait outlasts the reply, so it arrives while the player is choosing.
    server().spoilNext({.heldSeconds = 3, .action = "user_target_group_get"});
    buy(kHandful);
    tap(kHandful);
    wait(4);
    EXPECT_TRUE(shows("yes")) << "no offer has left, so the shop lets him choose in peace";
    tap("no");
    judge();
}

TEST_F(PurchaseTest, StepsAreSoldInTurnAtTheirOwnPricesAndHideNoLaterOnes)
{
    enter("SHOP_STEP_UP_PACKAGE,SHOP_STEP_UP_PACKAGE");
    openShop();
    GemShopMgr* shop = GemShopMgr::instance();
    // The event is listed twice with three steps each, which makes six products.
    EXPECT_EQ(shop->getStepupPackageProductIds().size(), 6);
    shown<GemShopTable>()->offsetToEnd();
    EXPECT_TRUE(shows("tobbinmoor.gems_5") && !shows("tobbinmoor.ladder_1"));
    shown<GemShopTable>()->setCellPositionToFirst(0);
    EXPECT_TRUE(shows("tobbinmoor.ladder_1") && !shows("tobbinmoor.gems_5"));
    shown<GemShopUI>()->refreshGemInfo();
    play("wait 0.1\n expect loading\n until-not loading 5");
    // One request came from opening the shop and one from the refresh above.
    EXPECT_EQ(asked("gemshop_get"), 2);

    for (const char* price : {"$0.99", "$2.99", "$8.99"}) {
        // A copy, because slot 1 moves on to the next step after each purchase while this one is
        // still being compared and bought.
        const GemShopItem first = *shop->getGemShopItemFromSlot(1);
        EXPECT_EQ(first.m_displayPrice, price);
        purchase::start(first);
        tap("store_pay");
        tap("ok");
    }
    // The three steps add up to 150 free and 430 paid gems.
    EXPECT_EQ(gained(), (Gems{5 + 25 + 120, 30 + 100 + 300}));
    // The finished ladder's steps no longer count, and the three of the other ladder remain.
    EXPECT_EQ(shop->getStepupPackageProductIds().size(), 3);
    EXPECT_TRUE(shows(STR::get("PURCHASED"))); // in place of a price
    tap(STR::get("SOLD_OUT_ROAD_SHOP"));
    EXPECT_FALSE(shown<PackageDialog>());
    judge();
}

TEST_F(PurchaseTest, ABoughtTicketStaysListedButIsNotSoldAgain)
{
    enter("SHOP_DIAMOND_TICKET_PACKAGE");
    buy("tobbinmoor.daily_gems");
    untilShown("Valid for 7 days");
    EXPECT_FALSE(shows("$1.99"));
    tap("tobbinmoor.daily_gems");
    // The button of a bought ticket must not start a purchase, so there is no tap in the store and
    // the game has to be at rest afterwards.
    tap("btn_ok");
    EXPECT_TRUE(shows(STR::get("PURCHASED")));
    expectAtRest();
    judge();
}

TEST_F(PurchaseTest, WhoIsShortOfGemsIsHelpedOutOnce)
{
    enter("BEGINNING_GEM_BONUS");
    Stage::g_stage->openInsufficientDiaUI();
    tap("auto_btn");
    until("the claim", [this] { return asked("user_event_reward_check_by_type") == 1; });
    play("settle\n until-not auto_btn 5");
    EXPECT_FALSE(shown<InsufficientDiaUI>());

    // The help is given once per player and not once per session, so after a restart the dialog
    // has to open and stay.
    restart();
    Stage::g_stage->openInsufficientDiaUI();
    until("the dialog", [] { return shown<InsufficientDiaUI>(); });
    EXPECT_TRUE(server().takeRefusals().empty());
}

TEST_F(PurchaseTest, AGuestIsOfferedOnlyGems)
{
    // The empty provider makes the player a guest. Three package events are running, yet no pedlar
    // or banner may appear and the shop keeps to five slots.
    enter("SHOP_PACKAGE,SHOP_STEP_UP_PACKAGE,SHOP_PACKAGE_TARGET_PRODUCT", "");
    settle();
    Stage::g_stage->refreshBanner();
    EXPECT_FALSE(shows("pedlar") || shows("banner_new1"));
    openShop();
    EXPECT_EQ(GemShopMgr::instance()->getSlotCount(), 5);
}

TEST_F(PurchaseTest, TheOpenShopFollowsOffersThatBeginAndEnd)
{
    // The numbers after @ are start and end in seconds from now: the package comes at 60 and goes
    // at 120, and the bonus has been running for 10 seconds and ends at 90.
    enter("SHOP_PACKAGE@60..120,SHOP_GEM_BONUS@-10..90");
    openShop();
    EXPECT_FALSE(row(kBasket));
    EXPECT_EQ(row(kHandful)->free_gem, 60);
    // Three moments are still ahead: 60 and 120 for the package and 90 for the bonus. The bonus's
    // start at -10 has passed and needs no timer.
    EXPECT_EQ(SimpleTimer::instance()->countPending("open"), 3);

    play("clock +60");
    untilShown(kBasket);
    wait(1);
    // Opens the package's dialog just before the offer ends, so that both the row and the dialog
    // have to go.
    tap(kBasket);
    play("clock +60");
    untilGone(kBasket);
    EXPECT_FALSE(shown<PackageDialog>());
    EXPECT_EQ(asked("user_event_get"), 1);

    EXPECT_EQ(row(kHandful)->free_gem, 10) << "the bonus is over";
}

TEST_F(PurchaseTest, WhatBeginsWhileHePlaysIsThereAtOnceAndLeavesHimHisChoice)
{
    enter("SHOP_PACKAGE_TARGET_PRODUCT@60..600000,SHOP_DIAMOND_TICKET_PACKAGE@60..600000,"
          "SHOP_GEM_BONUS@200..9000");
    play("clock +60");
    untilShown("pedlar");
    wait(2); // the camera shows him
    openShop();
    tap("tobbinmoor.daily_gems");
    // Fetches the events again while a dialog is open, which must not close it.
    Comm::instance()->userEventAllGet();
    wait(2);
    EXPECT_TRUE(shown<PackageDialog>());
    // Together with the first 60 seconds this reaches 200, the start of the bonus.
    play("clock +140");
    // The row is checked for null on each try, since the product may be unlisted while the shop is
    // being renewed.
    until("the greater number of gems", [] { return row(kHandful) && row(kHandful)->free_gem == 60; });
}

TEST_F(PurchaseTest, TheMailboxAtSeaIsMarkedAsSoonAsATacklePackageIsBought)
{
    enter("TSURI_SHOP_PACKAGE");
    play("sail\n settle\n wait 1");
    // Clears the mark first, so that seeing it at the end can only be due to what follows.
    TsuriHUD::g_tsuriHUD->showMailNew(false);
    // Opened here through the stage in use at sea. The later buy() finds the shop open and so
    // doesn't go through openShop(), which uses the farm's Stage.
    StageInterface::m_instance->openGemShopUI();
    untilShown("offer");
    const std::string package = GemShopMgr::instance()->getGemShopItemFromSlot(1)->product_id;
    tap(package);
    EXPECT_EQ(text("note"), STR::get("PACKAGE_NOTE_TSURI"));
    tap("close_offer");
    buy(package);
    shown<GemShopUI>()->close();
    wait(1);
    EXPECT_TRUE(shows("mail_new"));
}

TEST_F(PurchaseTest, AnOfferWithoutTimesOrPastItsEndIsAskedForOnce)
{
    enter("SHOP_STEP_UP_PACKAGE,SHOP_PACKAGE@100..200");
    openShop();
    GemPackageEvent* ladder = row("tobbinmoor.ladder_1")->package();
    // Sets the offer's end one second into the past. The game may ask for news once, but not keep
    // asking while the answer stays the same.
    ladder->m_userEndTime = EnvMgr::instance()->serverNow() - 1;
    wait(2);
    tap("tobbinmoor.ladder_1");
    wait(3);
    EXPECT_TRUE(shown<PackageDialog>()) << "another refresh would have closed it";

    // The server opens no window before its own start time.
    EventMgr::instance()->records(EventList::SHOP_PACKAGE).front()->startTime -= kDay;
    Stage::g_stage->refreshGemShopUI(true);
    wait(3);
    EXPECT_EQ(asked("user_event_get"), 1);
    EXPECT_FALSE(row(kBasket));
}

TEST_F(PurchaseTest, AShopWithoutPricesCloses)
{
    enter();
    // The first round runs on the farm and the second at sea, where the shop opens through another
    // stage.
    for (const char* way : {"wait 1", "sail\n settle\n wait 1"}) {
        play(way);
        StandIn::instance().refuse(StandIn::Call::Prices, -1);
        StageInterface::m_instance->openGemShopUI();
        untilShown(STR::get("SHOP_ITEM_CHANGED"));
        EXPECT_FALSE(shown<GemShopUI>()) << way;
        tap("ok");
    }

    StandIn::instance().setStore(nullptr);
    StageInterface::m_instance->openGemShopUI();
    untilShown(STR::get("LOGIN_FAILED"));
    EXPECT_FALSE(shown<GemShopUI>());

    // Filled beforehand to show that a failed lookup empties all three strings and leaves no stale
    // price.
    std::string price = "1", currency = "EUR", display = "1 EUR";
    EXPECT_FALSE(GemShopMgr::instance()->getGemShopInfo("unheard_of", price, currency, display));
    EXPECT_EQ(price + currency + display, "");
}

TEST_F(PurchaseTest, AnOfferThatHasGoneIntoItsPauseLeavesTheOpenShopWithoutAFault)
{
    enter("SHOP_PACKAGE_TARGET_PRODUCT");
    untilShown(STR::get("PACKAGE_EVENT_NPC_TALK"));
    wait(3);
    openShop();
    constexpr const char* kOffer = "tobbinmoor.pedlar_small";
    // The row's node is taken while the offer is still visible, so that it can be redrawn after
    // the offer has ended.
    auto* offer = dynamic_cast<GemShopTableItem*>(host::findVisible(kOffer).value().node);
    engine::Clock::advance(kDay + 5);
    dynamic_cast<TargetPackageEvent*>(row(kOffer)->package())->setInheritanceData();
    // The offer must still be in the list here, otherwise the redraw below would not meet an offer
    // in its pause and the test would prove nothing.
    ASSERT_EQ(GemShopMgr::instance()->getGemShopItemFromSlot(1)->product_id, kOffer);
    offer->setSlot(1); // as when it scrolls into view
    untilGone(kOffer);
}

TEST_F(PurchaseTest, ThePedlarKeepsNobodyWaitingForAPriceAndLeavesWithHisOffer)
{
    enter("SHOP_PACKAGE_TARGET_PRODUCT");
    // Refused before the pedlar is asked, so his dialog can't get its price. The loading overlay
    // must still go away and no dialog may open.
    StandIn::instance().refuse(StandIn::Call::Prices, -1);
    Stage::g_stage->openTargetPackageBuyUI();
    wait(1);
    expectAtRest();
    EXPECT_FALSE(shown<PackageDialog>());

    untilShown(STR::get("PACKAGE_EVENT_NPC_TALK"));
    play("clock +" + std::to_string(kDay + 5));
    untilGone("pedlar");
}

} // namespace
