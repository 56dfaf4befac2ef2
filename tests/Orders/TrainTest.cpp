/*
 * Plays the train order through a running game and a server that the tests can read and change
 * directly. The steps build on each other: meetTrain() brings a waiting train, stockUp() then
 * needs that train's boxes to know which goods to give, and fill() delivers one box from that
 * stock. The game's side is read through order(), which is the order of whichever farm is on the
 * screen, so on a visit it is the neighbour's. Moments that depend on time are reached by jumping
 * the clock and then waiting for a condition.
 */
#include "tests/FarmTest.h"

#include "Base/EnvMgr.h"
#include "Base/STR.h"
#include "Comm/Comm.h"
#include "Comm/GlobalLock.h"
#include "Comm/SslComm.h"
#include "Data/Object.h"
#include "Farm/Stage.h"
#include "Inventory/InventoryMgr.h"
#include "Map/MapLayer.h"
#include "MapObjects/BuildingUnlockInfoUI.h"
#include "MapObjects/ObjectBalloon.h"
#include "Orders/MassOrderNotice.h"
#include "Orders/OrderMgr.h"
#include "Orders/TrainHelpUI.h"
#include "Orders/TrainStation.h"
#include "engine/Player.h"
#include "server/Train.h"

namespace {

constexpr server::Id kUncle = 200;

class TrainTest : public FarmTest
{
protected:
    static OrderMass& order() { return OrderMgr::instance()->m_orderMass; }
    static TrainStation& station() { return *Stage::g_stage->trainStation(); }
    static InventoryMgr& stock() { return *InventoryMgr::instance(); }
    static std::int64_t me() { return EnvMgr::instance()->userId; }
    static bool hasBalloon() { return station().firstChild<ResidentReward>() != nullptr; }

