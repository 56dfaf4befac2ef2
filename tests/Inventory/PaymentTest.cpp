/*
 * Tests how prices are checked and taken, how rewards are credited, and how an object's price
 * follows the copies owned. The tests act on the shared wallet singleton, with a small purse that
 * PaymentTest adds to the WalletTest player, and compare balances before and after. For object
 * prices they write rule and tiers straight into the shared Object data and set the owned counts
 * first.
 */
#include "Inventory/Payment.h"
#include "Data/CurrencyInfo.h"
#include "Data/Experience.h"
#include "Tsuri/Core/TsuriInventoryMgr.h"
#include "tests/Inventory/WalletTest.h"
#include "tests/SampleEvents.h"

#include <tuple>

namespace {

using payment::currency;
using payment::items;
using Entries = std::vector<std::tuple<Price::Kind, int, int>>;

// Tuples let one EXPECT_EQ compare whole lists, order included.
Entries entriesOf(const PriceList& prices)
{
    Entries entries;
    for (const Price& price : prices)
        entries.emplace_back(price.kind, price.id, price.value);
    return entries;
}

// A price for the copies numbered from one bound to the other; increase matters under
// Object::INCREASE.
ObjectPrice coins(int value, int from, int to, int increase = 0)
{
    return {{Price::Currency, CURRENCY_COIN, value}, from, to, increase};
}

class PaymentTest : public WalletTest
{
protected:
    PaymentTest()
    {
        wallet->setCurrency(CURRENCY_COIN, 100, 0);
        wallet->setCurrency(CURRENCY_GEM, 3, 0);
        wallet->setCount(NAIL, 2);
    }

    // Sets absolute counts although adjustObjectCount takes differences: it reads the present
    // counts first, so it can be called again for the same object. The limit is left alone.
    void own(int objectId, int mapped, int stored)
    {
        const ObjectCount now = wallet->getObjectCount(objectId);
        wallet->adjustObjectCount(objectId, {mapped - now.mapped, stored - now.mappable, 0});
    }

