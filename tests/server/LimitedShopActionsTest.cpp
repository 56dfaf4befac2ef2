/*
 * Sends purchases and mission claims of the limited shop as a client would and checks the codes
 * and the event state they leave behind. The fixture schedules the event for the window 0..600;
 * buy() and claim() both go through send(), which wraps one entry in a named list and returns its
 * code. state() works on the stored JSON of event 1 directly, so a test can hand out event money
 * or mission counts without earning them.
 */
#include "server/Events.h"
#include "server/Mail.h"
#include "tests/server/ActionTest.h"

namespace {

using namespace server;

class LimitedShopActionsTest : public ActionTest
{
protected:
    LimitedShopActionsTest() { server->setEvents("LIMITED_SHOP@0..600"); }

    int send(const char* name, const char* list, const char* key, int id, int event = 1)
    {
        const Json::Value entry = record({{"event_id", event}, {key, id}});
        return codes(act(name, engine::json::compact(record({{list, toJson(std::vector{entry})}})))).at(0);
    }
    int buy(int product, int event = 1)
    {
        return send("limited_shop_buy", "limited_shop_buy_list", "shop_id", product, event);
    }
    int claim(int mission)
    {
        return send("limited_shop_mission_reward", "event_id_list", "mission_id", mission);
    }
    template <class Change>
    Json::Value state(const Change& change)
    {
        // Written with this-> because the parameter has the same name as the inherited change().
        // The lambda returns a copy, taken after the edit.
        return this->change([&](Player player) {
            Json::Value& state = eventState(player, Calendar(player.world()).event(1));
            change(state);
            return state;
        });
    }
    Json::Value state()
    {
        return state([](Json::Value&) {});
    }
};

TEST_F(LimitedShopActionsTest, ItSellsForItsOwnPricesUpToItsLimitsAndUntilItCloses)
{
    state([](Json::Value& state) { state = parsed(R"({"EVENT_LIMITED_SHOP_RARE": 20})"); });
    EXPECT_EQ(buy(21), kTooPoor);
    EXPECT_EQ(buy(23), 0);
    EXPECT_EQ(buy(23), kNotNow) << "there was one";
    EXPECT_EQ(buy(404), kUnknown);
    EXPECT_EQ(buy(23, 7), kUnknown);
    // Product 23 took 8 of the 20, and product counts its single sale. The refused purchases left
    // nothing behind.
    EXPECT_EQ(state(), parsed(R"({"EVENT_LIMITED_SHOP_RARE": 12, "product": {"23": 1}})"));
    change([](Player player) {
        EXPECT_EQ(player.records<Mail>().all().back().attached, Goods::object(510132, 1));
    });

    state([](Json::Value& state) { state["EVENT_LIMITED_SHOP_NORMAL"] = 60; });
    // Ten seconds past the end of the window a purchase still passes; after 600 more it is
    // refused.
    server->advanceClock(610); // the request was on its way
    EXPECT_EQ(buy(24), 0);
    // The 12 left from the first purchase plus one from product 24.
    EXPECT_EQ(state()["EVENT_LIMITED_SHOP_RARE"], 13) << "at once, not by mail";
    server->advanceClock(600);
    EXPECT_EQ(buy(24), kNotNow);
}

TEST_F(LimitedShopActionsTest, AMissionIsPaidFromTheServersOwnCount)
{
    EXPECT_EQ(claim(2), kNotNow);
    state([](Json::Value& state) { state = parsed(R"({"mission": {"2": 11, "3": 9}})"); });
    EXPECT_EQ(Codes({claim(2), claim(2), claim(2)}), (Codes{0, 0, kNotNow}));
    EXPECT_EQ(Codes({claim(3), claim(3), claim(3), claim(3)}), (Codes{0, 0, 0, kNotNow}));
    // Mission 2 takes 5 a claim: 11, 6, 1, and then too little is left. Mission 3 takes 2 a claim:
    // 9, 7, 5, 3. Its fourth claim is refused although 3 would cover it, so the number of claims
    // is limited too.
    EXPECT_EQ(state(), parsed(R"({"EVENT_LIMITED_SHOP_NORMAL": 46, "mission": {"2": 1, "3": 3},
                                  "mission_reward_count": {"2": 2, "3": 3}})"));
    EXPECT_EQ(claim(404), kUnknown);
}

} // namespace
