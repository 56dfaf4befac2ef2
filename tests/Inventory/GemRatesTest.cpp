// What the game offers for gems and what the server takes is one figure, for all that a player can pay with.
#include "Data/CurrencyInfo.h"
#include "Data/priceKinds.h"
#include "Inventory/Payment.h"
#include "Tsuri/Core/TsuriInventoryMgr.h"
#include "Tsuri/Core/TsuriMgr.h"
#include "server/Player.h"
#include "server/Refusal.h"
#include "server/World.h"
#include "tests/SampleData.h"
#include "tests/server/ActionTest.h"

namespace {

using payment::ItemCharge;
using server::Goods;
using server::Shortfall;

// What the player holds of a currency, in the game and on the server alike. Both sides must start
// from the same amount, or their prices could not be compared.
constexpr int kHeld = 5;

class GemRatesTest : public ActionTest
{
protected:
    GemRatesTest()
    {
        loadSampleData();
        TsuriMgr::instance()->setFactors(sampleFile("tsuri/factor_list.json"));
        InventoryMgr::instance()->clear();
    }
    ~GemRatesTest() override { InventoryMgr::instance()->clear(); }

    // Only what is missing costs gems: the prices are first reduced by what the game's inventory
    // holds.
    static std::int64_t askedByGame(const PriceList& prices, ItemCharge charge)
    {
        return payment::gemsFor(payment::missing(prices), charge);
    }
    /// 0 when it refuses.
    std::int64_t takenByServer(const PriceList& prices, Shortfall shortfall)
    {
        server::Prices goods;
        for (const Price& price : prices)
            goods.push_back({priceKinds::nameOf(price.kind), price.id, price.value});
        return change([&](server::Player player) -> std::int64_t {
            // Set anew for each payment, so that neither a small purse nor the gems spent by an
            // earlier call decide the result.
            player.wallet().set(server::Currency::Gem, 1'000'000);
            try {
                return player.pay(goods, shortfall);
            } catch (const server::Refusal&) {
                // A refusal becomes 0 so that it can be compared with the game's figure, which has
                // to be 0 as well for what gems cannot buy.
                return 0;
            }
        });
    }
    // Compares both ways of charging, each piece by itself and once for each kind. The list must
    // not be empty, because its first price names the trace.
    void expectSame(const PriceList& prices)
    {
        SCOPED_TRACE(priceKinds::nameOf(prices.front().kind) + " " + std::to_string(prices.front().id));
        EXPECT_EQ(askedByGame(prices, ItemCharge::Each), takenByServer(prices, Shortfall::PaidInGems));
        EXPECT_EQ(askedByGame(prices, ItemCharge::OncePerKind),
                  takenByServer(prices, Shortfall::PaidInGemsByKind));
    }
};

TEST_F(GemRatesTest, EveryCurrencyCostsTheSameInGameAndServer)
{
    int sold = 0;
    for (const CurrencyInfo& info : CurrencyInfo::all()) {
        if (info.type == CURRENCY_GEM || info.type == CURRENCY_EVENT) // the puzzle's own: it sells nothing
            continue;
        for (const int wanted : {kHeld + 1, 250, 1234}) {
            // Paid once alone and once as a pair. With 5 held, 250 lacks 245 and the pair lacks
            // 495; 490 would mean that the 5 had been counted for both halves.
            const ObjectPrice half = payment::currency(info.type, wanted);
            InventoryMgr::instance()->setCurrency(info.type, kHeld, 0);
            // Fishing money has a manager of its own, so the line above does not reach it.
            if (info.keeper == CurrencyInfo::Fishing)
                TsuriInventoryMgr::instance()->setCurrency(info.type, kHeld);
            const auto hold = [&] {
                change(
                    [&](server::Player player) { player.wallet().set(server::Currency{info.type}, kHeld); });
            };
            hold();
            const std::int64_t gems = askedByGame({half, half}, ItemCharge::Each);
            EXPECT_EQ(gems, takenByServer({half, half}, Shortfall::PaidInGems)) << info.key;
            // The payment before may have used up what was held, so the server's wallet is filled
            // again.
            hold();
            EXPECT_EQ(askedByGame({half}, ItemCharge::OncePerKind),
                      takenByServer({half}, Shortfall::PaidInGemsByKind))
                << info.key;
            // Counts a currency once, at the amount of 250, and only if it costs gems.
            sold += wanted == 250 && gems > 0;
        }
    }
    // Guards the comparisons above, which would also hold if both sides answered 0 for everything.
    EXPECT_EQ(sold, 8) << "those of the dialogs";
}

TEST_F(GemRatesTest, SoDoItemsAndWhatGemsCannotBuy)
{
    // The game's inventory was cleared by the constructor. With the server's items gone too, all
    // three pieces of each item are missing on both sides.
    change([](server::Player player) { player["items"] = Json::nullValue; });
    for (const Json::Value& row : sampleSection("item"))
        expectSame({payment::items(json::number(row, "item_id"), 3)});
    expectSame({payment::eventCurrency(EVENT_LIMITED_SHOP_RARE, 3)});
    expectSame({payment::eventShareData(EVENT_SHARE_DATA_1, 3)});
    expectSame({payment::houseShareData(1, 3)});
    // One that is not for sale must not go for nothing beside another.
    expectSame(
        {payment::currency(CURRENCY_COIN, 999'999'999), payment::currency(CURRENCY_RED_MARBLE, 999'999'999)});
}

} // namespace
