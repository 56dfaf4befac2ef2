// Goods for room coins as the server sells them: at its own price, up to its own limit, and new every day.
#include "server/House.h"
#include "tests/server/ActionTest.h"

namespace {

using namespace server;

// The answer to a purchase on a day for which the shop has not yet been asked.
constexpr int kRenewed = 312003;
constexpr int kTicket = 401, kTicketOnSale = 4;
// A purchase of three costs 6 coins and brings 90 leaves.
constexpr int kLeaves = 403, kLeavesPrice = 2, kLeavesLimit = 5, kLeavesInOne = 30;
constexpr int kPlanks = 405, kPlank = 100130;
constexpr int kPianos = 411, kPiano = 700151;
constexpr int kFountains = 412, kFountain = 510131;

// Each test starts with 100 room coins and a shop already asked for once. That request matters:
// the last test shows that buying on a day without it is turned away, even at the right price.
class HouseCoinShopActionsTest : public ActionTest
{
protected:
    HouseCoinShopActionsTest()
    {
        // The clock is set before anything else, since the offers and prices used below belong to
        // this day.
        server->use([](World& world) { world.setNow(kDay * 7 * 3000); }); // tickets are on sale
        change([](Player player) {
            player.become("grown");
            moveIn(player);
            player.wallet().set(Currency::RoomCoin, 100);
        });
        act("house_coin_shop_get");
    }
    // The price sent is for the whole purchase, not for one piece. Only the first code of the
    // answer is returned.
    int buy(int offer, int count, std::int64_t price)
    {
        const Json::Value info = record({{"shop_id", offer}, {"buy_count", count}, {"price_value", price}});
        return codes(act("house_coin_shop_buy", json::compact(record({{"buy_info", info}})))).front();
    }
    std::int64_t held(Currency currency)
    {
        return change([=](Player player) { return player.wallet().count(currency); });
    }
};

// The refusals rest on the purchase before them: with 3 of 5 leaves taken, another 3 at their
// right price of 6 can fail only on the limit. The counts 0 and -1 also come with matching prices,
// so the count itself must be what is refused.
TEST_F(HouseCoinShopActionsTest, NobodyGetsMoreThanHisShareOrPaysAnotherPrice)
{
    const std::int64_t leaves = held(Currency::Leaf);
    EXPECT_EQ(buy(kLeaves, 3, 3 * kLeavesPrice), 0);
    EXPECT_EQ(held(Currency::RoomCoin), 100 - 3 * kLeavesPrice);
    EXPECT_EQ(held(Currency::Leaf), leaves + 3 * kLeavesInOne);

    const struct
    {
        int offer, count;
        std::int64_t price;
        int code;
    } refused[] = {
        {kLeaves, 1, 1, kNotNow},  {kLeaves, kLeavesLimit - 2, (kLeavesLimit - 2) * kLeavesPrice, kNotNow},
        {kLeaves, 0, 0, kNotNow},  {kLeaves, -1, -kLeavesPrice, kNotNow},
        {kTicket, 1, 10, kNotNow}, {413, 1, 12, kUnknown}}; // that of another day
    for (const auto& [offer, count, price, code] : refused)
        EXPECT_EQ(buy(offer, count, price), code) << offer << " x" << count;
    // None of the refusals has taken a coin, so 94 are left.
    EXPECT_EQ(held(Currency::RoomCoin), 100 - 3 * kLeavesPrice);
    // One coin short of the right price, which gives kTooPoor; a wrong price gives kNotNow.
    change([](Player player) { player.wallet().set(Currency::RoomCoin, kTicketOnSale - 1); });
    EXPECT_EQ(buy(kTicket, 1, kTicketOnSale), kTooPoor);
}

TEST_F(HouseCoinShopActionsTest, EachKindOfGoodsComesToWhereItBelongs)
{
    // Four kinds of goods, four places: the house's tickets, the stores, the furniture put away in
    // the house and the farm's own storage. The order must match the gains listed below.
    const auto counts = [this] {
        return change([](Player player) {
            return std::vector{json::integer(player["house_share_data"], "1"), player.stores().count(kPlank),
                               storedFurniture(houseOf(player), kPiano),
                               std::int64_t{player.farm().stored(kFountain)}};
        });
    };
    std::vector<std::int64_t> expected = counts();
    EXPECT_EQ(buy(kTicket, 1, kTicketOnSale), 0);
    EXPECT_EQ(buy(kPlanks, 2, 4), 0);
    EXPECT_EQ(buy(kPianos, 1, 18), 0);
    EXPECT_EQ(buy(kFountains, 2, 16), 0);
    for (std::size_t i = 0; const int gained : {1, 2, 1, 2})
        expected[i++] += gained;
    EXPECT_EQ(counts(), expected);
}

TEST_F(HouseCoinShopActionsTest, AnotherDayIsToldOnceAndBringsANewShare)
{
    // This uses up the day's limit, so the purchase at the end can succeed only if the share is
    // new.
    EXPECT_EQ(buy(kLeaves, kLeavesLimit, kLeavesLimit * kLeavesPrice), 0);
    server->advanceClock(kDay);
    EXPECT_EQ(buy(kLeaves, 1, kLeavesPrice), kRenewed);
    const Json::Value answer = act("house_coin_shop_get")["result_list"][0];
    EXPECT_TRUE(answer["shop_user_buy_list"]["value"].empty());
    EXPECT_EQ(buy(kLeaves, 1, kLeavesPrice), 0);
}

} // namespace
