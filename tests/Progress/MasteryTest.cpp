/*
 * Follows the mastery of a building from ribbons to grades and checks the game against the server
 * that runs beside it. Each test starts on a settled "grown" farm; giveRibbons() raises the count
 * on both sides, since a rise that only one of them can pay for would set them apart. A rise leads
 * through a chain of windows, from the notice over the bonus to a cutscene at some grades, and the
 * tests answer these in that order. The others look at how a ribbon order is bought and placed on
 * the board, how the gauge counts ribbons, and what a visit shows.
 */
#include "server/Mastery.h"
#include "Base/EnvMgr.h"
#include "Base/STR.h"
#include "Buildings/Building.h"
#include "Comm/Comm.h"
#include "Data/DataMgr.h"
#include "Data/Item.h"
#include "Data/Object.h"
#include "Farm/Stage.h"
#include "Inventory/InventoryMgr.h"
#include "Map/MapLayer.h"
#include "Modes/OutputIcon.h"
#include "Orders/OrderMgr.h"
#include "Progress/LevelUpNotice.h"
#include "Progress/MasteryNoticeUI.h"
#include "Progress/MasteryOrderBuyPopup.h"
#include "Progress/MasteryUI.h"
#include "Progress/RibbonGauge.h"
#include "Tutorial/TutorialCutscene.h"
#include "engine/View.h"
#include "server/Production.h"
#include "server/World.h"

#include "tests/FarmTest.h"
#include "tests/FindNodes.h"

namespace {

// The first three are object ids, the last is the id of another player.
constexpr int kSugarPot = 500006, kBakery = 500010, kJuiceMachine = 500062, kNeighbour = 202;

class MasteryTest : public FarmTest
{
protected:
    void SetUp() override
    {
        phone.setFirstFarm("grown");
        enterFarm();
        settle();
    }

