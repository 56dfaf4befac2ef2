/*
 * Plays the hire of a helper at the tent: he is hired, sent for goods, returns with an offer and
 * rests once it is bought or declined. The tests tap through the game's screens and then read
 * DeliveryMgr and InventoryMgr directly. The steps build on one another: he must be hired before
 * he can be sent, and sent before an offer can be awaited. Refused requests, a late answer, jumps
 * of the clock and restarts are put between these steps to see that state, screens and belongings
 * still agree.
 */
#include "Base/EnvMgr.h"
#include "Base/STR.h"
#include "Base/make_string.h"
#include "Comm/Comm.h"
#include "Data/DataMgr.h"
#include "Events/BonusEvents.h"
#include "Events/EventMgr.h"
#include "Farm/Stage.h"
#include "GemShop/GemShopUI.h"
#include "GemShop/InsufficientDiaUI.h"
#include "Inventory/InventoryFullNoticeUI.h"
#include "Inventory/InventoryMgr.h"
#include "MapObjects/ObjectTalkbox.h"
#include "Orders/DeliveryEmployUI.h"
#include "Orders/DeliveryItemBuyUI.h"
#include "Orders/DeliveryItemSelectUI.h"
#include "Orders/DeliveryMgr.h"
#include "Orders/OrderAsk.h"
#include "Toolkit/MsgBox.h"
#include "tests/FarmTest.h"

#include <algorithm>

