// How many of an item the player is about to list, and for how many coins in all.
#pragma once

#include <cstdint>

class Item;

class Offer
{
public:
    /// Of nothing: no step can be taken.
    Offer() = default;
    /// About half of the stock, at the usual price.
    Offer(const Item& item, int stock);

    int itemId() const { return m_itemId; }
    int count() const { return m_count; }
    int price() const { return m_price; }

    bool canAdd() const { return m_count < m_most; }
    bool canRemove() const { return m_count > 1; }
    bool canRaise() const { return m_count > 0 && m_price != ceiling(); }
    bool canLower() const { return m_price > 1; }

    // The price follows the count.
    void add();
    void remove();
    /// The longer a button is held, the larger its step.
    void raise(float heldSeconds);
    void lower(float heldSeconds);

private:
    int ceiling() const;

    int m_itemId = 0;
    int m_most = 0;
    std::int64_t m_usualPrice = 0;
    std::int64_t m_ceilingOfTen = 0;
    int m_count = 0;
    int m_price = 0;
};
