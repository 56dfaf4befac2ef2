/*
 * Checks, takes and credits amounts through one table that gives each kind of price a function to
 * read its balance and one to change it. A price list is first summed so that each thing appears
 * once, then compared with the balances, and only then taken, which is what makes pay() all or
 * nothing. Rewards come with a type name instead of a price kind and are booked by the functions
 * of their RewardKind. Gem costs are worked out apart from the balances. A new kind of price needs
 * a row in the table, or nobody can pay it.
 */
#include "Inventory/Payment.h"

#include "Base/ScreenLog.h"
#include "Data/CurrencyInfo.h"
#include "Data/DataMgr.h"
#include "Data/priceKinds.h"
#include "Events/eventPurse.h"
#include "Inventory/InventoryMgr.h"
#include "Inventory/RewardKind.h"
#include "Tsuri/Core/TsuriInventoryMgr.h"

#include <algorithm>
#include <limits>
#include <map>

namespace payment {
namespace {

InventoryMgr* wallet()
{
    return InventoryMgr::instance();
}

bool isForFishing(int currency)
{
    const CurrencyInfo* info = CurrencyInfo::find(currency);
    // A currency without an entry is not for fishing, so it falls to the general wallet.
    return info && info->keeper == CurrencyInfo::Fishing;
}

/// Where one kind of thing is counted.
struct Account
{
    std::int64_t (*held)(int id);
    /// False when nothing has changed.
    bool (*change)(int id, int by);
};

// Prices are looked up here by kind, and the id then means something different in each row: a
// currency, an item or a counter.
const std::map<Price::Kind, Account> kAccounts{
    {Price::Currency,
     {[](int id) -> std::int64_t {
          const auto type = static_cast<CURRENCY_TYPE>(id);
          return isForFishing(id) ? TsuriInventoryMgr::instance()->getCurrency(type)
                                  : wallet()->getCurrency(type);
      },
      [](int id, int by) {
          const auto type = static_cast<CURRENCY_TYPE>(id);
          // The answer is true only for a result above 0. credit() passes it on, while take()
          // ignores it.
          return (isForFishing(id) ? TsuriInventoryMgr::instance()->addCurrency(type, by)
                                   : wallet()->addCurrency(type, by)) > 0;
      }}},
    {Price::Item,
     {[](int id) -> std::int64_t { return wallet()->getCount(id); },
      [](int id, int by) { return wallet()->increaseCount(id, by) > 0; }}},
    {priceKinds::kEventCurrency,
     {[](int id) { return eventPurse::held(static_cast<EVENT_CURRENCY_TYPE>(id)); },
      [](int id, int by) { return eventPurse::add(static_cast<EVENT_CURRENCY_TYPE>(id), by); }}},
    {priceKinds::kEventShareData,
     {[](int id) -> std::int64_t {
          return wallet()->getEventShareData(static_cast<EVENT_SHARE_DATA_TYPE>(id));
      },
      [](int id, int by) {
          return wallet()->addEventShareData(static_cast<EVENT_SHARE_DATA_TYPE>(id), by) > 0;
      }}},
    {priceKinds::kHouseShareData,
     {[](int id) -> std::int64_t { return wallet()->getUserHouseShareData(id); },
      [](int id, int by) { return wallet()->addUserHouseShareData(id, by) > 0; }}},
};

/// One entry for each thing, in the order of their first mention, and only those that ask for something.
PriceList summed(const PriceList& prices, const char* caller)
{
    // Merging matters for the check: with 40 held, entries of 30 and 20 would each pass alone, but
    // their sum of 50 does not.
    PriceList sums;
    for (const ObjectPrice& price : prices) {
        // An unknown kind is logged but stays in the list. held() gives 0 for it, so missing()
        // keeps it and pay() refuses.
        if (!kAccounts.contains(price.kind))
            logError(std::string("Unknown price type in ") + caller + ".");
        // A negative entry would otherwise lower the sum of another one for the same thing.
        if (price.value <= 0)
            continue;
        const auto same = std::ranges::find_if(
            sums, [&](const Price& sum) { return sum.kind == price.kind && sum.id == price.id; });
        // The sum stops at the largest int instead of overflowing.
        if (same == sums.end())
            sums.push_back(price);
        else
            same->value += std::min(price.value, std::numeric_limits<int>::max() - same->value);
    }
    return sums;
}

void take(const Price& price, int amount, const Report& report)
{
    // payWhatIsHeld() comes here with 0 for what the player has none of, and for unknown kinds, on
    // which at() below would throw.
    if (amount <= 0)
        return;
    // Only plain currencies are reported; items, event money and counters are taken silently.
    if (report && price.kind == Price::Currency)
        report(static_cast<CURRENCY_TYPE>(price.id), amount);
    kAccounts.at(price.kind).change(price.id, -amount);
}

/// 0 for what gems cannot buy.
std::int64_t gemsFor(const Price& price, ItemCharge charge)
{
    // Gems count one for one, and other currencies go by the conversion in the factors. Three
    // missing items at 5 gems come to 15 when each is charged, and to 5 when charged once per
    // kind. Unknown items and the remaining kinds give 0.
    if (price.kind == Price::Currency)
        return price.id == CURRENCY_GEM
                   ? price.value
                   : DataMgr::factors().gemsFor(static_cast<CURRENCY_TYPE>(price.id), price.value);
    const Item* item = price.kind == Price::Item ? DataMgr::instance()->getItem(price.id) : nullptr;
    return item ? std::int64_t{item->priceGem} * (charge == ItemCharge::Each ? price.value : 1) : 0;
}

} // namespace

// --- What is asked for -------------------------------------------------------------------------------------

ObjectPrice currency(CURRENCY_TYPE type, int amount)
{
    // The inner braces fill the Price part; the fields that ObjectPrice adds, such as the range of
    // copies, keep their defaults.
    return {{Price::Currency, type, amount}};
}

ObjectPrice items(int itemId, int count)
{
    return {{Price::Item, itemId, count}};
}

ObjectPrice eventCurrency(EVENT_CURRENCY_TYPE type, int amount)
{
    return {{priceKinds::kEventCurrency, type, amount}};
}

ObjectPrice eventShareData(EVENT_SHARE_DATA_TYPE type, int amount)
{
    return {{priceKinds::kEventShareData, type, amount}};
}

ObjectPrice houseShareData(int id, int amount)
{
    return {{priceKinds::kHouseShareData, id, amount}};
}

int held(const Price& price)
{
    const auto account = kAccounts.find(price.kind);
    // A kind without an account counts as a balance of 0, not as an error, so the caller need not
    // check it first.
    const std::int64_t balance = account == kAccounts.end() ? 0 : account->second.held(price.id);
    return static_cast<int>(std::min<std::int64_t>(balance, std::numeric_limits<int>::max()));
}

PriceList missing(const PriceList& prices, const char* caller)
{
    PriceList lacking = summed(prices, caller);
    // The sums turn into shortfalls in place: 60 asked and 45 held leaves 15. What is covered
    // falls to 0 or below and is dropped.
    for (ObjectPrice& price : lacking)
        price.value -= held(price);
    std::erase_if(lacking, [](const Price& price) { return price.value <= 0; });
    return lacking;
}

bool isAffordable(const PriceList& prices)
{
    return missing(prices, "isEnoughPrices").empty();
}

bool hasGem(const PriceList& prices)
{
    // Looks at the list as given, so even a gem entry with an amount of 0 counts.
    return std::ranges::any_of(
        prices, [](const Price& price) { return price.kind == Price::Currency && price.id == CURRENCY_GEM; });
}

std::int64_t gemsFor(const PriceList& prices, ItemCharge charge)
{
    std::int64_t sum = 0;
    for (const Price& price : prices) {
        const std::int64_t gems = gemsFor(price, charge);
        // One entry without a gem cost makes the whole answer 0, and so does an entry with an
        // amount of 0, which missing() never leaves in its list. An empty list gives 0 as well.
        if (gems <= 0)
            return 0;
        sum += gems;
    }
    return sum;
}

// --- Paying and winning ------------------------------------------------------------------------------------

bool pay(const PriceList& prices, const Report& report)
{
    const PriceList sums = summed(prices, "purchase");
    // Nothing has been taken at this point, so a refusal needs no undoing. An empty list passes
    // and counts as paid.
    if (!isAffordable(sums))
        return false;
    for (const Price& price : sums)
        take(price, price.value, report);
    return true;
}

void payWhatIsHeld(const PriceList& prices, const Report& report)
{
    // With 60 asked and 45 held, 45 are taken. Summing first keeps two entries for the same thing
    // from being measured against the same balance twice.
    for (const Price& price : summed(prices, "decreaseExistingPrices"))
        take(price, std::min(held(price), price.value), report);
}

bool credit(const Price& reward)
{
    // A negative amount would take from the player instead of giving.
    if (reward.value <= 0)
        return false;
    const auto account = kAccounts.find(reward.kind);
    return account != kAccounts.end() && account->second.change(reward.id, reward.value);
}

bool credit(const Reward& reward, Limit limit)
{
    if (reward.value <= 0)
        return false;
    const RewardKind* kind = RewardKind::find(reward.type);
    if (!kind)
        return logError("Unknown reward type " + reward.type + "."), false;
    const int id = static_cast<int>(reward.id);
    // Kinds without a credit function are refused here without a log entry, unlike unknown types.
    if (!kind->credit || !kind->credit(id, reward.value))
        return false;
    // The limit rises only after the reward has been booked, so a failed credit leaves it alone.
    if (limit == Limit::Rises && kind->allow)
        kind->allow(id, reward.value);
    return true;
}

} // namespace payment