    // Returns only when the train waits, so a test can use the boxes and the order's id at once.
    // The farm is chosen before it is entered.
    void meetTrain()
    {
        phone.setFirstFarm("grown");
        enterFarm();
        play("look object:station_normal");
        until("the train waits", TrainStation::isTrainWaiting);
    }
    /// As the server has it, without a word to the game.
    void changeTrain(const std::function<void(server::Train&)>& change)
    {
        server().use([&](server::World& world) { change(world.player(me()).state<server::Train>()); });
    }
    // A push reaches those who are listening to the farm, so a test must wait here before it lets
    // the server push something.
    void untilListening(server::Id farm)
    {
        until("the line is up", [&] { return !server().sync().listeners(farm).empty(); });
    }
    /// What the train's screen does.
    static void fill(int slot)
    {
        // Slots count from 1. The first reward is shown as coins and the second as experience, so
        // their order in the box matters. The delivery time is set right after the request,
        // without a look at the answer.
        OrderMassItem& box = *order().box(slot);
        stock().decreaseCount(box.m_itemId, box.m_itemCount);
        Comm::instance()->deliverOrderMassItem(me(), order().m_serverActionId, slot);
        Stage::g_stage->showCoinEffect({}, box.m_rewards[0].value, 0, true);
        Stage::g_stage->showExpEffect(Point(), box.m_rewards[1].value, 0);
        box.m_deliveredTime = EnvMgr::instance()->serverNow();
    }
    // Call it after meetTrain(), as the goods are read from the boxes of the present order. The
    // stores are changed on the server, and the restart makes the game load them. The count is
    // set, not added: two boxes with the same item share the 60.
    void stockUp()
    {
        server().use([&](server::World& world) {
            for (const OrderMassItem& box : order().boxesInUse())
                world.player(me()).stores().set(box.m_itemId, 60);
        });
        restart();
        play("look object:station_normal");
        until("the train waits", TrainStation::isTrainWaiting);
    }
};

TEST_F(TrainTest, TheStationIsRepairedFromLevel17AndThenGetsItsFirstTrain)
{
    enterFarm();
    tap("object:station_normal");
    EXPECT_TRUE(shown<BuildingUnlockInfoUI>());
    picture("station_locked");
    changePlayer([](Json::Value& player) {
        player["status"]["level"] = 17;
        player["status"]["exp"] = 0;
    });
    play("restart 10200 coins");
    tap("object:station_normal");
    wait(1);
    picture("station_repair");
    tap("Repair");
    // The repair takes 10000 of the 10200 coins.
    EXPECT_EQ(stock().getCurrency(CURRENCY_COIN), 200);

    // A second unlock while the building work is under way must not take its 100 coins.
    station().unlock({{CURRENCY_COIN, 100}}, false);
    EXPECT_EQ(stock().getCurrency(CURRENCY_COIN), 200);
    judge();

    const Object& kind = *station().object();
    // With half the building time gone, finishing at once costs half the gems.
    play("clock +" + std::to_string(kind.buildTime / 2));
    EXPECT_EQ(station().getFlashGem(), kind.flashGem / 2);
    tap("object:station_normal");
    untilShown("Station");
    picture("station_site");
    // Halving an odd number of seconds loses one, which the wait makes up for: 7 gives 3 + 3, and
    // 2 more.
    play("tap 130 100\n clock +" + std::to_string(kind.buildTime / 2) + "\n wait 2");
    tap("object:station_normal");
    until("the train comes", [] { return order().m_train != nullptr; });
    // The train exists as soon as it drives in, but it does not count as waiting until it has
    // stopped.
    EXPECT_FALSE(order().isTrainWaiting());
    until("the train waits", TrainStation::isTrainWaiting);
    judge();
}

TEST_F(TrainTest, AFullTrainLeavesAndTheNextComesAtItsTime)
{
    meetTrain();
    stockUp();
    EXPECT_TRUE(hasBalloon());
    picture("train_waiting");
    for (int slot = 1; slot <= order().m_boxCount; ++slot)
        fill(slot);
    Stage::g_stage->refreshMassOrderFillableNotice();
    EXPECT_FALSE(hasBalloon());

    // The order lets go of its train when it leaves. This reference keeps the object alive, so
    // that its removal from the scene can be seen.
    const Ref<Train> train = order().m_train;
    const std::int64_t id = order().m_serverActionId;
    OrderMgr::instance()->deliverOrderMass();
    wait(1.5);
    picture("train_full");
    until("it has left", [&] { return !train->parent(); });
    EXPECT_FALSE(OrderMgr::instance()->m_leavingTrain);
    // The next order, with a higher id, is already known while its train is still to come.
    EXPECT_GT(order().m_serverActionId, id);
    EXPECT_FALSE(order().m_train);
    EXPECT_TRUE(server().takeRefusals().empty());

    // Jumps exactly to the arrival time of the next train.
    play("clock +" + std::to_string(order().m_regTime - EnvMgr::instance()->serverNow()));
    until("the next waits", TrainStation::isTrainWaiting);
}

TEST_F(TrainTest, ATrainWhoseTimeIsOverLeavesUnfilled)
{
    meetTrain();
    const Ref<Train> train = order().m_train;
    // Stops one second before the limit, so that the train leaves while the test is watching and
    // not within the jump.
    play("clock +" + std::to_string(order().m_limitTime - EnvMgr::instance()->serverNow() - 1));
    until("it leaves", [&] { return !train->isWaiting(); });
    until("it has left", [&] { return !train->parent(); });
    EXPECT_GT(order().m_regTime, EnvMgr::instance()->serverNow());
    judge();
}

TEST_F(TrainTest, ANeighboursHelpIsHeardAndShownOverTheTrain)
{
    meetTrain();
    order().requestHelp(2);
    settle();
    // The listener must be there before the clock reaches the neighbours' help, or the news would
    // have nobody to go to.
    untilListening(me());
    EXPECT_FALSE(shown<TrainHelpUI>());
    play("clock +" + std::to_string(server::Train::kNeighboursDelay));
    until("the help", [] { return order().box(2)->wasHelped(); });
    ASSERT_TRUE(shown<TrainHelpUI>());
    EXPECT_FALSE(SslComm::instance()->isConnected());
    wait(1);
    picture("train_helped");

    // Held by reference, because deleting the order must also take the popup off the scene, and
    // that is checked on the popup itself.
    const Ref<TrainHelpUI> popup = shown<TrainHelpUI>();
    const Point portrait = popup->toWorld({0, 34});
    host::playing::tap(portrait);
    wait(0.2);
    EXPECT_EQ(order().m_train->animationManager()->running(), "notice");
    OrderMgr::instance()->deleteOrderMass();
    EXPECT_FALSE(popup->parent());
    judge();
}

// Unlike the test before, this one does not wait for a listener: the helper must appear on return
// even if no push was heard.
TEST_F(TrainTest, HelpThatCameInTheBackgroundIsThereOnReturn)
{
    meetTrain();
    order().requestHelp(1);
    settle();
    play("away 600");
    until("the helper is shown", [] { return shown<TrainHelpUI>() != nullptr; });
    judge();
}

TEST_F(TrainTest, ABoxFilledJustBeforeLeavingTheGameStaysFilled)
{
    meetTrain();
    stockUp();
    // The answer to the first delivery is held back for 5 seconds. The second delivery is
    // therefore still behind it when the game is left, and its box must stay filled all the same.
    server().spoilNext({.heldSeconds = 5, .action = "order_mass_item_deliver"});
    fill(1);
    Comm::instance()->flush();
    wait(0.5);
    fill(2); // waits until the first has been answered
    play("away 1");
    EXPECT_TRUE(order().box(2)->isFilled());
}

TEST_F(TrainTest, WhoComesTooLateForABoxIsToldAndKeepsWhatHeHad)
{
    meetTrain();
    stockUp();
    changeTrain([](server::Train& train) {
        // The uncle has filled slots 1 and 2, but the game still takes both for empty.
        for (server::TrainBox& box : std::span(train.boxes).first(2)) {
            box.asksForHelp = true;
            box.helper = kUncle;
            box.filledAt = train.arrivesAt;
        }
    });
    fill(1); // his lock had run out
    settle();
    EXPECT_TRUE(shows(STR::get("TRAIN_LOCK_FAILED")));
    EXPECT_EQ(order().box(1)->m_helperId, kUncle);
    tap("ok");

    Comm::instance()->lockOrderMassItem(me(), order().m_serverActionId, 2);
    settle();
    EXPECT_EQ(GlobalLock::g_lockState, GlobalLock::REFUSED);
    tap("ok");
    // One refusal is for the late delivery into slot 1, the other for the late lock on slot 2.
    EXPECT_EQ(server().takeRefusals().size(), 2u);
    judge();
}

TEST_F(TrainTest, AVisitorSeesTheCallForHelpAndTheTrainLeave)
{
    meetTrain();
    // The uncle's train is set to arrive now, so that the visitor sees it drive in.
    server().use([](server::World& world) {
        world.player(kUncle).state<server::Train>().arrivesAt = world.now();
    });
    Comm::instance()->getUserHome(kUncle, false);
    until("the uncle's train comes", [] { return !EnvMgr::instance()->isOwnHome() && order().m_train; });
    EXPECT_FALSE(order().isTrainWaiting());
    EXPECT_FALSE(shown<MassOrderNotice>());
    until("it waits", [] { return order().isTrainWaiting(); });
    play("wait 3\n look object:station_normal");
    EXPECT_TRUE(shown<MassOrderNotice>());
    // The call for help is shown to a visitor, but the balloon over the station is not.
    EXPECT_FALSE(hasBalloon());
    picture("train_visited");

    untilListening(kUncle);
    server().sync().pushToFarm(kUncle, "order_mass_delete_sync", {});
    until("it leaves", [] { return !order().m_train; });
    EXPECT_FALSE(shown<MassOrderNotice>());
    EXPECT_FALSE(SslComm::instance()->isConnected());
    settle();
    // A visitor only watches the train go. His game must not send the deletion of an order that
    // belongs to somebody else.
    EXPECT_EQ(std::ranges::count(server().actions(), "order_mass_delete"), 0);
}

TEST_F(TrainTest, ARankingEventDecksTheTrainOutAndABonusBoxStandsInTheClearing)
{
    phone.setEvents("RANKING_ORDER_MASS,ORDER_MASS_BONUS");
    meetTrain();
    EXPECT_EQ(order().m_train->animationManager()->running(), "idle_event");
    play("pinch 0.5\n wait 1");
    picture("train_event");
}

TEST_F(TrainTest, APhoneWhoseClockIsADayAheadAsksForTheNextTrainNowAndThen)
{
    meetTrain();
    settle();
    const auto requests = [&] { return std::ranges::count(server().actions(), "order_mass_get"); };
    const auto before = requests();
    // Moves the game's idea of the time by 86400 seconds, a day, while the server keeps its own.
    // The game thinks that the next train is due, and the server disagrees. In 45 seconds it may
    // ask 2 to 6 times: it has to try again, but not with every frame.
    EnvMgr::instance()->serverTimeOffset += 86400;
    play("wait 45");
    EXPECT_GE(requests() - before, 2);
    EXPECT_LE(requests() - before, 6);
}

TEST_F(TrainTest, RefusalsThatTheGameCannotMendRestartIt)
{
    meetTrain();
    server().refuseNext("order_mass_item_help_request");
    order().requestHelp(1);
    // The end of the session is recognised by its message in the story, which names the failed
    // request.
    until("the session ends",
          [&] { return story().find("RequestOrderMassItemHelp failure.") != std::string::npos; });
}

} // namespace
