// What a thing for the house costs, against what the player owns and has.
#include "Base/ScreenLog.h"
#include "House/Rooms/HouseInventoryMgr.h"
#include "House/Rooms/HouseRecords.h"
#include "Platform/StatisticsMgr.h"

#include <algorithm>

const std::string& HouseObject::getName() const
{
    // A missing name is only traced, and the empty string is still returned.
    const std::string& name = STR::getHouse(id);
    if (name.empty())
        ScreenLog::instance()->trace("Couldn't find the name.");
    return name;
}

const std::string& HouseObject::getDescription() const
{
    return STR::getHouseDescription(id);
}

int HouseObject::getRankToInt() const
{
    static const std::map<std::string, int> kRanks{{"S", 5}, {"A", 4}, {"B", 3}, {"C", 2}};
    const auto found = kRanks.find(rankType);
    // "D" and any unknown rank count as 1.
    return found == kRanks.end() ? 1 : found->second;
}

ObjectKind::Copies HouseObject::currentCopies() const
{
    const int placed = HouseInventoryMgr::instance()->getObjectCount(id).mapped;
    return {.copy = placed, .owned = placed};
}

// A copy number is at least 1, even with none placed. For decorations the ones still to be placed
// count as owned: 3 placed and 2 in store give copy 3 and owned 5, while another type gives owned
// 3.
ObjectKind::Copies HouseObject::nextCopies() const
{
    const ObjectCount count = HouseInventoryMgr::instance()->getObjectCount(id);
    return {.copy = std::max(count.mapped, 1),
            .owned = count.mapped + (type == "DECORATION" ? count.mappable : 0)};
}

void HouseObject::reportPayment(CURRENCY_TYPE currency, int amount) const
{
    // Payments in other currencies, such as leaves, are not reported.
    if (currency == CURRENCY_GEM || currency == CURRENCY_COIN)
        StatisticsMgr::reportUse(PlumvexCaller::MONEY_U_BUY_ROOM_ITEM_BuyRoomItem, currency, amount, code);
}
