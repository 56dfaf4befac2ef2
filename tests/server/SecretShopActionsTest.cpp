// The secret shop on the server: when it opens, what it takes, and what it sells only once.
#include "server/Deeds.h"
#include "server/Events.h"
#include "server/Residents.h"
#include "server/Train.h"
#include "tests/server/ActionTest.h"

namespace {

using namespace server;

constexpr int kLanterns = 510341, kChest = 510141, kMoonstone = 510142;
constexpr int kResident = 550016;

class SecretShopActionsTest : public ActionTest
{
protected:
    SecretShopActionsTest()
    {
        // The shop exists only as a running event, and buy() looks up its id there.
        server->setEvents("SECRET_SHOP");
        change([](Player player) {
            player["status"]["level"] = 17;
            player.wallet().set(Currency::Coin, 10'000);
            player.wallet().set(Currency::Gem, 100);
        });
    }

    /// An object goes to the next free tile of a meadow.
    int buy(int product, int object = 0, const char* action = "secret_shop_buy")
    {
        // Builds a request for one product. Without an object the id, time and place stay 0; with
        // one they are filled in as for any placing on the farm.
        Json::Value data;
        data["secret_shop_buy_list"].append(record(
            {{"event_id",
              server->use([](World& world) { return Calendar(world).running("SECRET_SHOP").at(0).id; })},
             {"id", product},
             {"object_id", object},
             {"client_action_id", object ? change([](Player player) { return player.nextClientId(); }) : 0},
             {"reg_time", object ? change([](Player player) { return player.world().now(); }) : 0},
             {"pos_x", object ? 31 : 0},
             {"pos_y", object ? 60 + m_placed : 0},
             {"is_flip", false}}));
        const int code = codes(act(action, json::compact(data))).at(0);
        // Moves on by one tile only when something was really placed: after the first success the
        // next object goes to y 61, while a refusal leaves the tile to be used again.
        m_placed += object != 0 && code == 0;
        return code;
    }
    void finishMissions()
    {
        // Counts the deeds directly, twenty of each kind, in place of playing through them.
        change([](Player player) {
            for (int i = 0; i < 20; ++i) {
                countDeed(player, {"ORDER_DELIVER_COUNT"});
                countDeed(player, {"ITEM_GATHER_COUNT_OBJECT_TYPE", 1, {"ANIMAL"}});
                countDeed(player, {"ROADSHOP_REGISTER_COUNT"});
            }
        });
    }
    std::int64_t held(Currency currency)
    {
        return change([&](Player player) { return player.wallet().count(currency); });
    }

private:
    int m_placed = 0;
};

TEST_F(SecretShopActionsTest, ItOpensByTheServersOwnCount)
{
    EXPECT_EQ(buy(42, kChest), kNotNow);
    finishMissions();
    // Missions alone do not suffice. With them done but the level lowered to 11 the shop stays
    // shut, and nothing is charged for the attempt.
    change([](Player player) { player["status"]["level"] = 11; });
    EXPECT_EQ(buy(42, kChest), kNotNow);
    EXPECT_EQ(held(Currency::Coin), 10'000);

    change([](Player player) { player["status"]["level"] = 17; });
    EXPECT_EQ(buy(42, kChest), 0);
    // The chest costs 1500 coins.
    EXPECT_EQ(held(Currency::Coin), 8'500);
    EXPECT_EQ(change([](Player player) { return player.farm().placed(kChest); }), 1);
    EXPECT_EQ(buy(42, kLanterns), kUnknown) << "another object than the one that is sold";
    EXPECT_EQ(buy(99, kChest), kUnknown);
    // The same chest asked for through the ordinary way of making decorations, which must not
    // become a way around the shop's conditions.
    EXPECT_EQ(act("object_deco_make",
                  R"({"object_list": [{"client_action_id": 9, "object_id": 510141, "reg_time": 1, "pos_x": 31,
                      "pos_y": 70, "is_flip": false}]})")["result_list"][0]["result"],
              false)
        << "the other shop has none";
}

TEST_F(SecretShopActionsTest, GemsMakeUpForCouponsAndTheResidentComesLastAndOnce)
{
    finishMissions();
    EXPECT_EQ(buy(45), kNotNow) << "objects first";
    // There are no coupons yet. The plain action refuses, while the one ending in _cost takes 20
    // gems for them, from 100 down to 80.
    EXPECT_EQ(buy(43, kMoonstone), kTooPoor);
    EXPECT_EQ(buy(43, kMoonstone, "secret_shop_buy_cost"), 0);
    EXPECT_EQ(held(Currency::Gem), 80);
    EXPECT_EQ(buy(41, kLanterns), 0);
    EXPECT_EQ(buy(44), kTooPoor);
    // Two of the three objects are there. The resident needs 41, 42 and 43, so the chest is still
    // missing.
    EXPECT_EQ(buy(45), kNotNow);
    EXPECT_EQ(buy(42, kChest), 0);

    // One gem less than the 25 needed, then exactly enough: the limit is tested from both sides.
    change([](Player player) { player.wallet().set(Currency::Gem, 24); });
    EXPECT_EQ(buy(45, 0, "secret_shop_buy_cost"), kTooPoor);
    change([](Player player) { player.wallet().set(Currency::Gem, 25); });
    EXPECT_EQ(buy(45, 0, "secret_shop_buy_cost"), 0);
    EXPECT_EQ(held(Currency::Gem), 0);
    EXPECT_EQ(change([](Player player) { return residentOf(player, kResident).grade; }), 1);
    // The purse is empty by now, yet the answer is not that he is too poor. That she has been sold
    // already counts before the price.
    EXPECT_EQ(buy(45, 0, "secret_shop_buy_cost"), kNotNow);
}

TEST_F(SecretShopActionsTest, GoodsAndWhatStandsInForAResidentComeByMail)
{
    finishMissions();
    // Asks anew on each call, so the number can be compared before and after a purchase.
    const auto mails = [this] { return act("mail_get")["result_list"][0]["mail_list"].size(); };
    const std::size_t before = mails();
    change([](Player player) { player.wallet().set(Currency::SecretCoupon, 5); });
    EXPECT_EQ(buy(44, 0, "secret_shop_buy_cost"), 0);
    EXPECT_EQ(mails(), before + 1);
    // The action would allow gems, but coupons that are there are used first: one of the five is
    // gone.
    EXPECT_EQ(held(Currency::SecretCoupon), 4);

    for (const auto& [product, object] : {std::pair{41, kLanterns}, {42, kChest}, {43, kMoonstone}})
        EXPECT_EQ(buy(product, object), 0);
    // With the resident already at grade 5 the purchase still succeeds, but a letter comes in her
    // place. Grade is set after the objects are bought and before the product itself.
    change([](Player player) { grantResident(player, kResident).grade = 5; });
    EXPECT_EQ(buy(45, 0, "secret_shop_buy_cost"), 0);
    EXPECT_EQ(mails(), before + 2);
}

TEST_F(SecretShopActionsTest, FullTrainsBringCouponsWhileItIsThere)
{
    change([](Player player) { player.become("grown"); });
    // The id of the first currency among the train's rewards, or 0 if there is none.
    const auto reward = [this] {
        const Json::Value data =
            act("order_mass_get", R"({"user_list": [)" + std::to_string(game.player) + "]}");
        for (const Json::Value& each : data["order_mass_list"][0]["rewards"])
            if (each["type"] == "CURRENCY")
                return each["id"].asInt();
        return 0;
    };
    EXPECT_EQ(reward(), static_cast<int>(Currency::SecretCoupon));
    // Ends the shop between two looks at the same player's train. The currency has to follow the
    // calendar at the time of asking.
    server->setEvents("none");
    EXPECT_EQ(reward(), static_cast<int>(Currency::BlueMarble));
}

} // namespace
