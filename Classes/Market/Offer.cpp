/*
 * Count and price move together within limits: at most ten pieces or the stock, and a price from 1
 * up to a ceiling that grows with the count.
 */
#include "Market/Offer.h"

#include "Data/Item.h"

#include <algorithm>
#include <limits>

namespace {

constexpr int kMostInABox = 10;

int asPrice(std::int64_t coins)
{
    return static_cast<int>(std::clamp<std::int64_t>(coins, 1, std::numeric_limits<int>::max()));
}

std::int64_t stepAfter(float heldSeconds)
{
    return heldSeconds < 1 ? 1 : heldSeconds < 3 ? 10 : 100;
}

} // namespace

// Half the stock, rounded up: 7 gives 4, while 30 gives 10.
Offer::Offer(const Item& item, int stock)
    : m_itemId(item.id),
      m_most(std::min(stock, kMostInABox)),
      m_usualPrice(item.marketPriceDefault),
      m_ceilingOfTen(item.marketPriceMax),
      m_count(std::min(stock - stock / 2, kMostInABox)),
      m_price(asPrice(m_count * m_usualPrice))
{
}

int Offer::ceiling() const
{
    // Multiplied before dividing, to lose less: 3 pieces at 255 for ten give 76.
    return asPrice(m_count * m_ceilingOfTen / kMostInABox);
}

void Offer::add()
{
    if (!canAdd())
        return;
    ++m_count;
    m_price = asPrice(m_price + m_usualPrice);
}

void Offer::remove()
{
    if (!canRemove())
        return;
    --m_count;
    // The ceiling sinks too: at 200 for ten and a usual price of 10, 3 pieces for 60 become 2 for
    // 40, not 50.
    m_price = std::min(ceiling(), asPrice(m_price - m_usualPrice));
}

void Offer::raise(float heldSeconds)
{
    if (canRaise())
        m_price = std::min(ceiling(), asPrice(m_price + stepAfter(heldSeconds)));
}

void Offer::lower(float heldSeconds)
{
    if (canLower())
        m_price = asPrice(m_price - stepAfter(heldSeconds));
}
