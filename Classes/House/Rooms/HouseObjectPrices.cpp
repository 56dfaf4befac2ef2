// What a thing for the house costs, against what the player owns and has.
#include "Base/ScreenLog.h"
#include "House/Rooms/HouseInventoryMgr.h"
#include "House/Rooms/HouseRecords.h"
#include "Inventory/ObjectPrices.h"
#include "Inventory/Payment.h"
#include "Platform/StatisticsMgr.h"

namespace {

PriceList pricesOf(const HouseObject& kind, bool forDelete, int copy, int owned, const char* caller)
{
    return priceOfCopy(forDelete ? kind.deletePriceRule : kind.makePriceRule,
                       forDelete ? kind.deletePrices : kind.makePrices, copy, owned, caller);
}

payment::Report reportOf(const HouseObject& kind)
{
    return [&kind](CURRENCY_TYPE currency, int amount) {
        if (currency == CURRENCY_GEM || currency == CURRENCY_COIN)
            StatisticsMgr::reportUse(PlumvexCaller::MONEY_U_BUY_ROOM_ITEM_BuyRoomItem, currency, amount,
                                     kind.code);
    };
}

} // namespace

const std::string& HouseObject::getName() const
{
    const std::string& name = STR::getHouse(id);
    if (name.empty())
        ScreenLog::instance()->trace("Couldn't find the name.");
    return name;
}

const std::string& HouseObject::getDescription() const
{
    return STR::getHouseDescription(id);
}

PriceList HouseObject::getCurrentObjectPrices(bool forDelete) const
{
    const int placed = HouseInventoryMgr::instance()->getObjectCount(id).mapped;
    return pricesOf(*this, forDelete, placed, placed, "getCurrentObjectPrices");
}

PriceList HouseObject::getNextObjectPrices(bool forDelete) const
{
    const ObjectCount count = HouseInventoryMgr::instance()->getObjectCount(id);
    const int owned = count.mapped + (type == "DECORATION" ? count.mappable : 0);
    return pricesOf(*this, forDelete, std::max(count.mapped, 1), owned, "getNextObjectPrices");
}

bool HouseObject::hasNextPrice(bool forDelete) const
{
    return (forDelete ? deletePrices : makePrices).empty() || !getNextObjectPrices(forDelete).empty();
}

bool HouseObject::isEnoughPrices(bool forDelete) const
{
    return payment::isAffordable(getNextObjectPrices(forDelete));
}

bool HouseObject::isPriceHasGem(bool forDelete) const
{
    return payment::hasGem(getNextObjectPrices(forDelete));
}

PriceList HouseObject::getInsufficientPrices(bool forDelete) const
{
    return payment::missing(getNextObjectPrices(forDelete));
}

bool HouseObject::purchase(bool forDelete) const
{
    return hasNextPrice(forDelete) && payment::pay(getNextObjectPrices(forDelete), reportOf(*this));
}

void HouseObject::decreaseExistingPrices(bool forDelete) const
{
    payment::payWhatIsHeld(getNextObjectPrices(forDelete), reportOf(*this));
}
