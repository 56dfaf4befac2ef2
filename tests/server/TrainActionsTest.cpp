/*
 * Checks the train whose boxes a player fills, alone or with help from friends and neighbours. The
 * fixture logs in an owner and a friend, fetches the owner's train and gives both plenty of what
 * it wants; `onBox` then sends one action for one box, with either of them as the sender. The
 * tests follow a train through arrival, filling, departure and the next arrival, mostly by moving
 * the clock, and read the outcome from the state, the stocks and the mail. One test uses two
 * threads, and another drives the lock without a server.
 */
#include "tests/server/ActionTest.h"

#include "server/Events.h"
#include "server/Train.h"

#include <future>
#include <latch>

using namespace server;

namespace {

constexpr int kBoxIsFilled = 42002, kBoxIsOutOfReach = 42008;
constexpr int kPlenty = 100;
const std::string kLock = "order_mass_item_deliver_lock", kFill = "order_mass_item_deliver",
                  kAsk = "order_mass_item_help_request";

class TrainActionsTest : public ActionTest
{
protected:
    TrainActionsTest()
    {
        server->setFirstFarm("grown");
        game = logIn("owner.secret.1");
        other = logIn("friend.secret.1");
        // The owner's train must have been fetched before its boxes can be read for the stocks
        // below.
        fetch();
        for (const TrainBox& box : train().boxes)
            for (const Game* each : {&game, &other})
                server->use(
                    [&](World& world) { world.player(each->player).stores().set(box.item, kPlenty); });
    }

    // Owner 0 stands for the player himself; another id looks at that player's train as a visitor.
    Json::Value fetch(Id owner = 0)
    {
        const std::string id = std::to_string(owner ? owner : game.player);
        return act("order_mass_get", R"({"user_list": [)" + id + "]}")["order_mass_list"][0];
    }
    Train train()
    {
        return change([](Player owner) { return owner.state<Train>(); });
    }
    // Acts on a box of the owner's train, whoever sends the request. Train id 0 means the present
    // train; a test passes an id to name one that has left. Slots count from 1 and `boxes` from 0,
    // so slot 1 is `boxes[0]`.
    int onBox(Game& who, const std::string& action, int slot, Id trainId = 0)
    {
        const Json::Value box = record(
            {{"user_id", game.player}, {"server_action_id", trainId ? trainId : train().id}, {"slot", slot}});
        const std::string data = json::compact(record({{"slot_list", toJson(std::vector{box})}}));
        return codes(send(who, batch({who.action(action, data)}))["result"][0]["data"]).at(0);
    }
    void fillAll()
    {
        // A fatal assertion needs a function without a result, and it leaves just this helper: the
        // calling test would go on.
        for (const TrainBox& box : train().boxes)
            ASSERT_EQ(onBox(game, kFill, box.slot), 0);
    }
    std::int64_t held(const Game& who, Currency currency)
    {
        return server->use([&](World& world) { return world.player(who.player).wallet().count(currency); });
    }
    std::int64_t held(const Game& who, int item)
    {
        return server->use([&](World& world) { return world.player(who.player).stores().count(item); });
    }

