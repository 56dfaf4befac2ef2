// What an object costs, against what the player owns and has.
#include "Inventory/ObjectPrices.h"

#include "Base/STR.h"
#include "Base/ScreenLog.h"
#include "EventBuilding/EventBuildingEvent.h"
#include "Events/EventMgr.h"
#include "Inventory/InventoryMgr.h"
#include "Inventory/Payment.h"
#include "Platform/StatisticsMgr.h"
#include "Shops/SecretShopMgr.h"

#include <algorithm>
#include <cctype>

namespace {

constexpr CURRENCY_TYPE kReportedCurrencies[] = {CURRENCY_GEM, CURRENCY_COIN, CURRENCY_BLUE_MARBLE,
                                                 CURRENCY_FRIENDSHIP_POINT, CURRENCY_SECRET_COUPON};

PriceList pricesOf(const Object& kind, bool forDelete, int copy, int owned, const char* caller)
{
    return priceOfCopy(forDelete ? kind.deletePriceRule : kind.makePriceRule,
                       forDelete ? kind.deletePrices : kind.makePrices, copy, owned, caller);
}

payment::Report reportOf(const Object& kind)
{
    return [&kind](CURRENCY_TYPE currency, int amount) {
        if (std::ranges::count(kReportedCurrencies, currency) > 0)
            StatisticsMgr::reportUse(PlumvexCaller::MONEY_U_OBJECT_MAKE_ObjectMake, currency, amount,
                                     kind.code);
    };
}

} // namespace

PriceList priceOfCopy(Object::PRICE_RULE rule, const PriceList& rows, int copy, int owned, const char* caller)
{
    PriceList prices;
    for (ObjectPrice price : rows) {
        switch (rule) {
        case Object::BY_COUNT:
            if (price.objectCountMin <= copy && copy <= price.objectCountMax)
                prices.push_back(price);
            break;
        case Object::INCREASE:
            price.value = static_cast<int>(std::clamp<std::int64_t>(
                price.value + std::int64_t{owned} * price.increase, 0, std::numeric_limits<int>::max()));
            prices.push_back(price);
            break;
        case Object::STATIC:
            prices.push_back(price);
            break;
        default:
            logError(std::string("Unknown price_make_type in ") + caller + ".");
        }
    }
    return prices;
}

std::string Object::getName() const
{
    if (const std::string& byId = STR::get(id); !byId.empty())
        return byId;
    std::string key = "OBJECT_" + code;
    std::ranges::transform(key, key.begin(), [](unsigned char letter) { return std::toupper(letter); });
    return STR::has(key) && !STR::get(key).empty() ? STR::get(key) : code;
}

const std::string& Object::getDescription() const
{
    return STR::getDescription(id);
}

PriceList Object::getCurrentObjectPrices(bool forDelete) const
{
    const ObjectCount count = InventoryMgr::instance()->getObjectCount(id);
    const int stored = SecretShopMgr::instance()->buying ? count.mappable : 0;
    return pricesOf(*this, forDelete, count.mapped, count.mapped + stored, "getCurrentObjectPrices");
}

PriceList Object::getNextObjectPrices(bool forDelete) const
{
    const ObjectCount count = InventoryMgr::instance()->getObjectCount(id);
    const int owned = count.mapped + (type == "DECORATION" ? count.mappable : 0);
    return pricesOf(*this, forDelete, owned + 1, owned, "getNextObjectPrices");
}

bool Object::hasNextPrice(bool forDelete) const
{
    return (forDelete ? deletePrices : makePrices).empty() || !getNextObjectPrices(forDelete).empty();
}

bool Object::isEnoughPrices(bool forDelete) const
{
    return payment::isAffordable(getNextObjectPrices(forDelete));
}

bool Object::isPriceHasGem(bool forDelete) const
{
    return payment::hasGem(getNextObjectPrices(forDelete));
}

PriceList Object::getInsufficientPrices(bool forDelete) const
{
    return payment::missing(getNextObjectPrices(forDelete));
}

bool Object::purchase(bool forDelete) const
{
    return hasNextPrice(forDelete) && payment::pay(getNextObjectPrices(forDelete), reportOf(*this));
}

void Object::decreaseExistingPrices(bool forDelete) const
{
    payment::payWhatIsHeld(getNextObjectPrices(forDelete), reportOf(*this));
}

const std::vector<ResidentSlotPrice>& Object::getResidentSlotPrices() const
{
    const EventBuildingEvent* event = EventMgr::instance()->getValidEventBuildingEvent();
    const auto* ofEvent = event ? event->getResidentSlotPrices(id) : nullptr;
    return ofEvent ? *ofEvent : residentSlotPrices;
}

int Object::getMinResidentSlotCount() const
{
    const auto& prices = getResidentSlotPrices();
    return prices.empty() ? 0 : prices.front().slotCount;
}

int Object::getMaxResidentSlotCount() const
{
    const auto& prices = getResidentSlotPrices();
    return prices.empty() ? 0 : prices.back().slotCount;
}
