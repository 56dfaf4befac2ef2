// The fishing shop as the server keeps it: its prices, its sales, and what each player may exchange in a day.
#include "server/Fishing.h"
#include "server/Mail.h"
#include "tests/server/ActionTest.h"

namespace {

using namespace server;

// The answer to an exchange when the day has changed since the player last fetched that shop.
constexpr int kRenewed = 200508;
// These figures repeat the shop's own data; if an offer changes there, it has to change here too.
constexpr int kBambooRod = 101, kBambooRodPrice = 150;
constexpr int kPaidInGems = 109;
constexpr int kSeaRod = 112, kSeaRodPrice = 40, kSeaLevel = 4;
constexpr int kBread = 201;
constexpr int kMinnows = 301, kMinnowsPrice = 2, kMinnowsLimit = 5;

class TackleShopActionsTest : public ActionTest
{
protected:
    TackleShopActionsTest()
    {
        server->use([](World& world) { world.setNow(kDay * 7 * 3000); }); // no sale of what is bought here
        give(Currency::FishCoin, 1000);
        give(Currency::FishBall, 100);
        act("user_tsuri_get");
        // The exchange has to be fetched on the day it is used. The last test shows what happens
        // when that is left out.
        act("tsuri_fishball_shop_get");
    }

    // Sets the amount rather than adding to it, so tests can count from a known sum.
    void give(Currency currency, std::int64_t amount)
    {
        change([=](Player player) { player.wallet().set(currency, amount); });
    }
    std::int64_t held(Currency currency)
    {
        return change([=](Player player) { return player.wallet().count(currency); });
    }
    std::size_t rods()
    {
        return change([](Player player) { return fisherOf(player).rods.size(); });
    }
    int code(const std::string& action, const Json::Value& info)
    {
        Json::Value data;
        data["buy_info"] = info;
        return codes(act(action, json::compact(data))).front();
    }
    // The price is what the player believes he pays. The server compares it with its own and
    // refuses a purchase if they differ.
    int buy(int offer, std::int64_t price, const std::string& action = "tsuri_shop_buy")
    {
        return code(action, record({{"shop_id", offer}, {"price_value", price}}));
    }
    int exchange(int offer, int count, std::int64_t price)
    {
        return code("tsuri_fishball_shop_buy",
                    record({{"shop_id", offer}, {"fishball_item_count", count}, {"price_value", price}}));
    }
    // Reads the price from the shop as a player sees it: the sale price unless it is 0, otherwise
    // the default one. For the bamboo rod that is 120 on its sale day and 150 otherwise. 0 means
    // that the offer is not listed.
    std::int64_t priceToday(int offer)
    {
        const Json::Value offers = act("tsuri_shop_get")["result_list"][0]["shop_list"];
        for (const Json::Value& row : offers)
            if (row["shop_id"] == offer)
                return row["price_sale"] != 0 ? row["price_sale"].asInt64()
                                              : row["price_default"]["value"].asInt64();
        return 0;
    }
};

TEST_F(TackleShopActionsTest, ARodIsPaidForOnceAtTheShownPrice)
{
    const std::size_t before = rods();
    EXPECT_EQ(buy(kBambooRod, 1), kNotNow);
    EXPECT_EQ(buy(999, kBambooRodPrice), kUnknown);
    EXPECT_EQ(buy(kBambooRod, kBambooRodPrice), 0);
    EXPECT_EQ(rods(), before + 1);
    EXPECT_EQ(held(Currency::FishCoin), 1000 - kBambooRodPrice);

    // One coin short, 149 of 150: the plain purchase is refused, while the other action takes the
    // 149 coins and one gem for the last, leaving 4 of 5.
    give(Currency::FishCoin, kBambooRodPrice - 1);
    EXPECT_EQ(buy(kBambooRod, kBambooRodPrice), kTooPoor);
    give(Currency::Gem, 5);
    EXPECT_EQ(buy(kBambooRod, kBambooRodPrice, "tsuri_shop_buy_cost"), 0);
    EXPECT_EQ(held(Currency::FishCoin), 0);
    EXPECT_EQ(held(Currency::Gem), 4) << "for the coin that was missing";
    // This offer costs gems, and he has 4 left.
    EXPECT_EQ(buy(kPaidInGems, 120), kTooPoor);
}

TEST_F(TackleShopActionsTest, NobodyPaysForARodThatHeHasNoRoomFor)
{
    change([](Player player) {
        // Fills up to the limit from the server's data, however many rods he starts with.
        while (std::ssize(fisherOf(player).rods) < fishingFactor(player.world(), "ROD_MAX_COUNT"))
            grantRod(player, 10001);
    });
    EXPECT_EQ(buy(kBambooRod, kBambooRodPrice), kNoRoom);
    EXPECT_EQ(held(Currency::FishCoin), 1000);
    // Bread takes no place among the rods, so it is still sold.
    EXPECT_EQ(buy(kBread, 15), 0);
}

TEST_F(TackleShopActionsTest, ARodForTheSeaIsSoldOnceTheSeaIsOpen)
{
    const auto become = [this](int level) { change([=](Player player) { fisherOf(player).level = level; }); };
    become(kSeaLevel - 1);
    // Below the level the offer is hidden, and naming its id anyway gets the same answer as an id
    // that does not exist.
    EXPECT_EQ(priceToday(kSeaRod), 0);
    EXPECT_EQ(buy(kSeaRod, kSeaRodPrice), kUnknown);
    become(kSeaLevel);
    EXPECT_EQ(priceToday(kSeaRod), kSeaRodPrice);
    EXPECT_EQ(buy(kSeaRod, kSeaRodPrice), 0);
}

TEST_F(TackleShopActionsTest, ASaleLastsForADay)
{
    int sales = 0;
    // Starts at a whole number of weeks and looks at seven days in a row. Both branches move the
    // clock by one day, so no day is skipped or seen twice.
    for (int day = 0; day < 7; ++day) {
        if (const std::int64_t price = priceToday(kBambooRod); price < kBambooRodPrice) {
            ++sales;
            EXPECT_EQ(price, 120);
            // On the sale day even the higher, usual price is refused: it must match the shown
            // one, not merely cover it.
            EXPECT_EQ(buy(kBambooRod, kBambooRodPrice), kNotNow);
            EXPECT_EQ(buy(kBambooRod, price), 0);
            server->advanceClock(kDay);
            EXPECT_EQ(buy(kBambooRod, price), kNotNow) << "yesterday's price";
        } else {
            server->advanceClock(kDay);
        }
    }
    EXPECT_EQ(sales, 1);
}

TEST_F(TackleShopActionsTest, TheExchangeHasALimitAndIsRenewedDaily)
{
    // The price fits the count, so the refusal is due to the limit: 6 against 5.
    EXPECT_EQ(exchange(kMinnows, kMinnowsLimit + 1, kMinnowsPrice * (kMinnowsLimit + 1)), kNotNow);
    // Accepted, a negative count at a negative price would pay balls out to him.
    EXPECT_EQ(exchange(kMinnows, -1, -kMinnowsPrice), kNotNow);
    EXPECT_EQ(exchange(kMinnows, 3, kMinnowsPrice), kNotNow) << "three for the price of one";
    EXPECT_EQ(exchange(kMinnows, 3, 3 * kMinnowsPrice), 0);
    // Three are taken, and three more would make 6. The two that follow reach the limit of 5
    // exactly, for 10 balls altogether.
    EXPECT_EQ(exchange(kMinnows, 3, 3 * kMinnowsPrice), kNotNow);
    EXPECT_EQ(exchange(kMinnows, 2, 2 * kMinnowsPrice), 0);
    EXPECT_EQ(held(Currency::FishBall), 100 - kMinnowsLimit * kMinnowsPrice);

    const Json::Value mails = act("tsuri_mail_get")["result_list"][0]["mail_list"];
    // One mail for each exchange that succeeded; the refused ones sent nothing.
    ASSERT_EQ(mails.size(), 2);
    // The nine baits belong to the exchange of three, at three baits apiece.
    EXPECT_EQ(Goods::read(mails[0]["attach"]), (Goods{"TSURI_BAIT", 8, 9}));

    server->advanceClock(kDay);
    // A new day alone is not enough: the offers he saw are out of date, so he has to fetch the
    // shop first. After that his purchases start from an empty list.
    EXPECT_EQ(exchange(kMinnows, 1, kMinnowsPrice), kRenewed);
    const Json::Value renewed = act("tsuri_fishball_shop_get")["result_list"][0];
    EXPECT_TRUE(renewed["shop_fishball"]["value"].empty());
    EXPECT_EQ(exchange(kMinnows, 1, kMinnowsPrice), 0);
}

} // namespace
