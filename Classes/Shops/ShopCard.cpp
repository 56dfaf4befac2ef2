/*
 * Draws one shop card from an offer: picture, mark, and the one node that fits its state. The
 * state then steers showPressed, which leaves unavailable cards alone.
 */
#include "Shops/ShopCard.h"

#include "Base/ScreenLog.h"
#include "Base/make_string.h"
#include "Data/ObjectKind.h"
#include "Hud/IconUtil.h"

namespace {

constexpr float kAmountX = 8;
constexpr float kIconToAmount = 10;

} // namespace

void ShopCard::showOffer(const ObjectKind& kind, const Offer& offer)
{
    // The state is set first because isAvailable, used below, reads it.
    m_state = offer.state;
    m_image->setVisible(m_image->swapPicture(kind.code + "_icon.png"));
    m_newMark->show(offer.isNew && isAvailable());
    m_lockNode->setVisible(m_state == State::Locked);
    m_priceNode->setVisible(m_state == State::ForSale);
    m_stockNode->setVisible(m_state == State::Stocked);
    m_unlockLevel->setString(make_string::format("Lv.%d", offer.unlockLevel));
    m_stockCount->setString(make_string::format("x%d", offer.stored));

    if (m_state == State::ForSale)
        showPrices(kind);
    // An available card starts in its resting look; the others play a sequence that a touch does
    // not replace.
    if (isAvailable())
        showPressed(false);
    else
        Player::of(this)->run(m_state == State::Locked ? "locked" : "soldout");
}

void ShopCard::showPrices(const ObjectKind& kind)
{
    const PriceList prices = kind.getNextObjectPrices(false);
    if (prices.size() > kPriceSlots)
        logError("Object price can't be over 4 types.");
    // All four slots are visited, so a reused card hides what it no longer needs: two prices fill
    // slots 0 and 1 and hide 2 and 3. A fifth price is logged and left out.
    for (std::size_t slot = 0; slot < kPriceSlots; ++slot) {
        Picture* icon = m_priceIcons[slot];
        Label* amount = m_prices[slot];
        icon->setVisible(false);
        amount->setVisible(slot < prices.size());
        if (slot >= prices.size())
            continue;
        IconUtil::showPrice(icon, prices[slot], true);
        amount->setString(std::to_string(prices[slot].value));
        amount->setPosition(kAmountX, amount->position().y);
        // The width is known only after the text is set; an amount 40 wide puts the icon at 8 - 20
        // - 10 = -22.
        icon->setPosition(kAmountX - amount->size().width / 2 - kIconToAmount, icon->position().y);
    }
}

void ShopCard::showPressed(bool pressed)
{
    if (isAvailable())
        Player::of(this)->run(pressed ? "select" : restingLook());
}
