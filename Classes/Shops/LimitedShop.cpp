/*
 * Turns the items of the running limited shop event into offers and takes the player from a card
 * to a purchase. A chosen card leads to the buy popup when the price can be paid, and otherwise to
 * a box that names the shortfall. Once the server has accepted an order, the bought count is
 * raised here and the product is remembered, so that showEffect can play its flight. The event is
 * looked up through running() at each use and not kept, for it may be gone by the next call.
 */
#include "Shops/LimitedShop.h"

#include "Base/STR.h"
#include "Comm/Comm.h"
#include "Events/EventMgr.h"
#include "Farm/Stage.h"
#include "Inventory/Payment.h"
#include "Modes/StageLayout.h"
#include "Shops/LimitedShopEvent.h"
#include "Shops/productLook.h"
#include "Toolkit/MsgBox.h"
#include "engine/View.h"

#include <algorithm>

namespace {

constexpr float kEffectWait = 0.1f;

LimitedShopEvent* running()
{
    return EventMgr::instance()->getValidLimitedShopEvent();
}

EventShopOffer toOffer(const LimitedShopEventItem& item)
{
    // An offer carries exactly one price, and the code that reads prices.front() relies on that.
    // The currency comes from priceId; priceType is not looked at.
    EventShopOffer offer{
        .id = item.id,
        .product = {.type = item.productType, .id = item.productId, .value = item.productValue},
        .prices = {payment::eventCurrency(static_cast<EVENT_CURRENCY_TYPE>(item.priceId), item.priceValue)},
        .limitCount = item.limitCount,
        .boughtCount = item.boughtCount};
    if (item.productType == "EVENT_CURRENCY")
        offer.name = STR::get(item.productId == EVENT_LIMITED_SHOP_RARE ? "LIMITED_SHOP_CURRENCY_2"
                                                                        : "LIMITED_SHOP_CURRENCY_1");
    return offer;
}

} // namespace

// --- A card ------------------------------------------------------------------------------------------------

void LimitedShopItem::showPrices(const PriceList& prices, bool isAffordable)
{
    if (isAffordable)
        return showPrice(*m_price, *m_priceIcon, prices.front(), true);
    showPrice(*m_greyPrice, *m_greyPriceIcon, prices.front(), false);
    m_restingLook = "soldout";
}

// --- The shop ----------------------------------------------------------------------------------------------

Ref<LimitedShop> LimitedShop::createFromUIFile()
{
    return readUI<LimitedShop>("limit_shop_ui");
}

LimitedShop::LimitedShop() : EventShop(EVENT_LIMITED_SHOP_NORMAL) {}

ListLayout LimitedShop::shelves() const
{
    return {.item = "limit_shop_item", .perRow = 4, .backdrop = "limit_shop_item_row"};
}

bool LimitedShop::open()
{
    if (!EventShop::open())
        return false;
    // A first visit raises the step to 201, on the server and then here, before the screen is
    // refreshed: the mission list compares the same step to decide on its notice. A step of 201 or
    // more skips this, so later visits send nothing.
    if (LimitedShopEvent* event = running(); event->getTutorialStep() < LimitedShopEvent::kVisited) {
        Comm::instance()->eventTutorialUpdate(event->eventId, LimitedShopEvent::kVisited);
        event->updateTutorial(LimitedShopEvent::kVisited);
        Stage::g_stage->refreshCurUI(); // the missions need not point here any more
    }
    return true;
}

EventInfo* LimitedShop::event() const
{
    return running();
}

std::vector<EventShopOffer> LimitedShop::offers() const
{
    std::vector<EventShopOffer> all;
    if (const LimitedShopEvent* event = running())
        std::ranges::transform(event->items, std::back_inserter(all), toOffer);
    return all;
}

/// Nobody comes to a thousand of the rare one, so it does without commas.
std::string LimitedShop::balanceText(int currency) const
{
    return currency == EVENT_LIMITED_SHOP_RARE ? std::to_string(running()->rareBalance)
                                               : EventShop::balanceText(currency);
}

void LimitedShop::choose(const EventShopOffer& offer)
{
    if (payment::isAffordable(offer.prices)) {
        if (const auto popup = LimitedShopBuyPopup::createFromUIFile()) {
            popup->setObject(*this, offer);
            Stage::g_stage->presentOnTop(popup);
        }
        return;
    }
    const ObjectPrice& price = offer.prices.front();
    const int held = payment::held(price);
    if (const auto box =
            MsgBox::createWithFormat(STR::get("NOT_ENOUGH_INGREDIENTS"), MsgBox::OK_CURRENCY_NOTITLE)) {
        // The box gets the missing amount first and then what is held: for a price of 30 with 12
        // held, 18 and 12.
        box->setEventCurrency(price.id, price.value - held, held, true);
        Stage::g_stage->addChild(box, stageZ::kScreen);
    }
}

bool LimitedShop::order(EventInfo& event, const EventShopOffer& offer)
{
    // A failed call leaves before anything has changed, so the count and m_purchased stay as they
    // were.
    if (!Comm::instance()->limitedShopBuy(offer.id))
        return false;
    for (LimitedShopEventItem& item : static_cast<LimitedShopEvent&>(event).items)
        if (item.id == offer.id)
            ++item.boughtCount;
    m_purchased = offer.product;
    return true;
}

void LimitedShop::showEffect()
{
    // Taking the product out empties the member, so a second call finds no currency and plays
    // nothing. It is emptied even when the product is no currency.
    const Reward purchased = std::exchange(m_purchased, {});
    if (running() && purchased.type == "EVENT_CURRENCY")
        Stage::g_stage->showEventCurrencyEffect(
            {View::visibleSize().width / 2, View::visibleSize().height / 2},
            getHudPosition(static_cast<int>(purchased.id)), static_cast<int>(purchased.id), purchased.value,
            kEffectWait);
}

// --- The popup ---------------------------------------------------------------------------------------------

void LimitedShopBuyPopup::showPrices(const PriceList& prices)
{
    // One set of label and icon is enough here, with no grey one, since choose opens this popup
    // only when the price can be paid.
    showPriceTag(prices, m_priceIcon, m_price);
}
