/*
 * Lets the player choose how many pieces of an offer to buy and shows his balance before and
 * after. setItem() has to come before open(): it remembers the offer's number, fills the labels
 * and starts with one piece. The count buttons go through setCount(), and purchase() hands the
 * chosen count to order(). The offer is looked up again at each of these steps, and without it no
 * count is changed and nothing is ordered.
 */
#include "Shops/ExchangePopup.h"

#include "Base/make_string.h"
#include "Inventory/Payment.h"
#include "Modes/StageInterface.h"
#include "Shops/productLook.h"

namespace {

constexpr Point kFeet{0, -30};

ObjectPrice priceOf(const EventShopOffer& offer, int count)
{
    // Works on a copy, so the offer keeps its price for one piece: 30 each makes 120 for four.
    // Only the first price counts, so there must be one.
    ObjectPrice price = offer.prices.front();
    price.value *= count;
    return price;
}

} // namespace

ExchangePopup::ExchangePopup(const Names& names)
    : m_price(this, names.price), m_before(this, names.before), m_after(this, names.after)
{
}

void ExchangePopup::onUILoaded()
{
    on("onBuy", [this] { purchase(); });
    on("onCancel", [this] { close(); });
    on("onOk", [this] { close(); });
    on("onCountAdd", [this] { setCount(m_chosen + 1); });
    on("onCountSub", [this] { setCount(m_chosen - 1); });
}

bool ExchangePopup::open()
{
    const auto offer = offerOf(m_shopId);
    // Judged by the price of one piece, the count that setItem() starts with.
    player()->run(offer && payment::isAffordable(offer->prices) ? "open_enough" : "open_not_enough");
    return UILayerModal::open();
}

void ExchangePopup::setItem(int shopId)
{
    m_shopId = shopId;
    const auto offer = offerOf(shopId);
    if (!offer)
        return;
    showProduct(offer->product, m_image, m_resident, kFeet, m_itemName);
    if (!offer->name.empty())
        m_itemName->setString(offer->name);
    m_pack->setVisible(offer->product.value > 1); // one goes without saying
    m_pack->setString("x" + std::to_string(offer->product.value));
    m_bought->setString(make_string::format("%d/%d", offer->boughtCount, offer->limitCount));
    m_price->setString(std::to_string(offer->prices.front().value));
    setCount(1);
}

void ExchangePopup::setCount(int count)
{
    const auto offer = offerOf(m_shopId);
    if (!offer)
        return;
    const int held = payment::held(offer->prices.front());
    const int left = held - priceOf(*offer, count).value;
    m_chosen = count;
    m_count->setString(std::to_string(count));
    m_before->setString(make_string::formatNumber(held));
    m_after->setString(make_string::formatNumber(left));
    m_sub->setEnabled(count > 1);
    // One more piece must fit both the limit and the balance. With 100 held at 30 each, two pieces
    // leave 40 and a third is possible; three leave 10, and the button goes off. With 2 of 5
    // already bought, it goes off at 3 whatever is left.
    m_add->setEnabled(offer->boughtCount + count < offer->limitCount && left >= offer->prices.front().value);
}

void ExchangePopup::purchase()
{
    const auto offer = offerOf(m_shopId);
    StageInterface* stage = StageInterface::m_instance;
    // The whole count is checked against the balance of this moment, which may have changed since
    // setCount(). While packet loading is visible, a press is ignored.
    if (offer && stage && !stage->isPacketLoadingVisible() &&
        payment::isAffordable({priceOf(*offer, m_chosen)}))
        order(m_shopId, m_chosen);
}
