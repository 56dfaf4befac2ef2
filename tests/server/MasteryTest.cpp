/*
 * Follows ribbons from the orders that bring them to the mastery grades they pay for. buyOrder()
 * hangs an order for one kind of building on slot 3, order() reads it, and deliver() hands over
 * the goods and then collects, so an order has to hang there first. The grown player has a snack
 * bar one ribbon short of its top grade, which several tests use by adding that one. Raising a
 * grade goes through object_mastery_upgrade.
 */
#include "server/Mastery.h"
#include "server/Mail.h"
#include "server/Orders.h"
#include "server/Production.h"
#include "server/World.h"

#include "tests/server/ActionTest.h"

using namespace server;

namespace {

constexpr int kFeedMill = 500005, kSugarPot = 500006, kSnackBar = 500013, kTeaShop = 500068;

class ServerMasteryTest : public ActionTest
{
protected:
    ServerMasteryTest()
    {
        change([](Player me) { me.become("grown"); });
    }

    // Takes the first building of the kind. The player must own one, as front() on an empty list
    // is undefined.
    Id idOf(int kind)
    {
        return change([=](Player me) { return me.farm().objects().idsWith("object_id", kind).front(); });
    }
    // The default slot is the one that onSlot() names, so order() and deliver() do not find an
    // order bought for another slot.
    int buyOrder(int kind, int slot = 3)
    {
        return codes(act("order_make_ribon_cost", R"({"order_list": [{"object_client_action_id": )" +
                                                      std::to_string(idOf(kind)) + R"(, "slot": )" +
                                                      std::to_string(slot) + "}]}"))[0];
    }
    Json::Value onSlot(const char* action) { return act(action, R"({"slot_list": [3]})"); }
    Json::Value order() { return onSlot("order_get")["order_list"][0]; }
    // The goods go out before the reward is collected. A failed ASSERT leaves only this helper,
    // and the test that called it goes on.
    void deliver()
    {
        ASSERT_EQ(codes(onSlot("order_deliver_cost")), Codes{0});
        ASSERT_EQ(codes(onSlot("order_reward")), Codes{0});
    }
};

TEST_F(ServerMasteryTest, ABoughtOrderAsksForTheKindsGoodsAndPaysEveryBuildingOfIt)
{
    // A second sugar pot that already has 1 ribbon, while the order is bought for the first pot.
    const Id second = change([](Player me) {
        return me.farm()
            .place({.id = me.nextClientId(), .kind = kSugarPot, .x = 26, .y = 60, .ribbons = 1})
            .id;
    });
    ASSERT_EQ(buyOrder(kSugarPot), 0);
    const Json::Value bought = order();
    for (const Json::Value& line : bought["order_items"])
        EXPECT_EQ(change([&](Player me) { return me.world().data().item(line["item_id"].asInt()).madeBy; }),
                  kSugarPot);
    deliver();
    // Both stand at 2, so the second pot went from 1 to 2 although the order did not name it.
    for (const Id id : {idOf(kSugarPot), second})
        EXPECT_EQ(change([=](Player me) { return me.farm().object(id).ribbons; }), 2);
}

TEST_F(ServerMasteryTest, WhatCannotBeSoldCostsNothing)
{
    // This last ribbon leaves the snack bar with nothing more to want, so no order can be sold for
    // it.
    change([](Player me) { addRibbons(me, kSnackBar, 1); });
    const Json::Value before = player()["currency"];
    for (const int kind : {kFeedMill, kTeaShop, kSnackBar})
        EXPECT_EQ(buyOrder(kind), kNotNow) << kind;
    EXPECT_NE(buyOrder(kSugarPot, 10), 0);
    change([](Player me) { me["status"]["level"] = 9; });
    EXPECT_EQ(buyOrder(kSugarPot), kNotNow);
    // Compares the whole purse after all five refusals: three kinds, a wrong slot and a level that
    // is too low.
    EXPECT_EQ(player()["currency"], before);
}

TEST_F(ServerMasteryTest, MasteredGoodsPayMore)
{
    // Plain orders pay 130 to 190 percent in coins, and two less in experience for each one more.
    for (int round = 0; round < 5; ++round) {
        ASSERT_EQ(buyOrder(kSnackBar), 0);
        const Json::Value bought = order();
        double worth = 0;
        for (const Json::Value& line : bought["order_items"])
            worth += static_cast<double>(change([&](Player me) {
                return worthOf(me.world(), {line["item_id"].asInt(), line["item_count"].asInt()});
            }));
        // Coins and experience trade off, so either alone says little, but twice the coins plus
        // the experience is fixed. A plain order at 1.3 in coins has 2.1 in experience, one at 1.9
        // has 0.9, and both give 4.7. Mastered goods pay a tenth more, 5.17, and the tolerance of
        // 0.15 keeps 4.7 well outside.
        const double coins = bought["rewards"][0]["value"].asDouble() / worth;
        const double exp = bought["rewards"][1]["value"].asDouble() * 3 / worth;
        EXPECT_NEAR(2 * coins + exp, 4.7 * 1.1, 0.15);
    }
}

TEST_F(ServerMasteryTest, RibbonsAlsoComeUnboughtButNeverForWhatIsMastered)
{
    int ribbons = 0;
    for (int round = 0; round < 80; ++round) {
        const Json::Value hanging = order();
        for (const Json::Value& reward : hanging["rewards"])
            if (reward["type"] == "RIBON") {
                ++ribbons;
                EXPECT_TRUE(change([&](Player me) { return wantsRibbons(me, reward["id"].asInt()); }));
            }
        // Wiping the board makes the server draw new orders for the next round, so 80 rounds give
        // 80 draws.
        change([](Player me) { me["order_board"] = Json::Value(); });
    }
    // Without this the test would also pass if no order ever carried a ribbon, as the check in the
    // loop would not run.
    EXPECT_GT(ribbons, 0);
}

TEST_F(ServerMasteryTest, ReportsThatAreHeldBackDoNotDateTheBonusBack)
{
    const Id pot = idOf(kSugarPot);
    // Settles the queue up to the present and lists when each remaining entry ends. It is called
    // before and after the upgrade with the same steps, so a difference comes from the upgrade.
    const auto ends = [=](Player me) {
        PlacedObject& there = me.farm().object(pot);
        settleQueue(me, there, me.world().now());
        std::vector<Time> all;
        for (const QueueEntry& entry : there.queue)
            all.push_back(entry.endsAt);
        return all;
    };
    change([=](Player me) {
        PlacedObject& there = me.farm().object(pot);
        there.queue.clear();
        // All set to 0, which lies before longAgo, so that the building's own past does not get in
        // the way of the old dates.
        there.busyUntil = there.placedAt = there.openedAt = 0;
        const int sugar =
            json::number(me.world().data().row("base/item", "make_object_id", kSugarPot), "item_id");
        // Three makings are reported as begun three making times ago. If one takes m, they would
        // end one after another at now - 2m, now - m and now.
        const Time longAgo = me.world().now() - 3 * me.world().data().item(sugar).makeTime;
        for (int i = 0; i < 3; ++i)
            enqueue(me, there, me.nextClientId(), sugar, longAgo);
        // Ribbons enough to pay for the first grade.
        addRibbons(me, kSugarPot, 20);
    });
    const std::vector<Time> before = change(ends);
    ASSERT_EQ(codes(act("object_mastery_upgrade", R"({"object_list": [{"grade": 1, "client_action_id": )" +
                                                      std::to_string(pot) + "}]}")),
              Codes{0});
    // The better grade came after these goods were begun, so their ends must not move. Otherwise a
    // client could hold back its reports and have old work hastened by a later upgrade.
    EXPECT_EQ(change(ends), before);
}

TEST_F(ServerMasteryTest, TheTopGradeSendsItsGiftOnce)
{
    const auto rise = [&] {
        return codes(act("object_mastery_upgrade", R"({"object_list": [{"grade": 5, "client_action_id": )" +
                                                       std::to_string(idOf(kSnackBar)) + "}]}"))[0];
    };
    const auto gifts = [&] {
        return change([](Player me) {
            // Counts by the kind of text and not by the size of the box, so other mail does not
            // disturb the result.
            int count = 0;
            for (const Mail& mail : me.records<Mail>().all())
                count += mail.text == static_cast<int>(MailText::MasteryReward);
            return count;
        });
    };
    EXPECT_EQ(rise(), kTooPoor);
    // The one ribbon that was missing. The same request is refused before it and passes after it.
    change([](Player me) { addRibbons(me, kSnackBar, 1); });
    EXPECT_EQ(rise(), 0);
    // The grade is already reached, so the repeated request is refused and no second gift is sent.
    EXPECT_EQ(rise(), kNotNow);
    EXPECT_EQ(gifts(), 1);
}

} // namespace