    int coinsHeld() const { return wallet->getCurrency(CURRENCY_COIN); }
};

TEST_F(PaymentTest, TakesAllOrNothing)
{
    // The two coin entries must be added up: 100 covers each 60 alone, but together they lack 20.
    // The nail is held, so it is not missing, yet it must not be taken either.
    const PriceList tooDear = {currency(CURRENCY_COIN, 60), items(NAIL, 1), currency(CURRENCY_COIN, 60)};
    EXPECT_EQ(entriesOf(payment::missing(tooDear)), (Entries{{Price::Currency, CURRENCY_COIN, 20}}));
    EXPECT_FALSE(payment::pay(tooDear));
    EXPECT_EQ(coinsHeld(), 100);
    EXPECT_EQ(wallet->getCount(NAIL), 2);

    const PriceList strange = {currency(CURRENCY_COIN, 1), {{Price::Other, 0, 5}}};
    EXPECT_FALSE(payment::pay(strange)) << "what nobody knows cannot be paid";
    EXPECT_EQ(payment::gemsFor(payment::missing(strange)), 0) << "nor do gems make up for it";
    EXPECT_EQ(coinsHeld(), 100);

    std::vector<int> reported;
    EXPECT_TRUE(payment::pay({currency(CURRENCY_COIN, 60), items(NAIL, 2), currency(CURRENCY_GEM, -5)},
                             [&](CURRENCY_TYPE type, int amount) {
                                 // Records the balance during the call as well: 100 and not 40, so
                                 // the callback runs before the coins are taken.
                                 reported = {type, amount, coinsHeld()};
                             }));
    EXPECT_EQ(reported, (std::vector<int>{CURRENCY_COIN, 60, 100}));
    EXPECT_EQ(coinsHeld(), 40);
    EXPECT_EQ(wallet->getCount(NAIL), 0);
    EXPECT_EQ(wallet->getCurrency(CURRENCY_GEM), 3) << "a negative price gives nothing";
}

TEST_F(PaymentTest, AfterGemsHavePaidTheRestOnlyWhatIsHeldGoes)
{
    // Each entry goes as far as it can: 250 coins take the 100 held, one of 2 nails goes, and 4
    // breads must not push a count of 0 below zero.
    payment::payWhatIsHeld({currency(CURRENCY_COIN, 250), items(NAIL, 1), items(BREAD, 4)});
    EXPECT_EQ(coinsHeld(), 0);
    EXPECT_EQ(wallet->getCount(NAIL), 1);
    EXPECT_EQ(wallet->getCount(BREAD), 0);
}

TEST_F(PaymentTest, RewardsAreBookedByType)
{
    // These 2 gems join the 3 from the constructor as free gems, hence 5 below.
    EXPECT_TRUE(payment::credit(Reward{.type = "CURRENCY", .id = CURRENCY_GEM, .value = 2}));
    EXPECT_TRUE(payment::credit(Reward{.type = "EXP", .value = 7}));
    EXPECT_TRUE(payment::credit(items(WHEAT, 1)));
    EXPECT_FALSE(payment::credit(items(999, 1)));
    EXPECT_FALSE(payment::credit(currency(CURRENCY_COIN, -10)));
    EXPECT_EQ(std::tuple(wallet->getFreeGem(), wallet->getExp(), wallet->getCount(WHEAT), coinsHeld()),
              std::tuple(5, 7, 1, 100));
}

TEST_F(PaymentTest, AnObjectIsNewInTheShopAndRaisesItsLimitOnlyWhereItsSourceSaysSo)
{
    const Reward statues{.type = "OBJECT", .id = STATUE, .value = 2};
    EXPECT_TRUE(payment::credit(statues));
    EXPECT_EQ(wallet->getObjectCount(STATUE).max, 0);
    // The same reward again: mappable grows both times, 2 + 2 = 4, but max gets only the second 2.
    EXPECT_TRUE(payment::credit(statues, payment::Limit::Rises));
    EXPECT_EQ(wallet->getObjectCount(STATUE).max, 2);
    EXPECT_EQ(wallet->getObjectCount(STATUE).mappable, 4);
    EXPECT_TRUE(data->getObject(STATUE)->isNewOnShop);
}

TEST_F(PaymentTest, AtTheLastLevelThereIsNoMoreExperience)
{
    wallet->clear();
    wallet->setUserStatus(parsed(R"({"user_id": 7, "level": 50, "exp": 0})"));
    EXPECT_FALSE(payment::credit(Reward{.type = "ETC", .id = EXPERIENCE_FARM, .value = 7}));
    EXPECT_EQ(wallet->getExp(), 0);
}

TEST_F(PaymentTest, EachCurrencyLiesInItsOwnPurse)
{
    TsuriInventoryMgr* tackle = TsuriInventoryMgr::instance();
    // Emptied because the totals after the loop are absolute: 0 + 9 - 7 = 2 fish coins.
    tackle->clear();
    for (const CurrencyInfo& info : CurrencyInfo::all()) {
        SCOPED_TRACE(info.key);
        const PriceList price = {currency(info.type, 7)};
        const int before = payment::held(price.front());
        EXPECT_TRUE(payment::credit(Reward{.type = "CURRENCY", .id = info.type, .value = 9}));
        EXPECT_EQ(payment::held(price.front()), before + 9);
        EXPECT_TRUE(payment::pay(price));
        EXPECT_EQ(payment::held(price.front()), before + 2);
    }
    EXPECT_EQ(tackle->getCurrency(CURRENCY_FISH_COIN), 2);
    EXPECT_EQ(tackle->getTsuriCoinFromQueue(), 9) << "its counter goes through both totals";
    EXPECT_EQ(tackle->getCurrency(CURRENCY_GEM), wallet->getCurrency(CURRENCY_GEM));
    EXPECT_EQ(linesWith("Assert"), 0);
}

TEST_F(PaymentTest, EventsCountTheirOwnCurrenciesWhileTheyRun)
{
    const Reward prize{.type = "EVENT_CURRENCY", .id = EVENT_LIMITED_SHOP_RARE, .value = 8};
    SampleEvents events;
    EXPECT_FALSE(payment::credit(prize));
    events.add("LIMITED_SHOP", 31);
    EXPECT_TRUE(payment::credit(prize));
    // Of 8 held, 9 is refused whole and 5 leaves 3.
    EXPECT_FALSE(payment::pay({payment::eventCurrency(EVENT_LIMITED_SHOP_RARE, 9)}));
    EXPECT_TRUE(payment::pay({payment::eventCurrency(EVENT_LIMITED_SHOP_RARE, 5)}));
    EXPECT_EQ(payment::held(payment::eventCurrency(EVENT_LIMITED_SHOP_RARE, 0)), 3);

    payment::credit(Reward{.type = "EVENT_SHARE_DATA", .id = EVENT_SHARE_DATA_2, .value = 4});
    EXPECT_TRUE(payment::pay({payment::eventShareData(EVENT_SHARE_DATA_2, 3)}));
    EXPECT_EQ(wallet->getEventShareData(EVENT_SHARE_DATA_2), 1);
}

TEST_F(PaymentTest, PricesOfObjectsFollowWhatIsOwned)
{
    const PriceList tiers = {coins(100, 1, 1), coins(500, 2, 3), coins(2000, 4, 9)};
    const PriceList growing = {coins(50, 0, 0, 25)};
    // The current price follows the mapped copies, the next one the copy to come; -1 stands for no
    // single price. Stored copies raise the next price of a STATUE but not of a FIELD: with 1
    // mapped and 5 stored, a field's next is copy 2, at 500. Under INCREASE a statue with 4 mapped
    // and 2 stored costs 50 + 4 * 25 = 150 now and 50 + 6 * 25 = 200 next. The last row would
    // overflow int and must stop at INT_MAX.
    const struct
    {
        int objectId;
        Object::PRICE_RULE rule;
        PriceList prices;
        int mapped, stored, current, next;
    } cases[] = {
        {FIELD, Object::BY_COUNT, tiers, 0, 0, -1, 100},
        {FIELD, Object::BY_COUNT, tiers, 1, 5, 100, 500},
        {FIELD, Object::BY_COUNT, tiers, 3, 0, 500, 2000},
        {STATUE, Object::BY_COUNT, tiers, 0, 1, -1, 500},
        {FIELD, Object::INCREASE, growing, 4, 2, 150, 150},
        {STATUE, Object::INCREASE, growing, 4, 2, 150, 200},
        {STATUE, Object::STATIC, growing, 4, 2, 50, 50},
        {STATUE, Object::INCREASE, {coins(1, 0, 0, 2'000'000'000)}, 2, 0, INT_MAX, INT_MAX},
    };
    const auto amount = [](const PriceList& prices) { return prices.size() == 1 ? prices[0].value : -1; };
    for (const auto& each : cases) {
        Object* kind = data->getObject(each.objectId);
        kind->makePriceRule = each.rule;
        kind->makePrices = each.prices;
        own(each.objectId, each.mapped, each.stored);
        // This is the row's index only while each is a reference into cases, not a copy.
        SCOPED_TRACE(&each - cases);
        EXPECT_EQ(amount(kind->getCurrentObjectPrices(false)), each.current);
        EXPECT_EQ(amount(kind->getNextObjectPrices(false)), each.next);
    }
}

TEST_F(PaymentTest, ACopyBeyondTheLastTierIsNotGivenAway)
{
    Object* field = data->getObject(FIELD);
    field->makePriceRule = Object::BY_COUNT;
    // With 1 owned, the second copy costs 30 and leaves 70 coins. With 2 owned, the third has no
    // tier, and that must mean refusal.
    field->makePrices = {coins(30, 1, 2)};
    own(FIELD, 1, 0);
    EXPECT_TRUE(field->purchase(false));
    own(FIELD, 2, 0);
    EXPECT_FALSE(field->purchase(false));
    EXPECT_TRUE(field->purchase(true)) << "removing it has no prices at all, and is free";
    EXPECT_EQ(coinsHeld(), 70);
}

} // namespace
