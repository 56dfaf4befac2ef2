/*
 * Checks the board of orders: what customers ask for, how much of it, and how an order is
 * delivered, paid and replaced. The requests are sent as the player in game, and most tests first
 * turn the farm into a prepared one with become. A slot goes through its states in a fixed order,
 * from the order shown by order_get through delivery and reward to a wait for the next one, and a
 * step out of turn is answered with kNotNow.
 */
#include "server/Orders.h"
#include "server/Refusal.h"
#include "tests/server/ActionTest.h"

namespace {

using namespace server;

class BoardActionsTest : public ActionTest
{
protected:
    Codes tryFirst(const std::string& action) { return codes(act(action, R"({"slot_list": [1]})")); }
};

TEST_F(BoardActionsTest, CustomersAskOnlyForWhatTheFarmCanMakeAtItsLevel)
{
    constexpr int kCarrot = 100003, kBread = 100030, kFeedMill = 500005, kEgg = 100020, kFeed = 100026,
                  kPlank = 100130;
    const auto isAsked = [this](int item) { return std::ranges::count(change(orderableItems), item) > 0; };
    change([](Player player) { player["status"]["level"] = 2; });
    EXPECT_FALSE(isAsked(kCarrot));
    EXPECT_FALSE(isAsked(kBread));
    EXPECT_EQ(codes(act("order_get", R"({"slot_list": [9]})"), "order_list"), Codes{40004});

    change([](Player player) { player.become("grown"); });
    EXPECT_TRUE(isAsked(kCarrot) && isAsked(kBread) && isAsked(kEgg));
    EXPECT_FALSE(isAsked(kFeed) || isAsked(kPlank));
    // The farm keeps its hens and loses just its feed mills. That eggs are then no longer asked
    // for shows that the server looks at the whole chain of production.
    change([&](Player player) {
        for (const Id mill : player.farm().objects().idsWith("object_id", kFeedMill))
            player.farm().remove(mill);
    });
    EXPECT_FALSE(isAsked(kEgg)) << "hens need feed";
}

TEST_F(BoardActionsTest, NoCustomerHangsTwiceOnTheBoard)
{
    change([](Player player) { player["status"]["level"] = 50; });
    const Json::Value board = act("order_get", R"({"slot_list": [1, 2, 3, 4, 5, 6, 7, 8, 9]})");
    std::set<int> customers;
    // The set drops repeated customers, so nine entries mean nine different ones on nine slots.
    for (const Json::Value& order : board["order_list"])
        customers.insert(order["npc"].asInt());
    EXPECT_EQ(customers.size(), 9u);
}

TEST_F(BoardActionsTest, OfDearGoodsCustomersWantFew)
{
    change([](Player player) { player.become("grown"); });
    const int level = change([](Player player) { return player.level(); });
    const Json::Value board = act("order_get", R"({"slot_list": [1, 2, 3, 4, 5, 6, 7, 8, 9]})");
    for (const Json::Value& order : board["order_list"])
        for (const Json::Value& line : order["order_items"]) {
            const int count = line["item_count"].asInt(), item = line["item_id"].asInt();
            const int price = server->use([=](World& world) {
                return json::number(world.data().row("base/item", "item_id", item), "market_price_default");
            });
            // One piece may cost anything, more than one must stay within the limit. At level 20
            // that is 20 + 6 * 20 = 140, so of goods at 50 at most two are asked for, and of goods
            // at 200 just one.
            EXPECT_TRUE(count == 1 || count * price <= 20 + 6 * level) << count << " of " << item;
        }
}

TEST_F(BoardActionsTest, AnOrderIsPaidOnceAndItsSuccessorIsToldAgainWithARepeatedRequest)
{
    change([](Player player) { player.become("grown"); });
    act("order_get", R"({"slot_list": [1, 2]})");
    EXPECT_EQ(tryFirst("order_reward"), Codes{kNotNow});
    EXPECT_EQ(codes(act("order_deliver", R"({"slot_list": [2]})")), Codes{kTooPoor});

    // The request is kept as text so that exactly the same one can be sent twice. The repetition
    // must bring the same results, including the order_get that the server adds by itself, and
    // must not deliver again.
    const std::string shipment = batch({game.action("order_deliver", R"({"slot_list": [1]})")});
    const Json::Value reply = send(game, shipment);
    EXPECT_EQ(reply["result"][1]["name"], "order_get");
    EXPECT_EQ(send(game, shipment)["result"], reply["result"]);
    EXPECT_EQ(codes(act("order_deliver_cost", R"({"slot_list": [2]})")), Codes{kNotNow}) << "a reward waits";

    EXPECT_EQ(tryFirst("order_reward"), Codes{0});
    EXPECT_EQ(tryFirst("order_reward"), Codes{kNotNow});
    EXPECT_EQ(tryFirst("order_deliver_cost"), Codes{kNotNow}) << "the next one is still to come";
    EXPECT_EQ(codes(act("order_regenerate_cost", R"({"order_list": [{"slot": 1, "gem_count": 0}]})")),
              Codes{kMalformed});
    // The exact sum would give away a second payment for the same order.
    EXPECT_EQ(change([](Player player) { return player.wallet().count(Currency::Coin); }), 2'500'125);
}

TEST_F(BoardActionsTest, ARefusalIsToldInTheLanguageOfTheLogin)
{
    for (const auto& [language, text] : {std::pair<std::string, const char*>{"ko", "지금은 할 수 없어요."},
                                         {"xx", "That is not possible right now."}}) {
        // Starts from the bare token again, so that the login decides the language. An unknown one
        // such as "xx" gets the English text.
        game = {{{"user_token", "mina.secret.1"}}, game.player};
        ask(game, "login_guest_new", R"({"serial": 1, "language_code": ")" + language + "\"}");
        EXPECT_EQ(act("order_reward", R"({"slot_list": [1]})")["result_list"][0]["message"], text);
    }
}

TEST_F(BoardActionsTest, AWaitIsEndedForGemsOnlyOnce)
{
    change([](Player player) { player.become("grown"); });
    act("order_get", R"({"slot_list": [1]})");
    // The slot is named twice in one request: the first entry removes the order, the second finds
    // the slot already waiting.
    EXPECT_EQ(codes(act("order_delete", R"({"slot_list": [1, 1]})")), (Codes{0, kNotNow}));
    const std::string express = R"({"order_list": [{"slot": 1, "gem_count": 3}]})";
    EXPECT_EQ(codes(act("order_regenerate_cost", express)), Codes{0});
    EXPECT_EQ(codes(act("order_regenerate_cost", express)), Codes{kNotNow});
    // One payment of 3 gems leaves 4997; if the refused attempt had been charged too, 4994 would
    // be left.
    EXPECT_EQ(change([](Player player) { return player.wallet().count(Currency::Gem); }), 4997);
}

} // namespace
