#include "Inventory/Payment.h"

#include "Base/ScreenLog.h"
#include "Data/DataMgr.h"
#include "Inventory/InventoryMgr.h"

#include <algorithm>
#include <limits>

namespace payment {
namespace {

/// One entry for each thing, in the order of their first mention, and only those that ask for something.
PriceList summed(const PriceList& prices, const char* caller)
{
    PriceList sums;
    for (const ObjectPrice& price : prices) {
        if (price.kind != Price::Currency && price.kind != Price::Item) {
            logError(std::string("Unknown price type in ") + caller + ".");
            continue;
        }
        if (price.value <= 0)
            continue;
        const auto same = std::ranges::find_if(
            sums, [&](const Price& sum) { return sum.kind == price.kind && sum.id == price.id; });
        if (same == sums.end())
            sums.push_back(price);
        else
            same->value += std::min(price.value, std::numeric_limits<int>::max() - same->value);
    }
    return sums;
}

void take(const Price& price, int amount, const Report& report)
{
    if (amount <= 0)
        return;
    if (price.kind == Price::Item) {
        InventoryMgr::instance()->decreaseCount(price.id, amount);
        return;
    }
    const auto type = static_cast<CURRENCY_TYPE>(price.id);
    if (report)
        report(type, amount);
    InventoryMgr::instance()->addCurrency(type, -amount);
}

} // namespace

ObjectPrice currency(CURRENCY_TYPE type, int amount)
{
    return {{Price::Currency, type, amount}};
}

ObjectPrice items(int itemId, int count)
{
    return {{Price::Item, itemId, count}};
}

int held(const Price& price)
{
    const InventoryMgr* wallet = InventoryMgr::instance();
    if (price.kind == Price::Currency)
        return wallet->getCurrency(static_cast<CURRENCY_TYPE>(price.id));
    return price.kind == Price::Item ? wallet->getCount(price.id) : 0;
}

PriceList missing(const PriceList& prices, const char* caller)
{
    PriceList lacking = summed(prices, caller);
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
    return std::ranges::any_of(
        prices, [](const Price& price) { return price.kind == Price::Currency && price.id == CURRENCY_GEM; });
}

std::int64_t gemsFor(const PriceList& prices)
{
    std::int64_t gems = 0;
    for (const Price& price : prices) {
        if (price.kind == Price::Currency)
            gems += DataMgr::factors().gemsFor(static_cast<CURRENCY_TYPE>(price.id), price.value);
        else if (const Item* item =
                     price.kind == Price::Item ? DataMgr::instance()->getItem(price.id) : nullptr)
            gems += std::int64_t{item->priceGem} * price.value;
    }
    return gems;
}

bool pay(const PriceList& prices, const Report& report)
{
    const PriceList sums = summed(prices, "purchase");
    if (!isAffordable(sums))
        return false;
    for (const Price& price : sums)
        take(price, price.value, report);
    return true;
}

void payWhatIsHeld(const PriceList& prices, const Report& report)
{
    for (const Price& price : summed(prices, "decreaseExistingPrices"))
        take(price, std::min(held(price), price.value), report);
}

bool credit(const Reward& reward)
{
    if (reward.value <= 0)
        return false;
    InventoryMgr* wallet = InventoryMgr::instance();
    const int id = static_cast<int>(reward.id);
    if (reward.type == "CURRENCY")
        return wallet->addCurrency(static_cast<CURRENCY_TYPE>(id), reward.value) > 0;
    if (reward.type == "ITEM")
        return wallet->increaseCount(id, reward.value) > 0;
    if (reward.type == "OBJECT")
        return wallet->adjustObjectCount(id, {.mappable = reward.value});
    if (reward.type == "EXP")
        return wallet->addExp(reward.value) > 0;
    if (reward.type == "RESIDENT")
        return false; // the server sends his record
    // PENDING fishing, house: their kinds of reward
    logError("Unknown reward type " + reward.type + ".");
    return false;
}

bool credit(const Price& reward)
{
    const char* type = reward.kind == Price::Currency ? "CURRENCY"
                       : reward.kind == Price::Item   ? "ITEM"
                       : reward.kind == Price::Object ? "OBJECT"
                                                      : "";
    return credit(Reward{.type = type, .id = reward.id, .value = reward.value});
}

} // namespace payment
