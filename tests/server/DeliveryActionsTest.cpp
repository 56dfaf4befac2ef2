/*
 * Follows a hired errand man through his working day: he is employed for a day, is told to select
 * goods, and his offer is bought or cancelled before he rests and can be sent again. The helper
 * step sends one such request dated with the server's clock and returns its code, and after a
 * success also compares the record that came along with a fresh one. Wallet and silo are set to
 * known sums before each test, so that prices can be read from what is left.
 */
#include "server/Orders.h"
#include "server/Session.h"
#include "tests/server/ActionTest.h"

#include <map>

using namespace server;

namespace {

constexpr int kWheat = 100001, kPlank = 100130, kCrown = 100109;

class DeliveryActionsTest : public ActionTest
{
protected:
    void SetUp() override
    {
        change([](Player player) {
            player.become("busy");
            // 40 gems are just enough for one premium and one plain hire, which the first test
            // uses up to the last gem.
            player.wallet().set(Currency::Gem, 40);
            player.wallet().set(Currency::Coin, 1000);
            player.stores().setGrade("SILO", 15);
        });
    }

    /// The code of its result. A step that is taken must bring the record that a request would.
    int step(const std::string& name, int item = 0)
    {
        const std::string time =
            R"("action_time": )" + std::to_string(change([](Player player) { return player.world().now(); }));
        // Item 0 stands for a step without goods; then the time is sent alone instead of inside an
        // item.
        const std::string data =
            item ? R"({"item": {"item_id": )" + std::to_string(item) + ", " + time + "}}" : "{" + time + "}";
        const Json::Value results = send(game, batch({game.action("delivery_" + name, data)}))["result"];
        const int code = codes(results[0]["data"]).at(0);
        if (code == 0) {
            EXPECT_EQ(results[1]["name"], "delivery_get");
            // The server adds the new record to the answer by itself. It has to equal what
            // delivery_get says when asked, or the game would show another state than the server
            // keeps.
            EXPECT_EQ(results[1]["data"]["result_list"][0], current());
        }
        return code;
    }
    Json::Value current() { return act("delivery_get")["result_list"][0]; }
    std::int64_t held(Currency currency)
    {
        return change([=](Player player) { return player.wallet().count(currency); });
    }
    std::int64_t wheat()
    {
        return change([](Player player) { return player.stores().count(kWheat); });
    }
    void pass(int seconds)
    {
        change([=](Player player) { player.world().advanceClock(seconds); });
    }
};

TEST_F(DeliveryActionsTest, OnlyTheFirstHireIsFreeAndNoneOverlapsAnother)
{
    EXPECT_EQ(step("employ_free"), 0);
    // A hire lasts 86400 seconds, and a second one within that time is refused before anything is
    // charged.
    EXPECT_EQ(step("employ"), kNotNow);
    EXPECT_EQ(held(Currency::Gem), 40);
    pass(86400);
    EXPECT_EQ(step("employ_free"), kNotNow);
    EXPECT_EQ(step("employ_premium"), 0);
    EXPECT_EQ(current()["employ_type"], "PREMIUM");
    pass(86400);
    // What the premium hire has left of the 40 gems is too little for another one but pays exactly
    // for a plain hire.
    EXPECT_EQ(step("employ_premium"), kTooPoor);
    EXPECT_EQ(step("employ"), 0);
    EXPECT_EQ(held(Currency::Gem), 0);

    change([](Player player) { player.become("settled"); });
    EXPECT_EQ(step("employ_free"), kNotNow);
}

TEST_F(DeliveryActionsTest, AnOfferIsSoldOnceAndThenHeRests)
{
    EXPECT_EQ(step("select", kWheat), kNotNow);
    step("employ_free");
    EXPECT_EQ(step("buy"), kNotNow);
    EXPECT_EQ(step("select", kPlank), kForbidden);
    EXPECT_EQ(step("select", kCrown), kForbidden);
    EXPECT_EQ(step("select", 7), kUnknown);
    EXPECT_EQ(step("select", kWheat), 0);
    EXPECT_EQ(step("select", kWheat), kNotNow);

    // Kept from before the purchase, because count and price are needed afterwards to check store
    // and wallet.
    const Json::Value offer = current();
    const std::int64_t before = wheat();
    EXPECT_EQ(step("buy"), 0);
    EXPECT_EQ(step("buy"), kNotNow);
    EXPECT_EQ(wheat(), before + offer["item_count"].asInt());
    EXPECT_EQ(held(Currency::Coin), 1000 - offer["item_price"].asInt());

    // After a purchase he rests for two hours: at 7000 seconds he still refuses, at 7200 he goes.
    // A cancelled offer costs him no more than a minute.
    pass(7000);
    EXPECT_EQ(step("select", kWheat), kNotNow);
    pass(200);
    EXPECT_EQ(step("select", kWheat), 0);
    EXPECT_EQ(step("cancel"), 0);
    pass(60);
    EXPECT_EQ(step("select", kWheat), 0);
}

TEST_F(DeliveryActionsTest, NothingIsDatedToBeforeHeCouldHaveBroughtTheGoods)
{
    // Sends a whole errand dated 0 and returns the time at which the server has entered it.
    // latestDeed lies behind that time by the clock tolerance, so this is added back.
    const auto errandDatedBack = [this] {
        act("delivery_select", R"({"item": {"item_id": 100001, "action_time": 0}})");
        EXPECT_EQ(codes(act("delivery_buy", R"({"action_time": 0})")), Codes{0});
        return change(latestDeed) + World::kClockTolerance;
    };
    pass(3000);
    ASSERT_EQ(step("employ_free"), 0);
    EXPECT_EQ(errandDatedBack(), current()["start_time"].asInt64());
    // Has to be read before the next errand, which sets a new time of rest. The second purchase is
    // then dated to the end of the first rest, not to the start of the hire.
    const Time rested = current()["next_select_time"].asInt64();
    pass(8000);
    EXPECT_EQ(errandDatedBack(), rested);
}

TEST_F(DeliveryActionsTest, AnEventAddsAtLeastOnePieceAndNothingIsSoldOnAtAProfit)
{
    server->setEvents("calendar");
    const auto isRaised = [](Player player) { return rewardUpRate(player.world(), "DELIVERY_ITEM", 0) > 1; };
    // Goes through the calendar day by day until an event raises deliveries, and gives up after 28
    // days rather than run for ever.
    for (int days = 0; !change(isRaised); ++days, pass(86400))
        ASSERT_LT(days, 28);
    const std::int64_t worth = change([](Player player) {
        return player.world().data().row("base/item", "item_id", kWheat)["market_price_default"].asInt();
    });
    // Pieces brought, and the pieces he reckons the price by: 4 are brought for 3, 6 for 4 and 7
    // for 5.
    const std::map<int, int> paidFor{{4, 3}, {6, 4}, {7, 5}};
    const std::map<std::string, int> percent{
        {"UNCOMMON_SALE", 150}, {"COMMON_SALE", 120}, {"SPECIAL_SALE", 100}};

    step("employ_free");
    for (int errand = 0; errand < 20 && change(isRaised); ++errand, step("cancel"), pass(60)) {
        ASSERT_EQ(step("select", kWheat), 0);
        const Json::Value offer = current();
        const auto found = paidFor.find(offer["item_count"].asInt());
        ASSERT_NE(found, paidFor.end()) << offer["item_count"].asInt();
        // The price never falls below the market value of all pieces. With goods worth 10, four
        // pieces at 120 percent come to 3 * 10 * 120 / 100 = 36, so 40 is asked; at 150 percent it
        // is 45, which stands.
        EXPECT_EQ(offer["item_price"].asInt(),
                  std::max(worth * found->second * percent.at(offer["price_type"].asString()) / 100,
                           worth * found->first));
    }
}

TEST_F(DeliveryActionsTest, AnOfferStandsUntilItCanBePaidOrTheHireEnds)
{
    step("employ_free");
    step("select", kWheat);
    change([](Player player) { player.wallet().set(Currency::Coin, 0); });
    EXPECT_EQ(step("buy"), kTooPoor);
    EXPECT_EQ(step("buy_cost"), 0);
    EXPECT_LT(held(Currency::Gem), 40);

    pass(7200);
    step("select", kWheat);
    change([](Player player) { player.stores().setGrade("SILO", 1); });
    // A failed purchase, for want of coins or of room, leaves the offer as it is. It goes when the
    // hire is over, and a cancel dated back to 0 does not reach it then.
    EXPECT_EQ(step("buy_cost"), kNoRoom);
    EXPECT_EQ(current()["item_id"], kWheat);
    pass(86400);
    EXPECT_EQ(current()["item_id"], 0);
    EXPECT_EQ(step("cancel"), kNotNow);
    EXPECT_EQ(codes(act("delivery_cancel", R"({"action_time": 0})")), Codes{kNotNow}) << "dated back";
}

} // namespace
