// The screens of the train, played against the server.
#include "Base/EnvMgr.h"
#include "Base/STR.h"
#include "Comm/Comm.h"
#include "Data/DataMgr.h"
#include "Events/EventMgr.h"
#include "Events/OrderEvents.h"
#include "Farm/Stage.h"
#include "GemShop/InsufficientDiaUI.h"
#include "Inventory/InventoryMgr.h"
#include "Inventory/ItemInfo.h"
#include "Orders/MassOrderPreview.h"
#include "Orders/MassOrderUI.h"
#include "Orders/OrderMgr.h"
#include "Orders/TrainStation.h"
#include "Ranking/RankingEvent.h"
#include "Ranking/rankPoints.h"
#include "Residents/ResidentMgr.h"
#include "Social/VisitButton.h"
#include "Toolkit/NodeUtil.h"
#include "Toolkit/PacketLoadingLayer.h"
#include "Toolkit/SimpleTimer.h"
#include "server/Train.h"
#include "tests/FarmTest.h"

#include <algorithm>

namespace {

constexpr int kCarrot = 100003, kEgg = 100020, kMilk = 100021, kBread = 100030; // 30 carrots, 6 of the others
// The sums expected below are built from these. A train of three boxes, for example, gives 3 * 30
// + 400 = 490 experience and 3 * 120 = 360 coins.
constexpr int kBoxCoins = 120, kBoxExp = 30, kTrainExp = 400, kTrainMarbles = 10;

using ServerTrain = server::Train;
using Change = std::function<void(ServerTrain&, std::int64_t now)>;

// Each test lays out a train in the server's state, restarts so that the client loads it, and then
// plays on the screen. Results are read from two sides: the client's own order, stock and
// currencies, and the list of actions that reached the server.
class TrainScreenTest : public FarmTest
{
protected:
    /// A train with these boxes, each an item and a count, has stood there for a minute.
    void enterWith(const std::vector<std::pair<int, int>>& boxes, const Change& change = {})
    {
        // The farm is entered once before anything is changed, because the player's state on the
        // server is looked up by the user id of the running client.
        phone.setFirstFarm("grown");
        enterFarm();
        settle();
        onServer([&](ServerTrain& train, std::int64_t now) {
            train.arrivesAt = now - 60;
            // The experience has to stay the first reward, since a test below erases the first one
            // to get a train that pays none.
            train.rewards = {{"ETC", 1, kTrainExp}, {"CURRENCY", CURRENCY_BLUE_MARBLE, kTrainMarbles}};
            train.boxes.clear();
            // The size is read before the box is added, so slots count from 1: the first box gets
            // 0 + 1.
            for (const auto& [item, count] : boxes)
                train.boxes.push_back(
                    {.slot = static_cast<int>(train.boxes.size()) + 1,
                     .item = item,
                     .count = count,
                     .rewards = {{"CURRENCY", CURRENCY_COIN, kBoxCoins}, {"ETC", 1, kBoxExp}}});
            // The change comes last so that it can overrule the arrival, the boxes and the rewards
            // set above; comeLater and fillAll depend on that.
            if (change)
                change(train, now);
        });
        restart();
        settle();
    }
    // Only the server's state is altered. The client keeps its old picture until it asks again or
    // restarts, and several tests use that gap to make it act on a train that has changed
    // meanwhile.
    void onServer(const Change& change)
    {
        server().use([&](server::World& world) {
            change(world.player(EnvMgr::instance()->userId).state<ServerTrain>(), world.now());
        });
    }
    // Needs at least one box; the unused time is there so that it fits Change.
    static void callForHelp(ServerTrain& train, std::int64_t) { train.boxes[0].asksForHelp = true; }
    static void fillAll(ServerTrain& train, std::int64_t now)
    {
        for (server::TrainBox& box : train.boxes)
            box.filledAt = now;
    }
    // Two hours ahead; tests that let the train arrive move the clock by the same 7200 seconds.
    static void comeLater(ServerTrain& train, std::int64_t now) { train.arrivesAt = now + 7200; }