    Game other;
};

TEST_F(TrainActionsTest, ATrainAsksForWhatThePlayerCanMakeAndStaysUntilItsTimeIsOver)
{
    const Train first = train();
    const std::vector<int> possible = change(orderableItems);
    EXPECT_EQ(first.boxes.size(), 12u);
    for (const TrainBox& box : first.boxes)
        EXPECT_EQ(std::ranges::count(possible, box.item), 1);
    // Fetching again must show the same train, not make another.
    EXPECT_EQ(fetch()["server_action_id"], first.id);

    // A request that arrives 100 seconds late is still taken, but 130 seconds late is too late.
    server->advanceClock(Train::kStay + 100);
    EXPECT_EQ(onBox(game, kFill, 1), 0) << "it was on its way";
    server->advanceClock(30);
    EXPECT_EQ(onBox(game, kFill, 2), kBoxIsOutOfReach);
    // This fetch brings the next train, due one pause after the old one left. It explains the two
    // codes that follow: the old id is out of reach, and the new train has not arrived yet.
    EXPECT_EQ(fetch()["reg_time"], first.leavesAt + Train::kPause);
    EXPECT_EQ(onBox(game, kFill, 1, first.id), kBoxIsOutOfReach);
    EXPECT_EQ(onBox(game, kFill, 1), kNotNow);

    // On a farm at this stage the reply has a refusal in place of a train.
    change([](Player owner) { owner.become("settled"); });
    EXPECT_EQ(fetch()["error_code"], kNotNow);
}

TEST_F(TrainActionsTest, ABoxIsPaidOnceFromTheStockInGemsOrByCoupon)
{
    const TrainBox box = train().boxes[0]; // the next ones want the same
    const std::int64_t coins = held(game, Currency::Coin), gems = held(game, Currency::Gem);
    EXPECT_EQ(onBox(game, kFill, 1), 0);
    EXPECT_EQ(onBox(game, kFill, 1), kBoxIsFilled);
    EXPECT_EQ(held(game, box.item), kPlenty - box.count);

    const std::int64_t price = change([&](Player owner) {
        // One piece is missing, so the gem price is that of a single piece, and the rest comes out
        // of the stock, which falls to 0.
        owner.stores().set(box.item, box.count - 1);
        owner.wallet().set(Currency::TrainCoupon, 1);
        return owner.world().data().gemsFor(Goods::item(box.item, 1));
    });
    EXPECT_EQ(onBox(game, kFill, 2), kTooPoor);
    EXPECT_EQ(onBox(game, kFill + "_cost", 2), 0);
    EXPECT_EQ(held(game, Currency::Gem), gems - price);
    EXPECT_EQ(held(game, box.item), 0);

    // The stock is empty and there is one coupon: it fills box 3, and box 4 fails for want of a
    // second.
    EXPECT_EQ(onBox(game, kFill + "_coupon", 3), 0);
    EXPECT_EQ(onBox(game, kFill + "_coupon", 4), kTooPoor);
    // There are twelve boxes, so 13 is the first slot that does not exist.
    EXPECT_EQ(onBox(game, kFill, 13), kUnknown);
    // Stock, gems and coupon fill one box each, and the coins are the same whichever way it was
    // paid.
    EXPECT_EQ(held(game, Currency::Coin), coins + 3 * box.rewards[0].value);
}

TEST_F(TrainActionsTest, OnlyAFullTrainPaysAndTheNextFollowsUnasked)
{
    server->setEvents("ORDER_MASS_BONUS");
    const Id event =
        server->use([](World& world) { return Calendar(world).running("ORDER_MASS_BONUS")[0].id; });
    const std::string bonus = R"({"event_id_list": [)" + std::to_string(event) + "]}";
    // Neither the train's pay nor the event's bonus is to be had while boxes are empty.
    EXPECT_EQ(codes(act("order_mass_deliver")), Codes{kNotNow});
    EXPECT_EQ(codes(act("order_mass_random_bonus_get", bonus)), Codes{kNotNow});
    fillAll();
    const Train full = train();
    const std::int64_t marbles = held(game, Currency::BlueMarble);

    server->advanceClock(Train::kStay); // its last second
    // One action is sent but two results are read: the second has the next train, so the player
    // need not fetch it.
    const Json::Value results = send(game, batch({game.action("order_mass_deliver")}))["result"];
    EXPECT_EQ(results[0]["data"]["result_list"][0]["train_clear_count"], 1);
    EXPECT_EQ(results[1]["data"]["order_mass_list"][0]["server_action_id"], train().id);
    EXPECT_NE(train().id, full.id);
    EXPECT_EQ(held(game, Currency::BlueMarble), marbles + full.rewards[1].value);
    // The present train is the new one, with empty boxes; the full one cannot be paid twice.
    EXPECT_EQ(codes(act("order_mass_deliver")), Codes{kNotNow});

    EXPECT_EQ(act("order_mass_random_bonus_get", bonus)["result_list"][0]["reward_list"].size(), 1u);
    EXPECT_EQ(codes(act("order_mass_random_bonus_get", bonus)), Codes{kNotNow});
}

TEST_F(TrainActionsTest, GemsCallTheNextTrainAtItsPrice)
{
    const auto callFor = [&](const char* gems) {
        // The codes stand in another list of this reply than usual, hence the second argument.
        return codes(act("order_mass_regenerate_cost", std::string(R"({"gem_count_list": [)") + gems + "]}"),
                     "order_mass_list");
    };
    const std::int64_t gems = held(game, Currency::Gem);
    EXPECT_EQ(codes(act("order_mass_delete")), Codes{0});
    EXPECT_EQ(codes(act("order_mass_delete")), Codes{kNotNow}); // or he could pick his orders
    // The count sent has to agree with the server's price, so an offer of 0 is refused.
    EXPECT_EQ(callFor("0"), Codes{kNotNow});
    EXPECT_EQ(callFor("20"), Codes{0});
    // Filling a box at once shows that the called train is there without any wait.
    EXPECT_EQ(onBox(game, kFill + "_coupon", 1), 0);
    server->advanceClock(60);
    // With a train standing there is nothing to call for, and the gems are charged once.
    EXPECT_EQ(callFor("20"), Codes{kNotNow});
    EXPECT_EQ(held(game, Currency::Gem), gems - 20);
}

TEST(LockTest, VisitorsWhoTakeTurnsHoldItAFifthOfTheTime)
{
    constexpr Id kOwner = 1;
    // The result must not depend on the number of accounts; otherwise a group could keep the owner
    // out by taking turns.
    for (const int accounts : {1, 2, 10}) {
        Lock lock;
        int keptOut = 0, unbroken = 0;
        for (Time now = 1000; now < 4000; ++now) {
            // Visitors have the ids from 2 on, as 1 is the owner, and take the lock in any second
            // that admits them.
            for (Id visitor = 2; visitor < 2 + accounts; ++visitor)
                if (lock.admits(visitor, now))
                    lock.take(visitor, kOwner, now);
            // Counts the seconds in a row that shut the owner out, and starts again at 0 once he
            // is admitted. A run may last 90 seconds at most.
            unbroken = lock.admits(kOwner, now) ? 0 : unbroken + 1;
            keptOut += unbroken > 0;
            ASSERT_LE(unbroken, 90) << accounts;
        }
        // A fifth of the 3000 seconds is 600, give or take 90.
        EXPECT_NEAR(keptOut, 600, 90) << accounts;
    }
}

TEST_F(TrainActionsTest, FriendsFillOnlyTheThreeBoxesThatCall)
{
    EXPECT_EQ(onBox(other, kFill, 1), kForbidden);
    // Three calls are open at once, so the fourth is refused; before the first call a friend may
    // not fill at all.
    for (int slot = 1; slot <= 4; ++slot)
        EXPECT_EQ(onBox(game, kAsk, slot), slot <= 3 ? 0 : kNotNow);
    // Nobody has helped yet, so there is nobody to thank.
    EXPECT_EQ(onBox(game, "order_mass_item_help_reply", 1), kNotNow);
    EXPECT_EQ(onBox(game, kLock, 1), 0);
    EXPECT_EQ(onBox(other, kFill, 1), kBoxIsOutOfReach);
    server->advanceClock(31); // a lock that nobody uses ends
    EXPECT_EQ(onBox(other, kFill, 1), 0);
    const auto mails = server->player(other.player)["mail"].size();
    // Thanking twice is answered with 0 both times but sends one mail.
    for (int twice = 0; twice < 2; ++twice)
        EXPECT_EQ(onBox(game, "order_mass_item_help_reply", 1), 0);
    EXPECT_EQ(server->player(other.player)["mail"].size(), mails + 1);
    EXPECT_EQ(train().boxes[0].helper, other.player);
    EXPECT_TRUE(train().boxes[0].hasThanked);

    EXPECT_EQ(onBox(other, kFill, 2), 0);
    // The helper of box 2 was not thanked by hand. Once the train has left, the next fetch sends
    // him his mail.
    server->advanceClock(Train::kStay + 100); // nobody taps his portrait in time
    fetch();
    EXPECT_EQ(server->player(other.player)["mail"].size(), mails + 2);
}

TEST_F(TrainActionsTest, OfTwoWhoReachForOneBoxExactlyOnePaysAndIsRewarded)
{
    const TrainBox box = train().boxes[0];
    ASSERT_EQ(onBox(game, kAsk, 1), 0);
    // One figure serves for both players, since they began with the same kind of farm and neither
    // has earned anything yet.
    const std::int64_t coins = held(game, Currency::Coin);
    // Holds both threads until the second one arrives, so that they reach for the box as nearly
    // together as possible.
    std::latch start(2);
    const auto reach = [&](Game* who) {
        start.arrive_and_wait();
        onBox(*who, kLock, 1);
        return onBox(*who, kFill, 1) == 0; // whatever the lock said
    };
    // The policy matters: a deferred call would not run until `get`, and the owner would wait at
    // the latch forever.
    auto rival = std::async(std::launch::async, reach, &other);
    const bool ownerWon = reach(&game);
    // Unequal answers mean exactly one winner. `get` also waits for the rival to finish, so the
    // stocks below are final.
    ASSERT_NE(ownerWon, rival.get());

    const Game &winner = ownerWon ? game : other, &loser = ownerWon ? other : game;
    EXPECT_EQ(held(winner, box.item), kPlenty - box.count);
    EXPECT_EQ(held(winner, Currency::Coin), coins + box.rewards[0].value);
    EXPECT_EQ(held(loser, box.item), kPlenty);
    EXPECT_EQ(held(loser, Currency::Coin), coins);
}

TEST_F(TrainActionsTest, ANeighbourAnswersAfterAWhileAlsoAcrossARestartButWaitsForAFriendWhoIsAtIt)
{
    onBox(game, kAsk, 1);
    onBox(game, kAsk, 2);
    // The calls have to survive in the store, as the neighbours answer after this restart.
    start();
    server->advanceClock(Train::kNeighboursDelay - 10);
    // The friend takes hold of box 2 ten seconds before the neighbours' answer is due. Box 1 is
    // then filled on time, while box 2 waits until his unused lock has run out.
    ASSERT_EQ(onBox(other, kLock, 2), 0);
    EXPECT_TRUE(train().boxes[0].awaitsHelp());
    server->advanceClock(10);
    EXPECT_NE(train().boxes[0].helper, 0);
    EXPECT_TRUE(train().boxes[1].awaitsHelp());
    server->advanceClock(30);
    EXPECT_NE(train().boxes[1].helper, 0);
}

TEST_F(TrainActionsTest, AVisitorMakesNoTrainForARealPlayer)
{
    // The friend has not fetched a train of his own, and somebody else's look must not start one
    // for him.
    EXPECT_FALSE(fetch(other.player).isMember("server_action_id"));
    // Player 200 is a neighbour, whose train is there to be seen and has its first box calling for
    // help.
    EXPECT_EQ(fetch(200)["order_items"][0]["is_help"], true);
}

TEST_F(TrainActionsTest, NeighboursCallAgainWhenAPlayerComesHomeAfterTheirTrainsHaveLeft)
{
    // A help time of 0 means that no box of this neighbour's train is calling.
    const auto calls = [this] {
        return server->use([](World& world) { return trainHelpTime(world.player(200)) != 0; });
    };
    EXPECT_TRUE(calls());
    server->advanceClock(kDay);
    EXPECT_FALSE(calls());
    // After a day the trains have left, and looking at his own home is enough to bring new calls.
    act("user_home_get", R"({"user_list": [)" + std::to_string(game.player) + "]}");
    EXPECT_TRUE(calls());
}

TEST_F(TrainActionsTest, ANeighbourCallsWhoeverLogsInForWhatHeCanMake)
{
    const Json::Value seen = fetch(200);
    server->setFirstFarm("rising"); // the neighbours' trains have come for a grown farm
    logIn("newcomer.secret.1");
    // The first login of the newcomer leaves the neighbour's train as it was; it is exchanged at a
    // login 300 seconds later.
    EXPECT_EQ(fetch(200)["server_action_id"], seen["server_action_id"]); // somebody may be at it
    server->advanceClock(300);
    const Id newcomer = logIn("newcomer.secret.1").player;
    server->use([=](World& world) {
        const Player neighbour = world.player(200);
        EXPECT_NE(trainHelpTime(neighbour), 0);
        // What counts is what the newcomer can make, not the grown farm for which the earlier
        // train came.
        const std::vector<int> possible = orderableItems(world.player(newcomer));
        for (const TrainBox& box : neighbour.state<Train>().boxes)
            EXPECT_EQ(std::ranges::count(possible, box.item), 1);
    });
}

} // namespace
