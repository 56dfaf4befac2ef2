/*
 * Draws an event's offers as cards and takes a purchase from the tap to the payment. A tap goes to
 * the derived shop's choose(); an EventShopBuyPopup filled by setObject() later calls buy(), which
 * checks the offer, has order() send it and then pays. Between these steps only the product's
 * number is kept and offers() is asked again, so a purchase rests on the present record and not on
 * what a card showed. The event may end in between, so refresh(), buy() and the popup each ask for
 * it again.
 */
#include "Shops/EventShop.h"

#include "Base/STR.h"
#include "Base/make_string.h"
#include "Comm/Comm.h"
#include "Data/priceKinds.h"
#include "Events/EventInfo.h"
#include "Events/eventEnd.h"
#include "Farm/Stage.h"
#include "Hud/IconUtil.h"
#include "Inventory/Payment.h"
#include "Inventory/RewardKind.h"
#include "Shops/productLook.h"

#include <algorithm>

namespace {

constexpr Point kFeet{0, -30};

void showCount(Label& label, int count)
{
    // A single piece shows no count; five read "x5".
    label.setVisible(count > 1);
    label.setString("x" + std::to_string(count));
}

} // namespace

bool EventShopOffer::hasPrice() const
{
    // An empty list and one of zeros both count as no price, and buy() refuses such an offer
    // instead of giving it away.
    return std::ranges::any_of(prices, [](const Price& price) { return price.value > 0; });
}

// --- A card ------------------------------------------------------------------------------------------------

void EventShopCard::show(const EventShopOffer& offer)
{
    m_icon->swapPicture(IconUtil::getFromType(offer.product.type, offer.product.id, nullptr, false));
    showCount(*m_count, offer.product.value);
    m_exchange->setVisible(offer.limitCount > 0);
    m_buyCount->setVisible(offer.limitCount > 0);
    m_buyCount->setString(make_string::format("%d/%d", offer.boughtCount, offer.limitCount));

    const bool isAffordable = payment::isAffordable(offer.prices);
    // Exactly one of these three is visible, and being sold out comes before the price: with a
    // limit of 3 and 3 bought, the stamp shows even if the player could pay.
    m_soldOutStamp->setVisible(offer.isSoldOut());
    m_available->setVisible(!offer.isSoldOut() && isAffordable);
    m_unavailable->setVisible(!offer.isSoldOut() && !isAffordable);
    m_restingLook = offer.isSoldOut() ? "soldout" : "normal";
    m_canBePressed = !offer.isSoldOut();
    if (!offer.isSoldOut())
        showPrices(offer.prices, isAffordable);
    // Must come after m_restingLook and m_canBePressed are set, since it picks the look from them.
    showPressed(false);
}

void EventShopCard::showPressed(bool isPressed)
{
    // A card that is sold out keeps its resting look under the finger.
    Player::of(this)->run(isPressed && m_canBePressed ? "select" : m_restingLook);
}

void EventShopCard::showPrice(Label& amount, Picture& icon, const Price& price, bool isAffordable)
{
    amount.setString(make_string::formatNumber(price.value));
    const RewardKind* kind = RewardKind::find(priceKinds::nameOf(price.kind));
    const std::string file = kind ? kind->icon(price.id, true) : "";
    // The icon is hidden when the kind is unknown, has no file, or its picture can't be loaded.
    // Otherwise the card could go on showing the icon of an earlier price.
    icon.setVisible(!file.empty() && icon.swapPicture(isAffordable ? file : IconUtil::getDisabledPath(file)));
}

// Reads only the first price, so the list must not be empty.
void ExchangeCard::showPrices(const PriceList& prices, bool isAffordable)
{
    (isAffordable ? m_price : m_greyPrice)->setString(make_string::formatNumber(prices.front().value));
}

// --- The shelves -------------------------------------------------------------------------------------------

void EventShop::onUILoaded()
{
    on("on_close_btn", [this] { close(); });
    m_shelves = make<ItemList<EventShopCard>>(m_tableLayer, shelves(), cardLoader());
    m_shelves->onPress([](EventShopCard& card, bool isDown) { card.showPressed(isDown); });
    m_shelves->onTap([this](EventShopCard&, int index) {
        // The offers are fetched again because the list may have become shorter, or the item sold
        // out, since the cards were filled.
        const std::vector<EventShopOffer> all = offers();
        if (index < std::ssize(all) && !all[index].isSoldOut())
            choose(all[index]);
    });
}

