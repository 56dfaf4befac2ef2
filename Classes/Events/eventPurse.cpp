/*
 * Reads and changes event balances by finding the running event that a currency belongs to. Mix
 * items go to their manager, the others through withEventOf to the event's own record. Without a
 * matching event a balance from a record reads as 0, and adding fails.
 */
#include "Events/eventPurse.h"

#include "EventBuilding/EventBuildingEvent.h"
#include "Events/EventMgr.h"
#include "MiniEvents/PuzzleEvent.h"
#include "Mystery/GachaItemMixEvent.h"
#include "Shops/LimitedShopEvent.h"

namespace eventPurse {
namespace {

using MixItems = GachaItemMixEventMgr;

bool isWithin(EVENT_CURRENCY_TYPE type, EVENT_CURRENCY_TYPE first, EVENT_CURRENCY_TYPE last)
{
    return first <= type && type <= last;
}

/// Calls the one that counts this currency with its event; false when that does not run.
template <class Act>
bool withEventOf(EVENT_CURRENCY_TYPE type, Act act)
{
    const EventMgr* events = EventMgr::instance();
    const auto tell = [&act](auto* event) { return event ? (act(*event), true) : false; };
    // Both ends count, so the ranges rest on the order of the enum's values.
    if (isWithin(type, EVENT_LIMITED_SHOP_NORMAL, EVENT_LIMITED_SHOP_RARE))
        return tell(events->getValidLimitedShopEvent());
    if (isWithin(type, EVENT_BUILDING_1, EVENT_BUILDING_5))
        return tell(events->getValidEventBuildingEvent());
    if (isWithin(type, EVENT_PUZZLE_1, EVENT_PUZZLE_9))
        return tell(events->getValidPuzzleEvent());
    return false;
}

bool isMixItem(EVENT_CURRENCY_TYPE type)
{
    return isWithin(type, EVENT_MIX_GACHA_ORDER_MASS, EVENT_MIX_GACHA_ORDER_NPC);
}

bool addMixItem(int kind, int change)
{
    const GachaItemMixEvent* event = EventMgr::instance()->getValidGachaItemMixEvent();
    if (!event || !event->m_currencies.contains(MixItems::ITEM_RANK{kind}))
        return false;
    // The manager takes the amount used as a positive number: a change of -3 uses 3.
    if (change < 0)
        MixItems::instance()->usingItems({{kind, -change}});
    else
        MixItems::instance()->addItem(MixItems::ITEM_RANK{kind}, change);
    return true;
}

} // namespace

std::int64_t held(EVENT_CURRENCY_TYPE type)
{
    if (isMixItem(type))
        return MixItems::instance()->getItem(type);
    std::int64_t balance = 0;
    withEventOf(type, [&](const auto& event) { balance = event.getCurrency(type); });
    return balance;
}

bool add(EVENT_CURRENCY_TYPE type, int change)
{
    // With 5 held, -5 passes and -6 is refused. Without an event, a gain passes here but is turned
    // down below.
    if (held(type) + change < 0)
        return false;
    if (isMixItem(type))
        return addMixItem(type, change);
    return withEventOf(type, [&](auto& event) { event.addCurrency(type, change); });
}

} // namespace eventPurse