namespace {

constexpr int kWheat = 100001;

// The helpers follow the order of the hire: enter(), hire(), sendForWheat(), awaitOffer(). Several
// of them leave a screen open on purpose, and the next one relies on it.
class DeliveryTest : public FarmTest
{
protected:
    // The farm has to be chosen before it is entered. The view is then moved to the tent, because
    // talk() taps it on the screen.
    void enter(const char* farm = "grown")
    {
        phone.setFirstFarm(farm);
        enterFarm();
        settle();
        play("look object:delivery_tent");
    }
    static DeliveryMgr& service() { return *DeliveryMgr::instance(); }
    static InventoryMgr& wallet() { return *InventoryMgr::instance(); }
    static void talk()
    {
        tap("object:delivery_tent");
        wait(0.5);
    }
    // Takes the plain hire or, with "hire_premium", the one paid in gems. When it succeeds, the
    // choice of goods is open afterwards.
    static void hire(const char* button = "hire")
    {
        talk();
        tap(button);
        settle();
        wait(0.5);
    }
    void sendForWheat()
    {
        // Right after a hire the choice of goods is already open, and the tent is tapped only when
        // it is not.
        if (!shows("btn_register"))
            talk();
        play("tap silo_tab_btn\n scroll-to wheat\n tap wheat\n tap btn_register\n settle");
    }
    static void awaitOffer()
    {
        until("he is back", [] { return service().m_state == DeliveryMgr::OFFERING; });
    }
    void getOffer()
    {
        hire();
        sendForWheat();
        awaitOffer();
    }
    // Waits for the message instead of expecting it at once, since it may follow an answer or a
    // tick of the clock. The pause lets it close before the next tap.
    static void dismissMessage()
    {
        until("the player is told", [] { return shown<MsgBox>(); });
        tap("ok");
        wait(0.5);
    }
};

TEST_F(DeliveryTest, HeThinksUntilHiredThenSearchesOffersAndRests)
{
    enter();
    until("he thinks", [] { return shown<OrderAsk>(); });
    until("he stops", [] { return !shown<OrderAsk>(); });
    // He must stay quiet for 0.9 seconds and then think again within two more, so the pause
    // between two thoughts is checked from both sides.
    wait(0.9);
    EXPECT_FALSE(shown<OrderAsk>());
    until(
        "he thinks again", [] { return shown<OrderAsk>(); }, 2);

    const Point home = service().m_npc->position();
    // Tapping the man himself, at a point 25 above his origin, has to open the same screen as
    // tapping the tent.
    host::playing::tap(service().m_npc->toWorld({0, 25}));
    untilShown("hire");
    tap("npc_no");
    hire();
    tap("btn_register"); // nothing is chosen yet
    EXPECT_EQ(service().m_state, DeliveryMgr::READY);
    sendForWheat();
    // While he is out searching, a tap on the tent opens neither the hire screen nor the choice of
    // goods.
    talk();
    EXPECT_FALSE(shown<DeliveryDialog>() || shown<DeliveryItemSelectUI>());
    EXPECT_NE(service().m_npc->position(), home);
    awaitOffer();
    EXPECT_FALSE(shown<OrderAsk>());

    talk();
    // Waiting closes the screen and keeps the offer, and that must hold through judge() as well.
    // Declining, further down, sends him to rest.
    tap("npc_wait");
    judge();
    EXPECT_EQ(service().m_state, DeliveryMgr::OFFERING);
    talk();
    tap("npc_no");
    settle();
    wait(5); // his last idle would have ended by now
    untilShown("snore");
    restart(); // he sleeps on
    settle();
    talk();
    EXPECT_TRUE(text("comment").starts_with("Taking a nap "));
    // A minute ends the nap. The bubble goes, something to collect appears, and the next talk
    // leads back to the choice of goods, since he is still hired.
    play("clock +60\n wait 1.5");
    EXPECT_FALSE(shown<ObjectTalkbox>());
    EXPECT_TRUE(shown<ResidentReward>());
    talk();
    EXPECT_TRUE(shown<DeliveryItemSelectUI>());
}

TEST_F(DeliveryTest, HeMayBeBackBeforeTheServerSaysWhatHeBrings)
{
    enter();
    hire();
    play("troubles 1 0");
    // The answer is held longer than his search takes, so he is back before it comes.
    server().spoilNext({.heldSeconds = 30, .action = "delivery_select"});
    play("tap silo_tab_btn\n scroll-to wheat\n tap wheat\n tap btn_register");
    awaitOffer();
    // Offering with item id 0 is therefore a state the game has to bear: he has returned, but what
    // he brings is not known yet. Once the answer is in, the id is filled.
    EXPECT_EQ(service().m_itemId, 0);
    settle();
    EXPECT_EQ(service().m_itemId, kWheat);
    judge();
}

TEST_F(DeliveryTest, ARefusedStepCostsNothingAndCanBeTakenAgain)
{
    enter();
    // Runs one step that the server turns down. The fault and the refusal are announced before the
    // step, as both apply to what comes next. Afterwards gems, coins and wheat must be as before,
    // and the gem figure on the screen too, since a price may be taken before the answer is known.
    const auto refused = [this](const char* action, const char* handler, const std::function<void()>& step) {
        const auto belongings = [] {
            return std::tuple(wallet().getCurrency(CURRENCY_GEM), wallet().getCurrency(CURRENCY_COIN),
                              wallet().getCount(kWheat));
        };
        const auto before = belongings();
        expectFault(std::string(handler) + " failed");
        server().refuseNext(action);
        step();
        settle();
        dismissMessage();
        EXPECT_EQ(belongings(), before) << action;
        EXPECT_EQ(text("hud_gem_btn"), make_string::formatNumber(std::get<0>(before))) << action;
    };
    const auto answer = [](const char* button) {
        talk();
        tap(button);
    };
    refused("delivery_employ_premium", "processDeliveryEmploy", [] { hire("hire_premium"); });
    // The same step is taken again, now without a refusal, which brings him to the state that the
    // next refusal needs.
    hire("hire_premium");
    refused("delivery_select", "processDeliverySelect", [this] { sendForWheat(); });
    sendForWheat();
    awaitOffer();
    refused("delivery_buy", "processDeliveryBuy", [&] { answer("npc_yes"); });
    // Two requests fail here, the cancelling and the question about the offer that follows it, so
    // two faults are expected.
    expectFault("processDeliveryGet failed");
    server().refuseNext("delivery_get"); // by which the game learns that the offer stands
    refused("delivery_cancel", "processDeliveryCancel", [&] { answer("npc_no"); });
    // The offer survived the refused "no", so it can still be bought, and he rests after the
    // purchase.
    answer("npc_yes");
    settle();
    EXPECT_EQ(service().m_state, DeliveryMgr::RESTING);
    judge();
}

TEST_F(DeliveryTest, TooFewGemsLeaveTheHireScreenOpenAndJustEnoughWillDo)
{
    enter();
    const int price = DeliveryMgr::employGems(true);
    // Paid gems are set to zero so that the free ones alone make up the sum. The restart brings
    // the new amount into the game.
    const auto own = [this](int gems) {
        changePlayer([gems](Json::Value& me) {
            me["currency"]["paid_gem"] = 0;
            me["currency"]["free_gem"] = gems;
        });
        restart();
        settle();
    };
    // One gem below the price is the highest amount that must fail. At exactly the price, further
    // down, the hire succeeds and leaves 0.
    own(price - 1);
    hire("hire_premium");
    ASSERT_TRUE(shown<InsufficientDiaUI>());
    picture("delivery-too-few-gems");
    play("tap no\n wait 0.5");
    ASSERT_TRUE(shown<DeliveryEmployUI>());
    EXPECT_EQ(wallet().getCurrency(CURRENCY_GEM), price - 1);
    EXPECT_EQ(service().m_state, DeliveryMgr::NOT_HIRED);

    // Saying yes this time leads to the gem shop, and the hire screen makes way for it.
    play("tap hire_premium\n wait 0.5\n tap yes");
    until("the gem shop", [] { return shown<GemShopUI>(); });
    wait(0.5);
    EXPECT_FALSE(shown<DeliveryEmployUI>());

    own(price);
    hire("hire_premium");
    EXPECT_TRUE(service().isEmployed() && service().m_isPremium);
    EXPECT_EQ(wallet().getCurrency(CURRENCY_GEM), 0);
    judge();
}

TEST_F(DeliveryTest, AnOfferStandsWhileCoinsOrRoomAreLacking)
{
    enter();
    getOffer();
    const int price = service().m_itemPrice;
    // The offer has to outlive the restart. With one coin too few the message appears and the
    // purchase screen stays open.
    play("restart " + std::to_string(price - 1) + " coins\n settle");
    talk();
    tap("npc_yes");
    dismissMessage();
    EXPECT_TRUE(shown<DeliveryItemBuyUI>());

    // The coins are still one short, yet it is the notice about room that appears, so room is
    // looked at before coins. The purchase screen closes this time. The added wheat is gone after
    // the restart below.
    wallet().increaseCount(kWheat, 5000);
    tap("npc_yes");
    wait(0.5);
    EXPECT_TRUE(shown<InventoryFullNoticeUI>());
    EXPECT_FALSE(shown<DeliveryItemBuyUI>());

    play("restart " + std::to_string(price) + " coins\n settle");
    talk();
    tap("npc_yes");
    EXPECT_EQ(wallet().getCurrency(CURRENCY_COIN), 0);
    judge();
}

TEST_F(DeliveryTest, TheEndOfTheHireClosesHisScreensAndCallsHimHome)
{
    enter();
    getOffer();
    const Point home = service().m_npc->position();
    talk();
    // 86400 seconds are 24 hours, enough to end a hire. It ends three times here: with the offer
    // open, with the choice of goods open, and while he is away.
    play("clock +86400");
    dismissMessage();
    EXPECT_FALSE(shown<DeliveryItemBuyUI>());

    hire();
    play("clock +86400");
    dismissMessage();
    EXPECT_FALSE(shown<DeliveryItemSelectUI>());

    hire();
    sendForWheat();
    play("wait 2\n clock +86400\n wait 1.5");
    EXPECT_EQ(service().m_state, DeliveryMgr::NOT_HIRED);
    // He walks back by small steps, so his place is compared with a tolerance and not exactly.
    EXPECT_LT(service().m_npc->position().distanceTo(home), 0.1f);
    judge();
}

TEST_F(DeliveryTest, AnUnknownItemOpensNoScreenAndARecordStaysAtHome)
{
    enter();
    getOffer();
    expectFault("Invalid Item");
    // The id is spoilt in memory only, so the server still has the true offer, which is found
    // again after the journey.
    service().m_itemId = 7;
    talk();
    EXPECT_FALSE(Stage::g_stage->firstChild<DeliveryItemBuyUI>());

    // The first settle lets the answer arrive. Before that the old farm stands there fully built
    // and would pass for the new one.
    const auto travel = [](std::int64_t farm) {
        Comm::instance()->getUserHome(farm, false);
        settle();
        until("the farm is built", [] { return !Stage::g_stage->isLoading(); });
        settle();
    };
    travel(201);
    // Asking for the delivery while on another farm must not put up a tent or a man there.
    Comm::instance()->deliveryGet();
    settle();
    EXPECT_FALSE(service().m_tent || service().m_npc);
    travel(EnvMgr::instance()->userId);
    EXPECT_TRUE(service().m_tent && service().m_npc);
    EXPECT_EQ(service().m_state, DeliveryMgr::OFFERING);
}

TEST_F(DeliveryTest, AnEventForHisFindsIsAnnouncedAndMarked)
{
    phone.setEvents("EVENT_REWARD_UP");
    enter();
    RewardUpEvent* event = EventMgr::instance()->getRefreshNeedRewardUpEvent(REWARD_UP_ORDER);
    ASSERT_TRUE(event);
    event->kind = REWARD_UP_DELIVERY_ITEM;
    event->productType = "ITEM";
    // The event in use is altered in place. A rate of 1.3 is shown as (1.3 - 1) * 100 = 30% more.
    event->rate = 1.3f;
    Stage::g_stage->closeAllUI();
    talk();
    EXPECT_EQ(text("event_comment"), "Event: 30% more goods");
    EXPECT_EQ(text("comment"), STR::get("DETECTIVE_TEXT_START_FREE"));
    picture("delivery-event");
    tap("npc_no");
    getOffer();
    talk();
    EXPECT_EQ(text("comment"), STR::get("DETECTIVE_TEXT_REWARD_UP_BUY"));
    tap("npc_yes");
    judge();
}

TEST_F(DeliveryTest, HeFetchesWhatTheLevelAllowsTheScarcestFirst)
{
    enter("busy");
    const auto item = [](const char* code) { return DataMgr::instance()->getItem(std::string(code)); };
    // The crown is unlocked exactly at the player's level and the ring one level above it, so the
    // limit is tested on both sides. The list has to be refreshed afterwards, because it is made
    // from these levels.
    item("crown")->unlockLevel = wallet().getLevel();
    item("ring")->unlockLevel = wallet().getLevel() + 1;
    service().refreshItemList();
    const DeliveryMgr::Items& barn = service().m_barnItems;
    const auto isListed = [&](const char* code) {
        // Comparing with 1 also catches an item that is listed twice.
        return std::ranges::count(barn, item(code), &std::pair<Item*, int>::first) == 1;
    };
    EXPECT_TRUE(isListed("crown"));
    EXPECT_FALSE(isListed("ring") || isListed("plank") || isListed("wheat"));
    // Nothing above the player's level is listed, so the front item has the highest level
    // possible, and none of it is in stock. What the player already owns stands at the back.
    EXPECT_EQ(barn.front().first->unlockLevel, wallet().getLevel());
    EXPECT_EQ(barn.front().second, 0);
    EXPECT_GT(barn.back().second, 0);
}

} // namespace