    // Looks the building up on the present stage and gives null if that kind is not on the map. A
    // restart or a journey builds the map anew, so a pointer from before must be fetched again.
    static Building* building(int kind)
    {
        return static_cast<Building*>(Stage::g_stage->mapLayer()->getMapObjectByObjectId(kind));
    }
    static Object& kind(int id) { return *DataMgr::instance()->getObject(id); }
    static void openScreen(int kind)
    {
        Stage::g_stage->openMasteryUI(building(kind));
        wait(0.4);
    }
    /// The server draws for whom ribbon orders hang on the board.
    static std::vector<int> kindsWithoutOrder()
    {
        // Collects the kinds that have a mastery, stand on the farm and are not the reward of an
        // order on the board. Only for these can a ribbon order be bought.
        std::vector<int> kinds;
        for (const auto& [code, kind] : DataMgr::instance()->m_objectMap)
            if (kind->masteryId > 0 && building(kind->id) &&
                std::ranges::count(OrderMgr::instance()->boardOrders(), kind->id,
                                   &Order::getRibbonRewardTargetId) == 0)
                kinds.push_back(kind->id);
        return kinds;
    }
    static int gems() { return InventoryMgr::instance()->getCurrency(CURRENCY_GEM); }
    static int starsOnSign(int kind)
    {
        int stars = 0;
        for (const char* star : {"star1", "star2", "star3", "star4", "star5"})
            stars += isShown(building(kind), star);
        return stars;
    }
    // Runs the work on the server's record of a player, by default the one who plays, and hands
    // back its result. References into the world should not be kept beyond the call.
    template <class Work>
    auto onServer(const Work& work, server::Id player = EnvMgr::instance()->userId)
    {
        return server().use([&](server::World& world) { return work(world.player(player)); });
    }
    void giveRibbons(int id, int count)
    {
        onServer([&](server::Player me) { server::addRibbons(me, id, count); });
        kind(id).ribbonCount += count;
    }
};

TEST_F(MasteryTest, AtEachGradeGameAndServerAgreeOnTheTimesAndTheChainComesToItsEnd)
{
    // Integer arithmetic on the base time: the 20% of the last grade replace the 5% and 10% of the
    // earlier ones and are not taken on top of them. A base of 100 would end at 80.
    const int shortest = kind(kSugarPot).madeItems.front()->baseMakeTime * 80 / 100;
    for (int grade = 1; grade <= 5; ++grade) {
        // The first grade needs only 2, and yet the count is 0 after the rise: what is left over
        // is not carried to the next grade.
        giveRibbons(kSugarPot, 12);
        ASSERT_TRUE(building(kSugarPot)->checkEnableUpgradeMastery());
        openScreen(kSugarPot);
        tap("upgrade_btn");
        wait(0.3);
        // A tap in the corner must not close the notice; it goes on only by its button.
        play("tap 3 3");
        EXPECT_TRUE(shown<MasteryNoticeUI>());
        EXPECT_FALSE(findTopmost(building(kSugarPot), "balloon")) << "the button does all that a touch does";
        EXPECT_EQ(starsOnSign(kSugarPot), grade);
        EXPECT_EQ(kind(kSugarPot).ribbonCount, 0);
        tap("ok_btn");
        wait(0.1);
        const char* bonuses[] = {"Time -5%", "Coins +10%", "Time -10%", "Experience +10%", "Time -20%"};
        EXPECT_EQ(text("lbl_bonus"), bonuses[grade - 1]);
        tap("ok_btn");
        wait(0.1);
        // The last grade has one more window, which needs a tap of its own before the scene can
        // begin.
        EXPECT_EQ(shown<MasterySpUI>() != nullptr, grade == 5);
        if (grade == 5)
            tap("ok_btn");
        wait(0.2);
        EXPECT_EQ(TutorialCutscene::isPlaying(), grade == 1 || grade == 5);
        if (grade == 1)
            tap("auto_btn");
        wait(TutorialCutscene::isPlaying() ? 9 : 0);

        onServer([&](server::Player me) {
            const server::PlacedObject& pot = me.farm().object(building(kSugarPot)->clientActionId());
            EXPECT_EQ(pot.masteryGrade, grade);
            // Both sides work out the time for themselves. If they differed, a product would be
            // ready in the game before the server would hand it out, or the other way round.
            for (const Item* item : kind(kSugarPot).madeItems)
                EXPECT_EQ(server::makeTimeOf(me, pot, me.world().data().item(item->id)), item->makeTime);
        });
    }
    EXPECT_EQ(kind(kSugarPot).madeItems.front()->makeTime, shortest);
    judge();
}

TEST_F(MasteryTest, ALevelUpInTheMiddleOfTheChainWaitsForItsEnd)
{
    // One is enough, since the farm starts with one and the first grade needs 2.
    giveRibbons(kSugarPot, 1);
    ASSERT_TRUE(building(kSugarPot)->upgradeMastery());
    Stage::g_stage->present(LevelUpNotice::createFromUIFile(9));
    wait(1);
    ASSERT_TRUE(shown<MasteryBonusUI>());
    tap("ok_btn");
    wait(1);
    ASSERT_TRUE(shown<LevelUpNotice>());
    // The scene of the first grade is the end of the chain. It stays back while the notice of the
    // level is open and starts once that has been closed.
    EXPECT_FALSE(TutorialCutscene::isPlaying());
    shown<LevelUpNotice>()->close();
    untilShown("auto_btn");
}

TEST_F(MasteryTest, WhatBeginsWhileTheRiseIsOnItsWayHasTheNewTimeOnBothSides)
{
    Building* pot = building(kSugarPot);
    Item* sugar = kind(kSugarPot).madeItems.front();
    const auto onThePot = [&](const auto& work) {
        onServer([&](server::Player me) { work(me, me.farm().object(pot->clientActionId())); });
    };
    onThePot([&](server::Player me, server::PlacedObject& there) {
        // Replaces whatever was in the queue by three of the same product, ordered at the same
        // moment. With a time of T they end after T, 2T and 3T.
        there.queue.clear();
        for (int i = 0; i < 3; ++i)
            server::enqueue(me, there, me.nextClientId(), sugar->id, me.world().now());
        server::addRibbons(me, kSugarPot, 1);
    });
    const int oldTime = sugar->makeTime;
    restart();
    // The restart has built the farm anew, so the pointer from before must not be used any more.
    pot = building(kSugarPot);
    play("clock +" + std::to_string(oldTime + 5)); // the second is under way
    wait(1);
    // The end of the second is the start of the third, and so the moment from which the new time
    // has to count.
    const std::int64_t turn = pot->queue()[1].endTime;

    // The server is past the third one's turn when it hears of the tap.
    onThePot([&](server::Player me, server::PlacedObject& there) { server::settleQueue(me, there, turn); });
    ASSERT_TRUE(pot->upgradeMastery());
    settle();
    play("clock +" + std::to_string(oldTime));
    wait(1);
    // With an old time of 100 the third would end 95 after its turn, not 100, although the server
    // had begun it before it heard of the rise.
    EXPECT_EQ(pot->queue()[2].endTime, turn + oldTime * 95 / 100);
    onThePot([&](server::Player me, server::PlacedObject& there) {
        server::settleQueue(me, there, me.world().now());
        for (const std::size_t i : {0, 1, 2})
            EXPECT_EQ(there.queue[i].endsAt, pot->queue()[i].endTime) << i;
    });
}

TEST_F(MasteryTest, NoRibbonOrderIsSoldThatIsNotNeeded)
{
    OrderMgr& orders = *OrderMgr::instance();
    const Reward ribbon{.type = "RIBON", .id = kSugarPot, .value = 1};
    // Opens the screen, asks for an order and expects the given message. The second argument tells
    // whether the mastery screen stays open beneath the message or gives way.
    const auto isAnswered = [](const std::string& message, bool stays) {
        openScreen(kSugarPot);
        tap("ribbon_order_btn");
        wait(0.1);
        EXPECT_TRUE(shows(message)) << message;
        EXPECT_EQ(shown<MasteryUI>() != nullptr, stays) << message;
        tap("ok");
        wait(0.3);
    };
    // Stands for a purchase whose answer is still to come; a second one is turned down until then.
    Comm::instance()->m_ribbonCostRequested = true;
    isAnswered(STR::get("MASTERY_ORDER_TAKE_CANCEL"), true);
    Comm::instance()->m_ribbonCostRequested = false;

    // Seven are more than the 2 that are needed, so he is sent to raise the grade. The screen
    // shows "2/2" and a full gauge, not the surplus.
    kind(kSugarPot).ribbonCount = 7;
    isAnswered(STR::get("MASTERY_NEED_LEVELUP"), false);
    openScreen(kSugarPot);
    EXPECT_EQ(text("count"), "2/2");
    EXPECT_EQ(node("gauge")->size().width, 115);
    picture("mastery_ready");

    // One ribbon is missing now, so an order would be of use, but the one being delivered already
    // brings it.
    kind(kSugarPot).ribbonCount = 1;
    orders.deliveredOrder().m_rewards = {ribbon};
    isAnswered(STR::get("MASTERY_ORDER_TAKE_CANCEL"), true);
    orders.deliveredOrder().m_rewards.clear();

    // The ribbon is not the first reward of this order, so all rewards have to be searched. He is
    // led to the order that is already there, recognised by its 60 coins.
    orders.boardOrder(8).m_rewards.push_back(ribbon); // behind the coins
    isAnswered(STR::get("MASTERY_ORDER_TAKE_FAILED"), false);
    untilShown("label_order_ribbon");
    EXPECT_EQ(text("label_order_coin"), "60");
}

TEST_F(MasteryTest, APurchaseCostsItsPriceOnceAndNothingWhenItIsRefused)
{
    const std::vector<int> kinds = kindsWithoutOrder();
    ASSERT_GE(kinds.size(), 2u);
    const int before = gems();
    // The server turns down the next purchase. The gems must be the same afterwards, whether they
    // were never taken or given back.
    play("refuse order_make_ribon_cost");
    openScreen(kinds[0]);
    play("tap ribbon_order_btn\n tap buy_btn\n wait 0.2\n settle\n tap ok\n settle");
    EXPECT_EQ(gems(), before);

    openScreen(kinds[0]);
    play("tap ribbon_order_btn\n tap buy_btn\n settle");
    EXPECT_EQ(gems(), before - 5);
    EXPECT_EQ(
        std::ranges::count(OrderMgr::instance()->boardOrders(), kinds[0], &Order::getRibbonRewardTargetId),
        1);

    tap("ok");
    // Brings the balance to exactly 4, one below the price of 5, whatever was left before; the
    // amount added may be negative.
    InventoryMgr::instance()->addCurrency(CURRENCY_GEM, 4 - gems());
    wait(1);
    openScreen(kinds[1]);
    play("tap ribbon_order_btn\n tap buy_btn\n wait 0.2");
    EXPECT_EQ(gems(), 4);
    tap("no");
    EXPECT_TRUE(shows("ribbon_order_btn")) << "the screen has waited under the offer of gems";
    // Were the flag left set by a purchase that never went out, later ones would be turned down as
    // if one were under way.
    EXPECT_FALSE(Comm::instance()->m_ribbonCostRequested);
}

TEST_F(MasteryTest, TheNewOrderTakesThePlaceOfTheOneThatIsMissedLeast)
{
    OrderMgr& orders = *OrderMgr::instance();
    const Order ready = orders.boardOrder(1), lacking = orders.boardOrder(2);
    // Makes all orders alike, so that a single difference decides. Slot 3, with the other order,
    // is preferred first; then slot 5, whose time of registration is an hour later.
    std::ranges::fill(orders.boardOrders(), ready);
    orders.boardOrder(3) = lacking;
    EXPECT_EQ(MasteryOrderBuyPopup::chooseSlot(), 3);
    orders.boardOrder(5).m_regTime += 3600;
    EXPECT_EQ(MasteryOrderBuyPopup::chooseSlot(), 5);
    // Both favourites now carry a ribbon, which rules them out however little they would be missed
    // otherwise.
    for (const int slot : {3, 5})
        orders.boardOrder(slot).m_rewards.push_back({.type = "RIBON", .id = kBakery, .value = 1});
    // Asked twenty times, so that a choice that varies among the equal orders left has a chance to
    // show a wrong one.
    for (int i = 0; i < 20; ++i)
        EXPECT_FALSE(orders.boardOrder(MasteryOrderBuyPopup::chooseSlot()).haveRibbonReward());
    std::ranges::fill(orders.boardOrders(), Order());
    EXPECT_EQ(MasteryOrderBuyPopup::chooseSlot(), 1) << "on an empty board";
}

TEST_F(MasteryTest, TheGaugeCountsEachGainTowardsItsOwnGradeAndThenCloses)
{
    auto* gauge = Stage::g_stage->firstChild<RibbonGauge>();
    gauge->open();
    // The fourth argument is the delay: nothing is counted at 1.4 seconds, and "1 / 2" stands
    // there at 1.7. The second gain follows after 3 seconds with a building of its own.
    gauge->addGaugeAnimation(kJuiceMachine, 0, 1, 1.5f, 0.25f);
    gauge->addGaugeAnimation(kSugarPot, 1, 4, 3, 0.25f);
    wait(1.4);
    EXPECT_FALSE(isShown(gauge, "count"));
    wait(0.3);
    EXPECT_EQ(textOf(gauge, "count"), "1 / 2");
    // The bar is 12 wide when empty and grows by 146, so half is 85. At 4 of 2 it stops at the
    // full 158, although the text tells the real count.
    EXPECT_EQ(findTopmost(gauge, "gauge")->size().width, 12 + 146 / 2);
    wait(1.5);
    EXPECT_EQ(textOf(gauge, "count"), "4 / 2");
    EXPECT_EQ(findTopmost(gauge, "gauge")->size().width, 158);
    wait(4);
    EXPECT_FALSE(gauge->isOpen());

    expectFault("to count is lower than from.");
    // From 5 to 5 is no gain and is reported as a fault; only a count that rises can be animated.
    gauge->addGaugeAnimation(kSugarPot, 5, 5, 0, 0.25f);
    gauge->open();
    gauge->addGaugeAnimation(kJuiceMachine, 3, 4, 0, 0.25f);
    // The notice closes the gauge even though a gain has just been added to it.
    Stage::g_stage->openMasteryNoticeUI(building(kJuiceMachine));
    EXPECT_FALSE(gauge->isOpen());

    Stage::g_stage->clear();
    EXPECT_FALSE(shown<MasteryPopup>()) << "the chain does not go on over an emptied farm";
}

TEST_F(MasteryTest, RibbonsFlyToTheGaugeAndTheLastLeadsToItsBuilding)
{
    const auto* gauge = Stage::g_stage->firstChild<RibbonGauge>();
    const auto offCentre = [] {
        // The distance of the pot from the middle of the screen tells whether the view has moved
        // to it.
        const Size screen = View::designSize();
        return building(kSugarPot)->toWorld({}).distanceTo({screen.width / 2, screen.height / 2});
    };
    // Starts from a known count, so that the two ribbons below read "1 / 2" and "2 / 2".
    kind(kSugarPot).ribbonCount = 0;
    const float atFirst = offCentre();
    for (const char* counted : {"1 / 2", "2 / 2"}) {
        EXPECT_NEAR(offCentre(), atFirst, 1);
        giveRibbons(kSugarPot, 1);
        Stage::g_stage->showRibbonOutput({200, 100}, kSugarPot, 1, 0);
        until(
            "the ribbon is at the gauge",
            [&] {
                const Node* ribbon = shown<OutputIcon>();
                // The position is relative to the parent of the ribbon, so it is turned into world
                // coordinates before it is compared with the gauge.
                return ribbon &&
                       ribbon->parent()->toWorld(ribbon->position()).distanceTo(gauge->getIconWorldPos()) < 8;
            },
            2);
        picture("ribbon_flight");
        wait(2);
        EXPECT_EQ(text("count"), counted);
    }
    // Only the ribbon that completes the grade moves the view to the building; before the second
    // one it still stood where it was.
    EXPECT_LT(offCentre(), atFirst / 2);
}

TEST_F(MasteryTest, AVisitShowsTheOwnersStarsAndLeavesThePlayersAlone)
{
    onServer(
        [](server::Player neighbour) {
            // Sets the grade in the neighbour's record, for all his bakeries, before the visit
            // loads the farm.
            for (const server::Id id : neighbour.farm().objects().idsWith("object_id", kBakery))
                neighbour.farm().object(id).masteryGrade = 3;
        },
        kNeighbour);
    giveRibbons(kBakery, 2);
    Comm::instance()->getUserHome(kNeighbour, false);
    settle();
    ASSERT_TRUE(building(kBakery));
    EXPECT_EQ(starsOnSign(kBakery), 3);
    // The sign shows the grade of the building on the farm being visited, while the kind keeps
    // what the player himself has reached. Ribbons of his own must not raise a building that
    // belongs to someone else.
    EXPECT_EQ(kind(kBakery).masteryGrade, 0);
    EXPECT_EQ(kind(kBakery).ribbonCount, 2);
    EXPECT_FALSE(building(kBakery)->checkEnableUpgradeMastery());
    EXPECT_FALSE(building(kBakery)->upgradeMastery());
}

} // namespace
