// Pulls of the house's gachas: what they take and give, and when they are refused.
#include "server/Calendar.h"
#include "server/Gacha.h"
#include "server/House.h"
#include "server/Lodgers.h"
#include "tests/server/ActionTest.h"

namespace {

using namespace server;

constexpr int kLodgers = 201, kSeaRoom = 202, kSteps = 211;
// Answered when a gacha has nothing to offer: its event does not run, its steps are used up, or no
// lodger can be raised further.
constexpr int kOver = 90004;

// Tests set tickets and gems outright with hold, pull, and compare what is left. The whole reply
// is kept because one pull can put a second result beside its own.
class HouseGachaActionsTest : public ActionTest
{
protected:
    HouseGachaActionsTest()
    {
        change([](Player player) {
            player.become("grown");
            moveIn(player);
        });
        hold(0, 0);
    }

    /// The whole reply.
    Json::Value pull(int gacha, const std::string& action = "house_gacha_pick")
    {
        return send(game, batch({game.action(action, R"({"house_gacha_id_list": [)" + std::to_string(gacha) +
                                                         "]}")}));
    }
    // Looks at the pull's own result only; one that a lodger adds behind it is not checked here.
    static Codes codesOf(const Json::Value& reply) { return codes(reply["result"][0]["data"]); }
    void hold(int tickets, int gems)
    {
        change([=](Player player) {
            player["house_share_data"]["1"] = tickets;
            player.wallet().set(Currency::Gem, gems);
        });
    }
    std::pair<std::int64_t, std::int64_t> held()
    {
        return change([](Player player) {
            return std::pair(json::integer(player["house_share_data"], "1"),
                             player.wallet().count(Currency::Gem));
        });
    }
    using Held = std::pair<std::int64_t, std::int64_t>;
};

// A pull of kSeaRoom takes one ticket, and one of kLodgers takes two tickets or 40 gems. With one
// ticket and 100 gems the second way leaves that ticket alone and takes 40 gems, so 60 remain.
// With 39 gems it is refused.
TEST_F(HouseGachaActionsTest, TicketsPayOrGemsWhenThereAreTooFew)
{
    hold(3, 100);
    const Json::Value reply = pull(kSeaRoom);
    ASSERT_EQ(codesOf(reply), Codes{0});
    EXPECT_EQ(held(), Held(2, 100));
    const Goods prize = Goods::read(reply["result"][0]["data"]["result_list"][0]);
    EXPECT_EQ(change([&](Player player) { return storedFurniture(houseOf(player), prize.id); }), 1);

    hold(1, 100);
    EXPECT_EQ(codesOf(pull(kLodgers)), Codes{kTooPoor}) << "the player has not agreed to pay in gems";
    EXPECT_EQ(held(), Held(1, 100));
    EXPECT_EQ(codesOf(pull(kLodgers, "house_gacha_pick_cost")), Codes{0});
    EXPECT_EQ(held(), Held(1, 60)) << "gems pay for all of it, or for nothing";
    hold(0, 39);
    EXPECT_EQ(codesOf(pull(kLodgers, "house_gacha_pick_cost")), Codes{kTooPoor});
}

TEST_F(HouseGachaActionsTest, ALodgerComesAsAResultOfHisOwnUntilHeHasNothingLeftToLearn)
{
    // Enough for two pulls. The first takes two tickets and the refused one takes none, which is
    // why two are left further down.
    hold(4, 0);
    const Json::Value reply = pull(kLodgers);
    ASSERT_EQ(reply["result"].size(), 2u) << json::compact(reply);
    EXPECT_EQ(reply["result"][1]["name"], "house_resident_get");
    const int drawn = Goods::read(reply["result"][0]["data"]["result_list"][0]).id;
    EXPECT_GT(change([=](Player player) { return lodgerOf(player, drawn).grade; }), 0);

    // With all eight at grade 5 no pull can improve a lodger, and the gacha closes although
    // tickets remain.
    change([](Player player) {
        for (int id = 750001; id <= 750008; ++id)
            grantLodger(player, id).grade = 5;
    });
    EXPECT_EQ(codesOf(pull(kLodgers)), Codes{kOver}) << "none has";
    EXPECT_EQ(held().first, 2);

    // One lodger below the top grade is enough to open the gacha again.
    change([=](Player player) { lodgerOf(player, drawn).grade = 1; });
    hold(100, 0);
    Json::Value replaced;
    // Draws until a reply has no second result, which means that no lodger came. A refusal could
    // end the loop too, for instance when the tickets run out, so the code is checked before the
    // prize is read.
    do
        replaced = pull(kLodgers);
    while (replaced["result"].size() > 1);
    ASSERT_EQ(codesOf(replaced), Codes{0});
    EXPECT_EQ(Goods::read(replaced["result"][0]["data"]["result_list"][0]).type, "CURRENCY");
}

TEST_F(HouseGachaActionsTest, StepsCountEarnAndEnd)
{
    // A step names its event as well as the gacha; 211 in the text is kSteps and must change with
    // it.
    const auto step = [this](std::int64_t event) {
        const std::string data =
            R"({"event_gacha_list": [{"event_id": )" + std::to_string(event) + R"(, "gacha_id": 211}]})";
        return send(game, batch({game.action("house_gacha_step_up_pick_cost", data)}));
    };
    hold(20, 0);
    EXPECT_EQ(codesOf(step(1)), Codes{kOver}) << "no event runs";
    EXPECT_EQ(codesOf(pull(kSteps)), Codes{kOver});
    server->setEvents("HOUSE_GACHA_STEP_UP");
    // The id comes from the calendar, as the steps are accepted only for the event that is
    // running.
    const std::int64_t event = change([](Player player) {
        return std::int64_t{Calendar(player.world()).running("HOUSE_GACHA_STEP_UP").front().id};
    });
    EXPECT_TRUE(change([](Player player) { return hasNewHouseGacha(player); }));
    act("house_alarm_gacha_off");
    EXPECT_FALSE(change([](Player player) { return hasNewHouseGacha(player); }));

    // The plain action is refused with another code now that the event runs; before, it was kOver.
    EXPECT_EQ(codesOf(pull(kSteps)), Codes{kForbidden}) << "it would not count";
    // Just enough for six steps: five tickets, then 25 gems for the sixth.
    hold(5, 25);
    for (int count = 1; count <= 6; ++count) {
        const Json::Value reply = step(event);
        ASSERT_EQ(codesOf(reply), Codes{0});
        const Json::Value& result = reply["result"][0]["data"]["result_list"][0];
        EXPECT_EQ(result["gacha_count"], count);
        // The reward for the count comes at steps 2 and 6 alone, while the event's reward comes at
        // each step.
        EXPECT_EQ(result["event_count_reward"].empty(), count != 2 && count != 6);
        EXPECT_FALSE(Goods::read(result["event_reward"]).type.empty());
    }
    // Nothing is left to pay with either, yet the answer is kOver and not kTooPoor: the end of the
    // steps goes before the price.
    EXPECT_EQ(codesOf(step(event)), Codes{kOver});
    EXPECT_EQ(held(), Held(0, 0)) << "gems have paid for the last";
}

} // namespace