bool EventShop::open()
{
    if (!UILayerModal::open() || !event())
        return false;
    player()->run("open");
    return true;
}

void EventShop::refresh()
{
    if (!event())
        return tellEventIsOver();
    showBalances();
    const std::vector<EventShopOffer> all = offers();
    // The lambda owns a copy of the offers, so a card that is filled after refresh() has returned
    // still finds its entry.
    m_shelves->show(all.size(), [all](EventShopCard& card, int index) { card.show(all[index]); });
}

void EventShop::showBalances()
{
    // A UI file may have fewer than five labels, and the missing ones are skipped. If the first
    // currency were 20, the label at index 2 would show currency 22.
    for (int i = 0; i < kMostCurrencies; ++i)
        if (m_balances[i])
            m_balances[i]->setString(balanceText(m_firstCurrency + i));
}

std::string EventShop::balanceText(int currency) const
{
    return make_string::formatNumber(
        payment::held(payment::eventCurrency(static_cast<EVENT_CURRENCY_TYPE>(currency), 0)));
}

Point EventShop::getHudPosition(int currency) const
{
    // With a first currency of 20, currency 22 gives index 2, while 19 gives -1. Whatever lies
    // outside the range or has no icon answers the origin.
    const int index = currency - m_firstCurrency;
    const Picture* icon = index >= 0 && index < kMostCurrencies ? m_currencies[index] : nullptr;
    // The icon's position is relative to its parent, so the parent has to convert it.
    return icon ? icon->parent()->toWorld(icon->position()) : Point{};
}

// Answers a copy, because the list it searches is gone when the call returns.
std::optional<EventShopOffer> EventShop::offerOf(int productId) const
{
    for (const EventShopOffer& offer : offers())
        if (offer.id == productId)
            return offer;
    return std::nullopt;
}

void EventShop::buy(int productId)
{
    EventInfo* running = event();
    if (!running)
        return tellEventIsOver();
    const auto offer = offerOf(productId);
    if (offer && refusesGrown(offer->product))
        return;
    // order() stands last because it sends: && stops at the first failed test, so nothing is sent
    // for an offer that is gone, sold out, without a price or too dear. Payment follows only when
    // it succeeds.
    if (offer && !offer->isSoldOut() && offer->hasPrice() && payment::isAffordable(offer->prices) &&
        order(*running, *offer)) {
        payment::pay(offer->prices);
        Stage::g_stage->showPacketLoading();
        Comm::instance()->flush(); // the player waits for it
    }
    // Also after a refusal, as the cards may show something outdated.
    refresh();
}

// --- The popup ---------------------------------------------------------------------------------------------

void EventShopBuyPopup::onUILoaded()
{
    on("buy", [this] { onBuy(); });
    on("cancel", [this] { close(); });
    on("close", [this] { close(); });
}

void EventShopBuyPopup::setObject(EventShop& shop, const EventShopOffer& offer)
{
    m_shop = &shop;
    // Kept to recognise the event in onBuy(); 0 when none is running.
    m_eventId = shop.event() ? shop.event()->eventId : 0;
    m_productId = offer.id;
    showProduct(offer.product, m_icon, m_resident, kFeet, m_name);
    // Comes after showProduct(), which is given the same label, so that the offer's own name wins.
    if (!offer.name.empty())
        m_name->setString(offer.name);
    showCount(*m_count, offer.product.value);
    showPrices(offer.prices);
}

bool EventShopBuyPopup::open()
{
    player()->run("open");
    return UILayerModal::open();
}

void EventShopBuyPopup::onBuy()
{
    // Closing before buying means that a second press finds the popup closed and buys nothing.
    // m_shop is weak, so it is empty when the shop has gone in the meantime.
    if (!isOpen() || !close() || !m_shop)
        return;
    const EventInfo* running = m_shop->event();
    if (running && running->eventId == m_eventId)
        m_shop->buy(m_productId);
    else
        tellEventIsOver();
}
