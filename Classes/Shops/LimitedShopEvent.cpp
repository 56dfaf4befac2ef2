/*
 * Holds the state of the limited shop: its missions, its items and its balances. setInfo builds
 * the lists from the event's definition, and setData then lays the player's progress over them, so
 * it has to come second: rebuilt items start with a bought count of 0. Between such updates
 * addCurrency and setCurrency change the balances alone.
 */
#include "Shops/LimitedShopEvent.h"

#include "Base/ScreenLog.h"
#include "Events/EventFields.h"

namespace {

bool isOwnCurrency(int type)
{
    return type == EVENT_LIMITED_SHOP_NORMAL || type == EVENT_LIMITED_SHOP_RARE;
}

bool checkCurrency(int type)
{
    if (!isOwnCurrency(type))
        logAssert("Is Not LimitedShop Currency Type");
    return isOwnCurrency(type);
}

// Any type but the rare one lands on the normal balance, so callers check the type first. The
// shop's type is left open so that the const getCurrency and the writing addCurrency can share
// this.
auto& balanceOf(auto& shop, int type)
{
    return type == EVENT_LIMITED_SHOP_RARE ? shop.rareBalance : shop.normalBalance;
}

LimitedShopEventItem readItem(const Json::Value& entry)
{
    return {.id = json::number(entry, "id"),
            .limitCount = json::number(entry, "limit_count"),
            .productType = json::text(entry, "product_type"),
            .productId = json::number(entry, "product_id"),
            .productValue = json::number(entry, "product_value"),
            .priceType = json::text(entry, "price_type"),
            .priceId = json::number(entry, "price_id"),
            .priceValue = json::number(entry, "price_value"),
            .orderSeq = json::number(entry, "order_seq")};
}

} // namespace

void LimitedShopEventMission::claim()
{
    // After one claim the kind is 2, so the next notice of this mission differs from its first in
    // the pair of id and kind.
    ++noticeKind;
    EventMission::claim();
}

bool LimitedShopEvent::setInfo(const Json::Value& event)
{
    if (!EventInfo::setInfo(event))
        return false;
    for (const Json::Value& detail : json::member(event, "event_detail")) {
        conditionLevel = json::number(json::member(detail, "contition"), "level"); // so the file spells it
        setResident(json::list(json::member(detail, "reward"), "event_resident_list"), eventId);
    }

    // Missions and items come from the last detail alone, while the loop above goes through all
    // details. Both lists are emptied and filled anew, so pointers from getItem and getMission
    // must not be kept across this call.
    const EventDetail detail = lastDetailOf(event);
    missions.clear();
    for (const Json::Value& entry : json::list(detail.condition, "mission_list"))
        missions.emplace_back().setInfo(entry);
    sortByOrder(missions);
    items.clear();
    for (const Json::Value& entry : json::list(detail.reward, "sell_product_list"))
        items.push_back(readItem(entry));
    sortByOrder(items);
    return true;
}

void LimitedShopEvent::setData(const Json::Value& state)
{
    traceJson("setData limitedShop", state);
    // An empty state changes nothing; going back to zero is the work of userDataReset.
    if (state.empty())
        return;
    normalBalance = json::integer(state, "EVENT_LIMITED_SHOP_NORMAL");
    rareBalance = json::integer(state, "EVENT_LIMITED_SHOP_RARE");
    readTutorialStep(state);
    setResidentInfo(json::list(state, "event_resident_info"));
    for (LimitedShopEventMission& mission : missions)
        mission.setData(state);
    // Counts are matched by product id, not by place in the list. An item that the state does not
    // name keeps its count.
    for (const auto& [id, count] : numberedMembers(state, "product"))
        for (LimitedShopEventItem& item : items)
            if (item.id == id)
                item.boughtCount = json::number(count);
}

LimitedShopEventItem* LimitedShopEvent::getItem(int index)
{
    return entryAt(items, index);
}

void LimitedShopEvent::userDataReset()
{
    for (LimitedShopEventMission& mission : missions)
        mission.userDataReset();
    for (LimitedShopEventItem& item : items)
        item.boughtCount = 0;
    normalBalance = 0;
    rareBalance = 0;
}

LimitedShopEventMission* LimitedShopEvent::getMission(int index)
{
    return entryAt(missions, index);
}

std::int64_t LimitedShopEvent::getCurrency(EVENT_CURRENCY_TYPE type) const
{
    return checkCurrency(type) ? std::int64_t{balanceOf(*this, type)} : 0;
}

bool LimitedShopEvent::addCurrency(EVENT_CURRENCY_TYPE type, int amount)
{
    if (!checkCurrency(type))
        return false;
    auto& balance = balanceOf(*this, type);
    balance = balance + amount;
    return true;
}

void LimitedShopEvent::setCurrency(const Json::Value& list)
{
    // An entry without a value leaves its balance alone instead of setting it to 0.
    for (const Json::Value& entry : list)
        if (const int type = json::number(entry, "id"); isOwnCurrency(type) && entry.isMember("value"))
            balanceOf(*this, type) = json::integer(entry, "value");
}

bool LimitedShopEvent::isCurrnecyState(const LimitedShopEventItem& product) const
{
    // A balance equal to the price is enough: 50 held pays for 50, 49 does not. A priceId that is
    // not one of the shop's currencies counts as a balance of 0.
    return getCurrency(static_cast<EVENT_CURRENCY_TYPE>(product.priceId)) >= product.priceValue;
}
