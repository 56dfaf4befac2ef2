/*
 * Buys from the event building's shop through the server's actions and checks what is charged,
 * refused and mailed. An event is scheduled before each test and its id kept, since a purchase
 * names the event it belongs to, while money is put into and read from the purse without naming
 * one. Moving the clock past an event's end shows which purse a late purchase draws on. The last
 * test leaves the shop and checks how a login places the building.
 */
#include "server/EventBuilding.h"
#include "server/EventGoods.h"
#include "server/Mail.h"
#include "tests/server/ActionTest.h"

namespace {

using namespace server;

constexpr int kShells = 101, kLeaves = 102, kSnow = 103, kBells = 105;

class EventBuildingActionsTest : public ActionTest
{
protected:
    EventBuildingActionsTest()
    {
        server->setEvents("EVENT_BUILDING@-5..1000");
        change([this](Player me) {
            me.become("grown");
            event = Calendar(me.world()).running("EVENT_BUILDING").at(0).id;
        });
    }

    int buy(int product)
    {
        const Json::Value entry = record({{"event_id", event}, {"shop_id", product}});
        return codes(act("event_building_shop_buy", json::compact(record({{"event_building_shop_product_list",
                                                                           toJson(std::vector{entry})}}))))
            .at(0);
    }
    void give(int currency, int amount)
    {
        change([=](Player me) { addEventCurrency(me, currency, amount); });
    }
    std::int64_t held(int currency)
    {
        return change([=](Player me) { return eventCurrency(me, currency); });
    }

    int event = 0;
};

TEST_F(EventBuildingActionsTest, TheShopTakesEveryPriceOnceAndSendsTheProduct)
{
    const auto mails = change([](Player me) { return me.records<Mail>().all().size(); });
    EXPECT_EQ(buy(52), kTooPoor);
    give(kLeaves, 60);
    EXPECT_EQ(buy(52), kTooPoor) << "half of the price is no price";
    EXPECT_EQ(held(kLeaves), 60);
    give(kShells, 25);
    EXPECT_EQ(buy(52), 0);
    // The price of 52 is 20 leaves and 5 shells: 60 - 20 = 40 and 25 - 5 = 20.
    EXPECT_EQ(held(kLeaves), 40);
    EXPECT_EQ(held(kShells), 20);

    give(kSnow, 50);
    give(kBells, 4);
    EXPECT_EQ(buy(53), kNotNow) << "51 must be bought first";
    EXPECT_EQ(buy(51), 0);
    EXPECT_EQ(buy(53), 0);
    EXPECT_EQ(buy(53), kNotNow) << "there was one";
    EXPECT_EQ(buy(404), kUnknown);
    // One mail for each purchase that went through, 52, 51 and 53; the refused ones sent none.
    EXPECT_EQ(change([](Player me) { return me.records<Mail>().all().size(); }), mails + 3);

    // The event ends at 1000. A purchase is still taken now, but no longer after another 1000.
    server->advanceClock(1000);
    give(kShells, 10);
    EXPECT_EQ(buy(51), 0) << "it was on its way";
    server->advanceClock(1000);
    EXPECT_EQ(buy(51), kNotNow);
}

TEST_F(EventBuildingActionsTest, EachEventHasAPurseOfItsOwn)
{
    server->setEvents("EVENT_BUILDING@-5..100,EVENT_BUILDING@100..9000");
    // The schedule was replaced, so the id is read again; it stays that of the first event when
    // the clock passes 100.
    event = change([](Player me) { return Calendar(me.world()).running("EVENT_BUILDING").at(0).id; });
    give(kShells, 10);
    server->advanceClock(110);
    give(kShells, 15);
    EXPECT_EQ(buy(51), 0) << "it was on its way when the next began";
    // The first event's 10 shells have paid; these 15 belong to the second and cannot help the
    // next purchase, which still names the first.
    EXPECT_EQ(held(kShells), 15);
    EXPECT_EQ(buy(51), kTooPoor);
}

TEST_F(EventBuildingActionsTest, TheLevelOpensTheShop)
{
    give(kShells, 10);
    change([](Player me) { me["status"]["level"] = 7; });
    EXPECT_EQ(buy(51), kNotNow);
    change([](Player me) { me["status"]["level"] = 8; });
    EXPECT_EQ(buy(51), 0);
}

TEST_F(EventBuildingActionsTest, AFarmOfBeforeGetsTheBuildingOnceAtTheLogin)
{
    const auto buildingsAtLogin = [this] {
        game = logIn("mina.secret.1");
        return change([](Player me) { return me.farm().placed(kEventBuilding); });
    };
    const auto removeThem = [](Player me) {
        for (const Id id : me.farm().objects().idsWith("object_id", kEventBuilding))
            me.farm().remove(id);
    };
    change([=](Player me) {
        removeThem(me);
        // Without this entry the login gives the farm its building. The second login adds no
        // other, and a building removed afterwards does not come back.
        me["known_land"] = Json::nullValue;
    });
    EXPECT_EQ(buildingsAtLogin(), 1);
    EXPECT_EQ(buildingsAtLogin(), 1);
    change(removeThem);
    EXPECT_EQ(buildingsAtLogin(), 0);
}

} // namespace
