/*
 * Sells the event's products for its currencies. The products become offers, which the cards show;
 * choosing one opens either the popup to buy it or the one that tells of too little money, and an
 * order that succeeds raises the count of the product. Lock and means to pay are not part of an
 * offer, so they are looked up in the running event by the offer's id. Cards and popups place one
 * or two prices by the same helper.
 */
#include "EventBuilding/EventBuildingShop.h"

#include "Base/STR.h"
#include "Base/fillText.h"
#include "Comm/Comm.h"
#include "Data/priceKinds.h"
#include "EventBuilding/EventBuildingEvent.h"
#include "Events/EventMgr.h"
#include "Farm/Stage.h"
#include "Hud/IconUtil.h"
#include "Shops/productLook.h"

#include <algorithm>

namespace {

constexpr float kBesideSecondPrice = -24; ///< where the first price stands then

EventBuildingEvent* running()
{
    return EventMgr::instance()->getValidEventBuildingEvent();
}

/// In the middle, or the two beside each other.
void arrange(Node& first, Node& second, const PriceList& prices)
{
    // Only the first price moves: to -24 beside a second one, to 0 when alone. Its height and the
    // place of the second stay as the layout has them. Both cases are set each time, so the same
    // nodes can show another product next.
    const bool hasTwo = prices.size() > 1;
    first.setVisible(!prices.empty());
    second.setVisible(hasTwo);
    first.setPosition(hasTwo ? kBesideSecondPrice : 0, first.position().y);
}

EventShopOffer toOffer(const EventBuildingEventItem& item)
{
    EventShopOffer offer{.id = item.id,
                         .product = item.product,
                         .prices = {},
                         .limitCount = item.buyLimit,
                         .boughtCount = item.boughtCount};
    // The cast assigns just the Price part of the new entry; whatever else the entry holds stays
    // as emplace_back made it.
    for (const Price& price : item.prices)
        static_cast<Price&>(offer.prices.emplace_back()) = price;
    // EVENT_BUILDING_5 gives the key that ends in 1, and the id below it gives 2.
    if (item.product.type == "EVENT_CURRENCY") // the keys run the other way
        offer.name = STR::get("EVENT_BUILDING_SHOP_CURRENCY_" +
                              std::to_string(EVENT_BUILDING_5 + 1 - item.product.id));
    return offer;
}

} // namespace

// --- A card ------------------------------------------------------------------------------------------------

void EventBuildingShopTableItem::show(const EventShopOffer& offer)
{
    // The base goes first, since the lock below only narrows m_canBePressed: it can forbid a press
    // but not allow one.
    EventShopCard::show(offer);
    showProduct(offer.product, m_icon, m_resident, {});
    EventBuildingEvent* event = running();
    // Without an event, or for an id it does not know, nothing counts as missing and the card
    // appears unlocked. choose asks the event again before it opens a popup.
    const int missing = event ? event->isPurchaseEnabledLeftCount(event->getItemById(offer.id)) : 0;
    m_lock->setVisible(missing > 0);
    m_canBePressed = m_canBePressed && missing == 0;
    m_missing->setString(fillText(STR::get("EVENT_BUILDING_NEED_BUY_COUNT"), {missing}));
    // The hint disappears with the first purchase, because one is enough to satisfy the products
    // that wait.
    m_opensOther->setVisible(event && offer.boughtCount == 0 && event->canPurchaseEnabled(offer.id));
}

void EventBuildingShopTableItem::showPrices(const PriceList& prices, bool isAffordable)
{
    arrange(*m_first, *m_second, prices);
    arrange(*m_greyFirst, *m_greySecond, prices);
    // Two limits apply: the card has two places, and a product may have fewer prices. Both the
    // plain and the grey set are arranged above, but only the one that fits isAffordable is
    // filled.
    for (int i = 0; i < m_prices.size() && i < std::ssize(prices); ++i)
        if (isAffordable)
            showPrice(*m_prices[i], *m_priceIcons[i], prices[i], true);
        else
            showPrice(*m_greyPrices[i], *m_greyPriceIcons[i], prices[i], false);
}

// --- The shop ----------------------------------------------------------------------------------------------

Ref<EventBuildingShop> EventBuildingShop::createFromUIFile()
{
    return readUI<EventBuildingShop>("event_building_shop_ui");
}

ListLayout EventBuildingShop::shelves() const
{
    return {.item = "event_building_shop_item", .perRow = 4, .backdrop = "event_building_shop_item_row"};
}

EventInfo* EventBuildingShop::event() const
{
    return running();
}

std::vector<EventShopOffer> EventBuildingShop::offers() const
{
    std::vector<EventShopOffer> all;
    if (const EventBuildingEvent* event = running())
        std::ranges::transform(event->products, std::back_inserter(all), toOffer);
    return all;
}

void EventBuildingShop::choose(const EventShopOffer& offer)
{
    EventBuildingEvent* event = running();
    const EventBuildingEventItem* product = event ? event->getItemById(offer.id) : nullptr;
    // An unknown id stops here too, as isPurchaseEnabled is false for null. Offers without a price
    // must be turned away before the next step, where having nothing to pay would count as being
    // able to pay.
    if (!event || !event->isPurchaseEnabled(product) || offer.prices.empty())
        return;
    const Ref<EventBuildingShopBuyPopup> popup = event->isCurrnecyState(product)
                                                     ? EventBuildingShopBuyPopup::createFromUIFile()
                                                     : EventBuildingShopErrorPopup::createFromUIFile();
    if (!popup)
        return;
    popup->setObject(*this, offer);
    Stage::g_stage->presentOnTop(popup);
}

bool EventBuildingShop::order(EventInfo& event, const EventShopOffer& offer)
{
    // The count rises only when the call succeeds. Raising it here unlocks the products that wait
    // for this one at once, without another setData, which later replaces the count.
    if (!Comm::instance()->eventBuildingShopBuy(offer.id))
        return false;
    if (EventBuildingEventItem* product = static_cast<EventBuildingEvent&>(event).getItemById(offer.id))
        ++product->boughtCount;
    return true;
}

// --- The popups --------------------------------------------------------------------------------------------

Ref<EventBuildingShopBuyPopup> EventBuildingShopBuyPopup::createFromUIFile()
{
    return readUI<EventBuildingShopBuyPopup>("event_building_shop_buy_popup");
}

void EventBuildingShopBuyPopup::showPrices(const PriceList& prices)
{
    arrange(*m_first, *m_second, prices);
    for (int i = 0; i < m_prices.size() && i < std::ssize(prices); ++i) {
        IconUtil::showPrice(m_priceIcons[i], prices[i], true);
        m_prices[i]->setString(std::to_string(prices[i].value));
    }
}

Ref<EventBuildingShopErrorPopup> EventBuildingShopErrorPopup::createFromUIFile()
{
    return readUI<EventBuildingShopErrorPopup>("event_error_lackofmoney_popup");
}

void EventBuildingShopErrorPopup::onUILoaded()
{
    EventBuildingShopBuyPopup::onUILoaded();
    // Here "buy" gets a handler that closes the popup and orders nothing, because choose opens it
    // for a player who cannot pay.
    on("buy", [this] { close(); });
}