    // The screen is opened directly on the stage, so the train must be waiting first.
    static void openScreen()
    {
        until("the train waits", [] { return order().isTrainWaiting(); });
        Stage::g_stage->openMassOrderUI();
        wait(0.5);
    }
    static void openPreview()
    {
        Stage::g_stage->openMassOrderPreview();
        wait(0.5);
    }
    // Waits until the press has had its full effect. A test that wants to act while an answer or
    // an effect is still under way uses tap or activate instead.
    static void press(const std::string& name)
    {
        tap(name);
        wait(0.5);
        settle();
        wait(0.2);
    }

    static OrderMass& order() { return OrderMgr::instance()->m_orderMass; }
    static int held(int item) { return InventoryMgr::instance()->getCount(item); }
    static int money(CURRENCY_TYPE type) { return InventoryMgr::instance()->getCurrency(type); }
    // The cast gives null for a node of another type, so the name must be that of an ImageButton.
    static ImageButton* button(const std::string& name) { return dynamic_cast<ImageButton*>(node(name)); }
    // The part is looked up below its box, because the boxes share the names of their parts.
    static bool boxShows(const char* box, const char* part)
    {
        return NodeUtil::getNamedNode(node(box), part)->isShown();
    }
    // Counts over the whole list of the server, not since the last call; a test that plays several
    // rounds compares with an earlier count.
    int sent(const char* action)
    {
        settle();
        return static_cast<int>(std::ranges::count(server().actions(), action));
    }
};

TEST_F(TrainScreenTest, BoxesAreFilledFromStockForGemsAndByTicketAndTheTrainPays)
{
    // Each box is made for one way of filling: 30 carrots are just what is in stock, 9 eggs are 3
    // more than the 6 held, and 50 milk are left to the ticket.
    enterWith({{kCarrot, 30}, {kEgg, 9}, {kMilk, 50}});
    const int coins = money(CURRENCY_COIN), gems = money(CURRENCY_GEM), marbles = money(CURRENCY_BLUE_MARBLE);
    const int tickets = money(CURRENCY_TRAIN_COUPON);
    const auto exp = InventoryMgr::instance()->getExp();
    openScreen();
    EXPECT_FALSE(shows("box4"));
    EXPECT_TRUE(boxShows("box1", "order_item_check"));
    EXPECT_FALSE(boxShows("box2", "order_item_check"));

    press("deliver_box");
    if (shows("use_btn")) // unless a field grows more of them
        press("use_btn");
    EXPECT_EQ(held(kCarrot), 0);
    EXPECT_FALSE(button("deliver")->isEnabled());

    press("box2");
    EXPECT_EQ(text("have_count"), "6");
    press("deliver_box");
    // Only the missing part is for sale: 9 wanted less 6 held is 3. The purchase then uses up the
    // player's own 6 as well.
    EXPECT_EQ(text("count_item_1"), "3");
    press("buy_btn");
    EXPECT_EQ(held(kEgg), 0);
    EXPECT_EQ(money(CURRENCY_GEM), gems - 3 * DataMgr::instance()->getItem(kEgg)->priceGem);

    press("box3");
    press("coupon_fill_btn");
    // A ticket pays for the whole box, so the milk in stock stays untouched.
    EXPECT_EQ(held(kMilk), 6);
    EXPECT_EQ(money(CURRENCY_TRAIN_COUPON), tickets - 1);
    EXPECT_EQ(money(CURRENCY_COIN), coins + 3 * kBoxCoins);

    // A tap with a short wait, not press, so that the effect of the departure is still running
    // when the next touch comes.
    tap("deliver");
    wait(0.2);
    play("tap 3 3");
    ASSERT_TRUE(shown<MassOrderUI>()) << "a touch beside the board waits for the effect";
    // Called by hand while the screen is still there. The sums below allow for one payment only:
    // 10 marbles for the train and 490 experience for boxes and train together.
    shown<MassOrderUI>()->completeMassOrder();
    untilGone("box1");
    EXPECT_EQ(money(CURRENCY_BLUE_MARBLE), marbles + kTrainMarbles);
    EXPECT_EQ(InventoryMgr::instance()->getExp(), exp + 3 * kBoxExp + kTrainExp);
    judge();
}

TEST_F(TrainScreenTest, AFriendAnswersACallAndIsThankedOnce)
{
    enterWith({{kEgg, 9}, {kEgg, 9}, {kEgg, 9}, {kEgg, 9}});
    openScreen();
    // Three calls are all a train allows, so the button is disabled at the fourth box although
    // nobody was called there.
    for (const char* box : {"box1", "box2", "box3"}) {
        press(box);
        press("ask_help_btn");
        EXPECT_FALSE(button("ask_help_btn")->isEnabled());
    }
    press("box4");
    EXPECT_FALSE(button("ask_help_btn")->isEnabled());
    EXPECT_EQ(text("ask_help_btn_text"), "Ask for help 3/3");
    EXPECT_FALSE(button("deliver")->isEnabled());

    play("clock +70");
    until("a friend has helped", [] { return boxShows("box1", "portrait"); });
    press("box1");
    EXPECT_FALSE(shown<VisitButton>());
    // The first press on the helped box sends the thanks and shows no visit button. The second
    // sends nothing more and offers the visit to the helper.
    press("box1");
    EXPECT_EQ(sent("order_mass_item_help_reply"), 1);
    ASSERT_TRUE(shown<VisitButton>());
    EXPECT_EQ(shown<VisitButton>()->userId, order().m_boxes[0].m_helperId);
    press("close_btn");
    judge();
}

TEST_F(TrainScreenTest, TheBoxThatWasLockedIsFilledAndOnlyOnce)
{
    enterWith({{kEgg, 2}, {kMilk, 2}}, callForHelp);
    openScreen();
    const int tickets = money(CURRENCY_TRAIN_COUPON);
    // There is no wait between these presses, so the second and third come while the lock asked
    // for by the first is pending. One lock request in all is expected, and no ticket is spent.
    for (const char* name : {"deliver_box", "coupon_fill_btn", "deliver_box"})
        button(name)->ImageButton::activate();
    // Another box is chosen before the lock is granted. The delivery must still go to the box that
    // was locked: eggs fall from 6 to 4 and milk stays at 6.
    shown<MassOrderUI>()->onBoxTapped(dynamic_cast<MassOrderBox*>(node("box2")));
    wait(1);

    EXPECT_EQ(sent("order_mass_item_deliver_lock"), 1);
    EXPECT_EQ(held(kEgg), 4);
    EXPECT_EQ(held(kMilk), 6);
    EXPECT_EQ(money(CURRENCY_TRAIN_COUPON), tickets);
    // The player filled this box himself, so touching it sends no thanks.
    press("box1");
    EXPECT_EQ(sent("order_mass_item_help_reply"), 0) << "nobody thanks himself";
    press("close_btn");
    judge();
}

TEST_F(TrainScreenTest, ABoxAtWhichSomebodyElseIsCostsNothing)
{
    enterWith({{kEgg, 9}}, [](ServerTrain& train, std::int64_t now) {
        callForHelp(train, now);
        // Another user holds the box for an hour, far longer than the test runs.
        train.boxes[0].lock = {EnvMgr::kUncleId, now + 3600};
    });
    openScreen();
    const int gems = money(CURRENCY_GEM), tickets = money(CURRENCY_TRAIN_COUPON);
    press("coupon_fill_btn");
    press("ok");
    press("deliver_box");
    press("buy_btn");
    press("ok");

    // The ticket and the purchase each asked for the lock and were refused. Payment must wait for
    // the lock, which is why gems, ticket and eggs are all unchanged.
    EXPECT_EQ(sent("order_mass_item_deliver_lock"), 2);
    EXPECT_EQ(money(CURRENCY_GEM), gems);
    EXPECT_EQ(money(CURRENCY_TRAIN_COUPON), tickets);
    EXPECT_EQ(held(kEgg), 6);
    EXPECT_FALSE(order().m_boxes[0].isFilled());
}

TEST_F(TrainScreenTest, AScreenThatClosesWhileItWaitsForALockLeavesNoOverlay)
{
    enterWith({{kEgg, 2}}, callForHelp);
    openScreen();
    // Activated directly, because press would wait until the answer is there and the overlay gone.
    button("deliver_box")->ImageButton::activate();
    ASSERT_TRUE(shown<PacketLoadingLayer>());
    // The screen goes while its request is open. The late answer must still remove the overlay,
    // and it must not deliver the 2 eggs for a screen that no longer exists.
    Stage::g_stage->closeMassOrderUI();
    wait(1);
    EXPECT_FALSE(shown<PacketLoadingLayer>());
    EXPECT_EQ(held(kEgg), 6);
}

TEST_F(TrainScreenTest, AnUntouchedTrainIsLetPassOnlyAfterAQuestion)
{
    enterWith({{kEgg, 2}});
    openScreen();
    press("deliver");
    EXPECT_FALSE(shows("box1"));
    // The question is left twice without sending the train, first by a touch beside it and then by
    // continue_btn. Only send_btn may cause order_mass_delete.
    play("tap 3 3");
    press("deliver");
    press("continue_btn");
    EXPECT_EQ(sent("order_mass_delete"), 0);
    press("deliver");
    press("send_btn");
    EXPECT_FALSE(shown<MassOrderUI>());
    EXPECT_EQ(sent("order_mass_delete"), 1);
    judge();
}

TEST_F(TrainScreenTest, AFullTrainPaysInItsLastSecondAndWithoutExperience)
{
    enterWith({{kEgg, 2}}, [](ServerTrain& train, std::int64_t now) {
        fillAll(train, now);
        train.rewards.erase(train.rewards.begin());
    });
    const int marbles = money(CURRENCY_BLUE_MARBLE);
    openScreen();
    // Stops two seconds before the limit. Nobody presses deliver here, so the open screen has to
    // send the full train itself in the time that is left.
    play("clock +" + std::to_string(order().m_limitTime - EnvMgr::instance()->serverNow() - 2));
    untilGone("box1");
    EXPECT_EQ(sent("order_mass_deliver"), 1);
    EXPECT_EQ(money(CURRENCY_BLUE_MARBLE), marbles + kTrainMarbles);
    judge();
}

TEST_F(TrainScreenTest, AFullTrainPaysOnceWithoutItsScreenWhereverHeIsWhenItsTimeIsOver)
{
    // Reads the limit when it is called, so it must be called after enterWith has brought the
    // round's train. The 5 seconds carry the clock past the limit.
    const auto untilItLeaves = [] {
        return std::to_string(order().m_limitTime - EnvMgr::instance()->serverNow() + 5);
    };
    for (const std::string where : {"on the farm", "in another app", "elsewhere"}) {
        enterWith({{kEgg, 2}}, fillAll);
        const int marbles = money(CURRENCY_BLUE_MARBLE);
        const int before = sent("order_mass_deliver");
        if (where == "on the farm") {
            play("clock +" + untilItLeaves());
        } else if (where == "in another app") {
            play("away " + untilItLeaves());
        } else {
            // The departure is moved an hour into the past on the server only, so the client first
            // learns of it when it starts again.
            onServer([](ServerTrain& train, std::int64_t now) { train.leavesAt = now - 3600; });
            restart();
        }
        until(where, [&] { return money(CURRENCY_BLUE_MARBLE) != marbles; });
        // Gives a second payment time to show up before the request and the marbles are counted.
        wait(3);
        EXPECT_EQ(sent("order_mass_deliver"), before + 1) << where;
        EXPECT_EQ(money(CURRENCY_BLUE_MARBLE), marbles + kTrainMarbles) << where;
        // The next train must already be planned, with its arrival in the future.
        EXPECT_GT(order().m_regTime, EnvMgr::instance()->serverNow()) << where;
        judge();
    }
}

TEST_F(TrainScreenTest, ATrainThatIsNotFullLeavesUnpaidWhenItsTimeIsOver)
{
    enterWith({{kEgg, 2}, {kEgg, 2}});
    openScreen();
    // Fills one of two boxes, so the time runs out on a train that was begun but is not full.
    press("deliver_box");
    play("clock +" + std::to_string(order().m_limitTime - EnvMgr::instance()->serverNow() - 2));
    untilGone("box1");
    EXPECT_EQ(sent("order_mass_deliver"), 0);
    EXPECT_FALSE(order().isTrainWaiting());
    judge();
}

TEST_F(TrainScreenTest, TheScreenGoesWithItsTrainAndNeverShowsTheNext)
{
    for (const bool isTimeOverHere : {true, false}) {
        // The first round lets the time run out in the client, the second lets the server's answer
        // bring the news. The second needs no new setup: moving the clock by the pause brings the
        // next train.
        isTimeOverHere ? enterWith({{kEgg, 2}}) : play("clock +" + std::to_string(ServerTrain::kPause));
        openScreen();
        // Holds on to the old train, so that it can still be asked after the order has gone over
        // to the next one.
        const Ref<Train> train = order().m_train;
        onServer([](ServerTrain& kept, std::int64_t now) { kept.leavesAt = now; });
        if (isTimeOverHere) {
            // The client's own limit is pulled to the present as well, and the refresh makes it
            // notice.
            order().m_limitTime = EnvMgr::instance()->serverNow();
            Stage::g_stage->refreshMassOrders();
        } else {
            Comm::instance()->getOrderMass({EnvMgr::instance()->userId});
        }
        settle();
        wait(2);
        EXPECT_FALSE(shown<MassOrderUI>());
        EXPECT_FALSE(train->isWaiting());
        EXPECT_GT(order().m_regTime, EnvMgr::instance()->serverNow());
    }
    judge();
}

TEST_F(TrainScreenTest, ABoxBoughtTooLateGivesBackTheGemsAndOnlyThePlayersOwnGoods)
{
    enterWith({{kEgg, 9}});
    openScreen();
    const int gems = money(CURRENCY_GEM);
    // The server's box is filled behind the client's back, so the purchase below is refused as too
    // late.
    onServer(fillAll);
    press("deliver_box");
    press("buy_btn");
    press("ok");
    // The player held 6 eggs and bought 3. After the refusal he gets back his 6, not 9, and the
    // price of the 3 in gems.
    EXPECT_EQ(held(kEgg), 6);
    EXPECT_EQ(money(CURRENCY_GEM), gems);
    EXPECT_EQ(server().takeRefusals().size(), 1u);
    judge();
}

TEST_F(TrainScreenTest, OnAVisitOnlyBoxesThatCallForHelpCanBeFilled)
{
    enterWith({{kEgg, 2}});
    play("key developer\n until other_farm_name 10\n wait 3");
    const int coins = money(CURRENCY_COIN);
    openScreen();
    // This box does not call for help, so a visitor gets no button to fill it. The first box does,
    // but asking for help is not offered to a visitor.
    press("box2");
    EXPECT_FALSE(shows("deliver_box"));
    press("box1");
    EXPECT_FALSE(shows("ask_help_btn"));
    press("coupon_fill_btn");
    // The portrait marks the box as filled by a helper, here the player himself. Sending the train
    // stays closed to him.
    EXPECT_TRUE(boxShows("box1", "portrait"));
    EXPECT_FALSE(button("deliver")->isEnabled());
    EXPECT_GT(money(CURRENCY_COIN), coins);
    play("tap close_btn\n tap to_home\n until shop_btn 10\n wait 3");
    judge();
}

TEST_F(TrainScreenTest, EventsRaiseWhatIsShownAndPaidFromTheirStart)
{
    // The production bonus is given a later start than the rest, so the screen can be read before
    // and after it begins.
    phone.setEvents("RANKING_ORDER_MASS,ORDER_MASS_COUNT,ORDER_MASS_BONUS,PRODUCT_BONUS_UP@600..9000");
    enterWith({{kBread, 2}});
    const EventMgr* events = EventMgr::instance();
    const int coins = money(CURRENCY_COIN);
    openScreen();
    EXPECT_EQ(text("coin"), "120");
    play("clock +700\n wait 1");
    // The open screen has to follow the start of the event by itself: 120 coins and 15 percent
    // more are 138.
    EXPECT_EQ(text("coin"), "138");
    ASSERT_EQ(rankPoints::residentBonus(*events->getValidRankingEvent()), 10 + 20 + 12)
        << "percent, by his residents";
    EXPECT_EQ(text("score"), "21");
    EXPECT_EQ(text("complete_ranking"), "56");
    picture("train_events");

    press("deliver_box");
    EXPECT_EQ(money(CURRENCY_COIN), coins + 138);
    // A gift that is still unopened holds back the next train: the press brings a message and
    // sends nothing. The flag is then taken back so that the train can leave.
    events->getValidMassOrderBonusEvent()->rewardable = true;
    press("deliver");
    EXPECT_TRUE(shows(STR::get("MASSORDERBONUS_DO_NOT_COMPLETE")));
    press("ok");
    events->getValidMassOrderBonusEvent()->rewardable = false;
    press("deliver");
    untilGone("box1");
    EXPECT_EQ(sent("order_mass_deliver"), 1);
    // Box and train each score a base and the residents' 42 percent of it without the fraction:
    // 7.14 of 17 counts as 7, and 16.8 of 40 as 16, which makes 80.
    EXPECT_EQ(events->getValidRankingEvent()->score, (17 + 7) + (40 + 16));
    EXPECT_EQ(events->getValidMassOrderCountEvent()->count, 1);
    // The departure itself earned the gift; opening it at the station below uses it up again.
    EXPECT_TRUE(events->getValidMassOrderBonusEvent()->rewardable);
    play("look object:mass_order_bonus_box\n tap object:mass_order_bonus_box\n until tap_hint 10\n tap "
         "tap_hint");
    EXPECT_FALSE(events->getValidMassOrderBonusEvent()->rewardable);
    // The timer set for the production event must not outlive the train it was meant for.
    EXPECT_EQ(SimpleTimer::instance()->countPending("productEventMassOrder"), 0);

    RankingEvent* ranking = events->getValidRankingEvent();
    // With its start moved to its end the ranking is not running during the voyage. The old start
    // is kept and put back after the arrival, as if the ranking had begun on the way.
    const std::int64_t start = std::exchange(ranking->startTime, ranking->endTime);
    play("sail");
    ranking->startTime = start;
    EnvMgr::instance()->homeUserId = EnvMgr::kUncleId;
    EXPECT_EQ(rankPoints::residentBonus(*ranking), 10 + 20 + 12)
        << "for a neighbour's train, also if the ranking has begun on the way";

    // The second number is the percentage of the first without its fraction: 20 percent of 1 gives
    // 0, 25 percent of 12 gives 3, and 50 percent of 320 gives 160.
    EXPECT_EQ(rankPoints::ofBox(5, 20), (rankPoints::Points{1, 0})) << "the least that a box scores";
    EXPECT_EQ(rankPoints::ofBox(120, 25), (rankPoints::Points{12, 3}));
    EXPECT_EQ(rankPoints::ofTrain(400, 8, 50), (rankPoints::Points{320, 160}));
}

TEST_F(TrainScreenTest, ThePreviewShowsEachRunOfGoodsAndGemsBringTheTrain)
{
    // Neighbouring boxes with the same goods share one icon, but a later run gets its own: egg,
    // egg, milk, egg become egg, milk, egg.
    enterWith({{kEgg, 2}, {kEgg, 2}, {kMilk, 2}, {kEgg, 2}}, comeLater);
    changePlayer([](Json::Value& player) {
        player["currency"]["paid_gem"] = 0;
        player["currency"]["free_gem"] = 20;
    });
    restart();
    settle();
    // Takes one gem from the client's count only, which leaves 19 where the train costs 20. The
    // shortage must be noticed before anything is sent to the server.
    InventoryMgr::instance()->addCurrency(CURRENCY_GEM, -1);
    openPreview();
    EXPECT_EQ(node("icon2")->tag(), kMilk);
    EXPECT_EQ(node("icon3")->tag(), kEgg);
    play("press icon2");
    EXPECT_TRUE(shown<ItemInfo>());
    // The description shows only while the finger rests on its icon, so sliding to another one
    // closes it.
    play("move icon3 0.2");
    EXPECT_FALSE(shown<ItemInfo>());
    play("release");

    press("get_order_btn");
    EXPECT_FALSE(shown<MassOrderPreview>());
    EXPECT_EQ(sent("order_mass_regenerate_cost"), 0);
    ASSERT_TRUE(shown<InsufficientDiaUI>());
    shown<InsufficientDiaUI>()->close();

    InventoryMgr::instance()->addCurrency(CURRENCY_GEM, 1);
    openPreview();
    press("get_order_btn");
    // With the gem put back, the 20 gems are exactly enough and nothing is left.
    EXPECT_EQ(money(CURRENCY_GEM), 0);
    until("the train waits", [] { return order().isTrainWaiting(); });
    judge();
}

TEST_F(TrainScreenTest, OnlyAnAdvertThatWasWatchedBringsTheTrain)
{
    enterWith({{kEgg, 2}}, comeLater);
    // The offer hangs on the station as a child with the tag 10000; no such child means no offer.
    const auto stationOffersAd = [] { return Stage::g_stage->trainStation()->childByTag(10000) != nullptr; };
    EXPECT_TRUE(stationOffersAd());
    openPreview();
    // The button stands aside for the advert button. Without an advert it is at 0, as the last
    // test shows.
    EXPECT_EQ(node("get_order_btn")->position().x, 18);
    // An advert that is closed early or fails must leave the preview open and no overlay behind,
    // so that the advert can be started again at once.
    for (const char* end : {"advert_close", "advert_fail"}) {
        tap("btn_ad_order");
        press(end);
        EXPECT_TRUE(shown<MassOrderPreview>());
        EXPECT_FALSE(shown<PacketLoadingLayer>());
    }
    tap("btn_ad_order");
    press("advert_done");
    EXPECT_FALSE(stationOffersAd());
    EXPECT_FALSE(shown<MassOrderPreview>());
    until("the train waits", [] { return order().isTrainWaiting(); });
    judge();
}

TEST_F(TrainScreenTest, AnAdvertThatIsWatchedUntilTheTrainStandsThereEndsNothing)
{
    enterWith({{kEgg, 2}}, comeLater);
    openPreview();
    tap("btn_ad_order");
    // The train arrives by the clock while the advert is still running, so its reward comes too
    // late to bring anything.
    play("clock +7200\n wait 0.2");
    press("advert_done");
    // Leaves time for a late effect of the advert to show; the train that stands there must not be
    // sent away or replaced.
    wait(6);
    EXPECT_TRUE(order().isTrainWaiting());
    EXPECT_FALSE(Stage::g_stage->trainStation()->childByTag(10000));
    judge();
}

TEST_F(TrainScreenTest, TheOfferAtTheStationGoesByItselfBeforeTheTrainComes)
{
    enterWith({{kEgg, 2}}, comeLater);
    EXPECT_TRUE(Stage::g_stage->trainStation()->childByTag(10000));
    const std::int64_t untilTrain = order().m_regTime - EnvMgr::instance()->serverNow();
    // Jumps to 5 seconds before the arrival and waits 3, so the offer must be gone while the train
    // is still about 2 seconds away.
    play("clock +" + std::to_string(untilTrain - 5) + "\n wait 3");
    EXPECT_FALSE(Stage::g_stage->trainStation()->childByTag(10000));
}

TEST_F(TrainScreenTest, ThePreviewMakesWayForTheTrain)
{
    enterWith({{kEgg, 2}}, comeLater);
    openPreview();
    // Both eggs boxes or a single one would need just one icon; here there is one box, so icon1 is
    // the only one to watch.
    EXPECT_FALSE(shows("icon2"));
    play("clock +7200\n wait 0.2");
    // For a short while the preview stays and announces the train. Neither gems nor an advert may
    // be spent on it any more, and with the advert button gone the other one moves back to 0.
    EXPECT_EQ(text("time"), STR::get("COMING"));
    EXPECT_FALSE(button("get_order_btn")->isEnabled());
    EXPECT_FALSE(shows("btn_ad_order"));
    EXPECT_EQ(node("get_order_btn")->position().x, 0);
    // Nobody closes the preview; it has to go by itself once the train is there.
    untilGone("icon1");
    EXPECT_TRUE(order().isTrainWaiting());
}

} // namespace
