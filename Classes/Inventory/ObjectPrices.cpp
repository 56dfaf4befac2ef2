// What an object costs, against what the player owns and has.
#include "Base/STR.h"
#include "Base/ScreenLog.h"
#include "Data/Object.h"
#include "EventBuilding/EventBuildingEvent.h"
#include "Events/EventMgr.h"
#include "Inventory/InventoryMgr.h"
#include "Inventory/Payment.h"
#include "Platform/StatisticsMgr.h"
#include "Shops/SecretShopMgr.h"

#include <algorithm>
#include <cctype>
#include <functional>
#include <limits>

namespace {

// Payments in other currencies are taken just the same, but reportPayment() passes over them.
constexpr CURRENCY_TYPE kReportedCurrencies[] = {CURRENCY_GEM, CURRENCY_COIN, CURRENCY_BLUE_MARBLE,
                                                 CURRENCY_FRIENDSHIP_POINT, CURRENCY_SECRET_COUPON};

} // namespace

// --- Of all kinds ------------------------------------------------------------------------------------------

PriceList ObjectKind::pricesOf(bool forDelete, Copies copies, const char* caller) const
{
    // Rows are picked or adjusted by the rule of the list. By count, with rows for copies 1 to 3
    // and 4 to 6, copy 4 gets only the second row, as both ends of a range count. With increase, a
    // row of 100 that grows by 20 costs 160 when 3 are owned.
    PriceList prices;
    // Each row is a copy, so raising its value below leaves the stored prices as they are.
    for (ObjectPrice price : forDelete ? deletePrices : makePrices) {
        switch (forDelete ? deletePriceRule : makePriceRule) {
        case BY_COUNT:
            if (price.objectCountMin <= copies.copy && copies.copy <= price.objectCountMax)
                prices.push_back(price);
            break;
        case INCREASE:
            // The product is worked out in 64 bits and then held between 0 and the largest int, so
            // neither many copies nor a negative increase can make the price wrap or drop below
            // nothing.
            price.value = static_cast<int>(
                std::clamp<std::int64_t>(price.value + std::int64_t{copies.owned} * price.increase, 0,
                                         std::numeric_limits<int>::max()));
            prices.push_back(price);
            break;
        case STATIC:
            prices.push_back(price);
            break;
        default:
            // Logged once for each row, and the row is left out. The list then comes out empty,
            // which hasNextPrice() reads as having no price.
            logError(std::string("Unknown price_make_type in ") + caller + ".");
        }
    }
    return prices;
}

PriceList ObjectKind::getCurrentObjectPrices(bool forDelete) const
{
    return pricesOf(forDelete, currentCopies(), "getCurrentObjectPrices");
}

PriceList ObjectKind::getNextObjectPrices(bool forDelete) const
{
    return pricesOf(forDelete, nextCopies(), "getNextObjectPrices");
}

bool ObjectKind::hasNextPrice(bool forDelete) const
{
    // No rows at all means that the thing is free, which counts as a price. Rows of which none
    // fits the next copy mean that there is no price for it.
    return (forDelete ? deletePrices : makePrices).empty() || !getNextObjectPrices(forDelete).empty();
}

bool ObjectKind::isEnoughPrices(bool forDelete) const
{
    // An empty list counts as affordable, so this alone does not tell whether a next copy has a
    // price; hasNextPrice() does.
    return payment::isAffordable(getNextObjectPrices(forDelete));
}

bool ObjectKind::isPriceHasGem(bool forDelete) const
{
    return payment::hasGem(getNextObjectPrices(forDelete));
}

PriceList ObjectKind::getInsufficientPrices(bool forDelete) const
{
    return payment::missing(getNextObjectPrices(forDelete));
}

bool ObjectKind::purchase(bool forDelete) const
{
    // The first test is needed because pay() succeeds on an empty list: without it, a copy beyond
    // the last range would be free.
    return hasNextPrice(forDelete) &&
           payment::pay(getNextObjectPrices(forDelete), std::bind_front(&ObjectKind::reportPayment, this));
}

void ObjectKind::decreaseExistingPrices(bool forDelete) const
{
    // Takes what there is and neither checks hasNextPrice() nor tells how much was taken.
    payment::payWhatIsHeld(getNextObjectPrices(forDelete), std::bind_front(&ObjectKind::reportPayment, this));
}

// --- Of those on the farm ----------------------------------------------------------------------------------

std::string Object::getName() const
{
    // An empty text counts as none. The second try is a key made from the code, so "barn" looks
    // for "OBJECT_BARN", and the bare code is the last resort.
    if (const std::string& byId = STR::get(id); !byId.empty())
        return byId;
    std::string key = "OBJECT_" + code;
    // The letter is taken as unsigned char because std::toupper is undefined for negative values,
    // which a plain char may hold.
    std::ranges::transform(key, key.begin(), [](unsigned char letter) { return std::toupper(letter); });
    return STR::has(key) && !STR::get(key).empty() ? STR::get(key) : code;
}

const std::string& Object::getDescription() const
{
    return STR::getDescription(id);
}

ObjectKind::Copies Object::currentCopies() const
{
    const ObjectCount count = InventoryMgr::instance()->getObjectCount(id);
    // Stored copies raise the owned number, which the increase rule uses, only while the secret
    // shop is buying. The copy number, which picks the range, leaves them out.
    const int stored = SecretShopMgr::instance()->buying ? count.mappable : 0;
    return {.copy = count.mapped, .owned = count.mapped + stored};
}

ObjectKind::Copies Object::nextCopies() const
{
    const ObjectCount count = InventoryMgr::instance()->getObjectCount(id);
    // Stored decorations count as owned, stored objects of other types do not. With 2 placed and 3
    // stored, the next decoration is copy 6, while the next of another type is copy 3.
    const int owned = count.mapped + (type == "DECORATION" ? count.mappable : 0);
    return {.copy = owned + 1, .owned = owned};
}

void Object::reportPayment(CURRENCY_TYPE currency, int amount) const
{
    if (std::ranges::count(kReportedCurrencies, currency) > 0)
        StatisticsMgr::reportUse(PlumvexCaller::MONEY_U_OBJECT_MAKE_ObjectMake, currency, amount, code);
}

const std::vector<ResidentSlotPrice>& Object::getResidentSlotPrices() const
{
    const EventBuildingEvent* event = EventMgr::instance()->getValidEventBuildingEvent();
    // Null when no event is valid or the event has no prices for this object; the object's own
    // then apply. The result is a reference, so it should not be kept beyond the life of its
    // owner.
    const auto* ofEvent = event ? event->getResidentSlotPrices(id) : nullptr;
    return ofEvent ? *ofEvent : residentSlotPrices;
}

int Object::getMinResidentSlotCount() const
{
    const auto& prices = getResidentSlotPrices();
    // Takes the first row as the smallest, as getMaxResidentSlotCount() takes the last as the
    // largest, so the rows must be sorted by rising slot count.
    return prices.empty() ? 0 : prices.front().slotCount;
}

int Object::getMaxResidentSlotCount() const
{
    const auto& prices = getResidentSlotPrices();
    return prices.empty() ? 0 : prices.back().slotCount;
}
