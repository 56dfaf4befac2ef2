// The lodgers of a house: their doors, what they bring, and what they give.
#include "server/Events.h"
#include "server/House.h"
#include "server/Lodgers.h"
#include "server/Mail.h"
#include "server/Refusal.h"
#include "tests/server/ActionTest.h"

namespace {

using namespace server;

constexpr Id kMina = 201, kUncle = 200;
// The cat lives behind door 1 from the start, the hamster is granted by the fixture and stays in
// store, and the stranger is never granted.
constexpr int kCat = 750001, kHamster = 750002, kStranger = 750099;
constexpr Time kLong = 40 * kDay; // more than any wait

class LodgerActionsTest : public ActionTest
{
protected:
    // The house is entered once before the hamster is granted, so the next entrance still has him
    // to announce as new. The leaves are set to 0 so that tests can compare with plain amounts and
    // find the player too poor at first.
    LodgerActionsTest()
    {
        change([](Player player) { player["status"]["level"] = 40; });
        enter(game.player);
        change([](Player player) {
            grantLodger(player, kHamster);
            player.wallet().set(Currency::Leaf, 0);
        });
    }

    // Returns the replies of the whole batch, since entering a house brings more than the answer
    // to the action sent: index 0 holds the house, index 1 the lodgers.
    Json::Value enter(Id owner)
    {
        return send(game, batch({game.action("user_house_get", R"({"user_list": [)" + std::to_string(owner) +
                                                                   "]}")}))["result"];
    }
    // Sends one lodger entry stamped with the server's own time and returns its code. gatheredIn
    // shifts only the claimed gather_time: 0 claims this moment, kLong claims one 40 days ahead.
    int ask(const char* action, int lodger, int slot, int house = 1, Time gatheredIn = 0)
    {
        const Time now = change([](Player player) { return player.world().now(); });
        const Json::Value entry = record({{"house_resident_id", lodger},
                                          {"slot", slot},
                                          {"house_id", house},
                                          {"reg_time", now},
                                          {"gather_time", now + gatheredIn}});
        return codes(
                   act(action, json::compact(record({{"house_resident_list", toJson(std::vector{entry})}}))))
            .at(0);
    }
    int exchange(int lodger, int deco, const char* action = "house_resident_deco_exchange")
    {
        const Json::Value entry = record({{"house_resident_id", lodger}, {"deco_id", deco}});
        return codes(act(action,
                         json::compact(record({{"house_resident_deco_list", toJson(std::vector{entry})}}))))
            .at(0);
    }
    int takeVisitReward(Id host)
    {
        return codes(act("house_social_visit_resident_reward", json::compact(record({{"user_id", host}}))))
            .at(0);
    }
    void pass(Time seconds)
    {
        change([=](Player player) { player.world().advanceClock(seconds); });
    }
    std::int64_t held(Currency currency)
    {
        return change([=](Player player) { return player.wallet().count(currency); });
    }
    // Returns a copy, good for reading. To alter a lodger, call lodgerOf() inside change() and
    // keep the reference.
    Lodger lodger(int id)
    {
        return change([=](Player player) { return lodgerOf(player, id); });
    }
};

TEST_F(LodgerActionsTest, TheFirstMovesInWithTheHouse)
{
    const Json::Value replies = enter(game.player);
    const Json::Value& list = replies[1]["data"]["result_list"][0]["house_resident_list"];
    ASSERT_EQ(replies[1]["name"], "house_resident_all_get");
    ASSERT_EQ(list.size(), 3u);
    EXPECT_EQ(list[0]["house_resident_id"], kCat);
    EXPECT_EQ(list[0]["slot"], 1);
    EXPECT_EQ(list[0]["autogen_reward"]["id"], 17);
    // A slot of -1 means that the lodger is in store and has no door.
    EXPECT_EQ(list[1]["slot"], -1);
    EXPECT_EQ(list[2]["is_new"], true);
    // The entrance above has already told of the new lodger, so the flag is gone in the very next
    // reply.
    EXPECT_EQ(enter(game.player)[1]["data"]["result_list"][0]["house_resident_list"][2]["is_new"], false)
        << "told once";
}

TEST_F(LodgerActionsTest, WhatCannotBeIsRefused)
{
    // Each row is one request and the code it must get. Slots 0 and 9 name no door, and -1 with
    // house 0 describes a lodger in store.
    const struct
    {
        const char* action;
        int lodger, slot, house, code;
        const char* about;
    } cases[] = {{"house_resident_poll", kHamster, 1, 1, kNoRoom, "behind the cat's door"},
                 {"house_resident_poll", kHamster, 9, 1, kNoRoom, "behind a door that is not there"},
                 {"house_resident_poll", kHamster, 0, 1, kNoRoom, "behind none"},
                 {"house_resident_poll", kHamster, 2, 7, kForbidden, "in another's house"},
                 {"house_resident_poll", kCat, 2, 1, kNotNow, "one who has a place"},
                 {"house_resident_poll", kStranger, 2, 1, kUnknown, "one whom he does not have"},
                 {"house_resident_keep", kCat, 2, 1, kNotNow, "from a place that is not his"},
                 {"house_resident_keep", kHamster, -1, 0, kNotNow, "from the store"},
                 {"house_resident_autogen_gather", kCat, 1, 1, kNotNow, "too early"},
                 {"house_resident_autogen_gather", kHamster, -1, 0, kNotNow, "from the store"}};
    // The claimed gather_time lies 40 days ahead, and the cat is still too early: the server's
    // clock decides, not the time in the request.
    for (const auto& each : cases)
        EXPECT_EQ(ask(each.action, each.lodger, each.slot, each.house, kLong), each.code) << each.about;
    // The purse began at 0, so no refused request has paid anything.
    EXPECT_EQ(held(Currency::Leaf), 0);
}

TEST_F(LodgerActionsTest, AGatheringPaysOnceAndTeaches)
{
    // Asks for the house alarm, which announces a finished product without collecting it.
    const auto alarm = [this] { return act("house_alarm_get")["result_list"][0]["alarm_type"].asString(); };
    EXPECT_EQ(alarm(), "NONE");
    // One day covers the cat's wait, so the alarm changes with nothing but time.
    pass(kDay);
    EXPECT_EQ(alarm(), "RESIDENT_PRODUCT");
    EXPECT_EQ(ask("house_resident_autogen_gather", kCat, 1), 0);
    EXPECT_EQ(alarm(), "NONE");
    const std::int64_t leaves = held(Currency::Leaf);
    EXPECT_GT(leaves, 0);
    EXPECT_EQ(lodger(kCat).gathered, 1);
    EXPECT_EQ(ask("house_resident_autogen_gather", kCat, 1), kNotNow);
    // A lodger who has a place cannot be given another, so he goes into store first and then
    // behind door 2. The move starts his wait again; otherwise moving him about would be a way to
    // gather early.
    EXPECT_EQ(ask("house_resident_keep", kCat, 1), 0);
    EXPECT_EQ(ask("house_resident_poll", kCat, 2), 0);
    EXPECT_EQ(ask("house_resident_autogen_gather", kCat, 2), kNotNow) << "the wait has begun anew";
    EXPECT_EQ(held(Currency::Leaf), leaves);
    // Each gathering counts towards the next grade. The check inside is an ASSERT because a
    // refused gathering would leave the grade at 1 and the loop would never end.
    while (lodger(kCat).grade == 1) {
        pass(kDay);
        ASSERT_EQ(ask("house_resident_autogen_gather", kCat, 2), 0);
    }
    // The count starts from 0 again at the new grade and does not run on.
    EXPECT_EQ(lodger(kCat).gathered, 0);
}

TEST_F(LodgerActionsTest, WhatAnEventHasForHimComesInItsOwnTime)
{
    // The two events go together here: the lodger's gift from the first is paid in the puzzle
    // points that are counted below.
    server->setEvents("USER_CURRENCY_RESIDENT,USER_CURRENCY_PUZZLE");
    const auto gather = [this](int lodger) {
        const Time now = change([](Player player) { return player.world().now(); });
        // No event_id is sent, so the server has to find the event that has something for this
        // lodger. The next test names the event instead.
        const Json::Value entry = record({{"resident_id", lodger}, {"slot", 1}, {"gather_time", now}});
        return codes(act("resident_event_autogen_gather_house",
                         json::compact(record({{"resident_list", toJson(std::vector{entry})}}))))
            .at(0);
    };
    const std::int64_t before = change(puzzlePoints);
    EXPECT_EQ(gather(kCat), kNotNow);
    // 900 seconds are enough for the event's gift, far less than the day that the other tests give
    // the ordinary product.
    pass(900);
    EXPECT_EQ(gather(kCat), 0);
    EXPECT_EQ(gather(kCat), kNotNow);
    EXPECT_EQ(gather(kHamster), kNotNow) << "the event has nothing for him, and he is in store";
    // Of the four attempts one paid, and it paid 2 points.
    EXPECT_EQ(change(puzzlePoints), before + 2);
}

TEST_F(LodgerActionsTest, OfTwoEventsEachHasItsOwnGiftAndWait)
{
    server->setEvents("LIMITED_SHOP,USER_CURRENCY_RESIDENT,USER_CURRENCY_PUZZLE");
    // Long enough for the gifts of both events, so a refusal below cannot come from the first
    // wait.
    pass(7200);
    const auto gather = [this](const char* type) {
        // The id is looked up among the running events by type, since it depends on how the server
        // numbered the list above. at(0) throws if no event of that type is running.
        const Json::Value entry = change([&](Player player) {
            return record({{"resident_id", kCat},
                           {"event_id", Calendar(player.world()).running(type).at(0).id},
                           {"gather_time", player.world().now()}});
        });
        return codes(act("resident_event_autogen_gather_house",
                         json::compact(record({{"resident_list", toJson(std::vector{entry})}}))))
            .at(0);
    };
    const std::int64_t before = change(puzzlePoints);
    EXPECT_EQ(gather("LIMITED_SHOP"), 0);
    // The shop's gift is something other than puzzle points. Had the server mixed up the two
    // events, the points would have risen here already.
    EXPECT_EQ(change(puzzlePoints), before);
    EXPECT_EQ(gather("USER_CURRENCY_RESIDENT"), 0);
    EXPECT_EQ(change(puzzlePoints), before + 2);
    // Gathering from the other event in between has not ended the shop's new wait.
    EXPECT_EQ(gather("LIMITED_SHOP"), kNotNow);
}

TEST_F(LodgerActionsTest, ACopyTeachesAndOneWhoKnowsAllIsReplaced)
{
    // Sends a hamster by mail and takes it at once. The id is read in the same change() as the
    // sending, so it belongs to this mail. The result tells what was given as sent and what
    // replaced it.
    const auto take = [this] {
        const Id mail = change([](Player player) {
            sendMail(player, MailText::Present, {"HOUSE_RESIDENT", kHamster, 1});
            return player.state<Mailbox>().lastId;
        });
        return act("house_mail_take_attach",
                   R"({"mail_id_list": [)" + std::to_string(mail) + "]}")["result_list"][0];
    };
    // He already has a hamster, so the copy is not a second lodger but counts as one gathering for
    // the first.
    EXPECT_EQ(take()["original_product"]["value"], 1);
    EXPECT_EQ(lodger(kHamster).gathered, 1);
    change([](Player player) {
        Lodger& hamster = lodgerOf(player, kHamster);
        // The highest grade is read from the game data, so the test holds when that number changes
        // there.
        hamster.grade = json::number(lodgerKind(player.world(), kHamster), "max_grade");
    });
    const std::int64_t gems = held(Currency::Gem);
    const Json::Value result = take();
    // At the highest grade nothing of the original is given. The gems credited must equal the
    // amount that the reply names as the replacement.
    EXPECT_EQ(result["original_product"]["value"], 0);
    EXPECT_EQ(held(Currency::Gem), gems + result["replace_product"]["value"].asInt());
}

TEST_F(LodgerActionsTest, ADecorationIsGivenOnce)
{
    // Piece and price come from the game data, entry 1 of the cat's decorations, so no price is
    // written into the test.
    const Json::Value offer = change([](Player player) {
        return json::member(json::member(lodgerKind(player.world(), kCat), "deco_list_conf"), "1");
    });
    const int piece = offer["reward"]["id"].asInt(), price = offer["price"].asInt();
    const auto stored = [&] {
        return change([&](Player player) { return storedFurniture(houseOf(player), piece); });
    };
    const std::int64_t before = stored();
    EXPECT_EQ(exchange(kCat, 1), kTooPoor);
    // Enough for one purchase with 5 left over. With a price of 300 he would hold 305, and the 5
    // at the end shows that one exchange out of the four that follow was charged.
    change([&](Player player) { player.wallet().set(Currency::Leaf, price + 5); });
    EXPECT_EQ(exchange(kStranger, 1), kUnknown);
    EXPECT_EQ(exchange(kCat, 99), kUnknown);
    EXPECT_EQ(exchange(kCat, 1), 0);
    EXPECT_EQ(exchange(kCat, 1), kNotNow);
    EXPECT_EQ(held(Currency::Leaf), 5);
    EXPECT_EQ(stored(), before + 1);
    // The house itself lists what was exchanged, so a client learns after a new entrance that this
    // offer is used up.
    const Json::Value told = enter(game.player)[0]["data"]["user_house_list"][0]["house_resident_deco_list"];
    ASSERT_EQ(told.size(), 1u);
    EXPECT_EQ(told[0]["exchange_id"], 1);
}

TEST_F(LodgerActionsTest, ADoorIsPaidAndNeedsItsLevel)
{
    // The fixture's level is high enough, so only the empty purse stands in the way. The next step
    // turns it round: plenty of leaves, but level 14.
    EXPECT_EQ(codes(act("house_resident_slot_upgrade")), Codes{kTooPoor});
    change([](Player player) { player.wallet().set(Currency::Leaf, 100'000); });
    change([](Player player) { player["status"]["level"] = 14; });
    EXPECT_EQ(codes(act("house_resident_slot_upgrade")), Codes{kNotNow});
    change([](Player player) { player["status"]["level"] = 40; });
    // The third door does not exist before the upgrade. The same request passes right after it, so
    // the upgrade alone made the difference.
    EXPECT_EQ(ask("house_resident_poll", kHamster, 3), kNoRoom);
    EXPECT_EQ(codes(act("house_resident_slot_upgrade")), Codes{0});
    EXPECT_EQ(ask("house_resident_poll", kHamster, 3), 0);
    EXPECT_LT(held(Currency::Leaf), 100'000);
}

/// As many as are at home there, each time that he comes, until he has had all of the day.
TEST_F(LodgerActionsTest, OnlyTheHouseThatIsShownPaysItsVisitor)
{
    // Moves to the start of the next day, so that all the visits below fall within one day's
    // allowance. With one hour of the day gone it advances 23 hours; exactly at midnight it
    // advances a whole day.
    change([](Player player) { player.world().advanceClock(kDay - player.world().now() % kDay); });
    // Gives Mina a cat and puts him behind her door 1 straight away. A lodger left in store would
    // not be at home for a visitor.
    server->use([](World& world) { grantLodger(world.player(kMina), kCat).slot = 1; });
    // Both are refused while he stands in his own house: Mina's because he has not entered it, his
    // own because he is no visitor there.
    EXPECT_EQ(takeVisitReward(kMina), kForbidden) << "he is at home";
    EXPECT_EQ(takeVisitReward(game.player), kForbidden);
    enter(kUncle);
    EXPECT_EQ(takeVisitReward(kUncle), kForbidden);
    int taken = 0;
    // 200 visits are far more than the 20 rewards that a day allows, so the loop must end against
    // the daily limit and not for want of visits. The inner loop takes whatever one visit gives
    // until it is refused.
    for (int visits = 0; visits < 200; ++visits) {
        enter(kMina);
        while (takeVisitReward(kMina) == 0)
            ++taken;
    }
    EXPECT_EQ(taken, 20) << "a hundred leaves, five at a time";
    EXPECT_EQ(held(Currency::Leaf), 100);
    pass(kDay);
    enter(kMina);
    // The limit belongs to the day: after one more day the same house pays again.
    EXPECT_EQ(takeVisitReward(kMina), 0);
}

} // namespace
