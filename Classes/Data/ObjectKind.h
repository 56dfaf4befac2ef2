// One kind of thing that the player buys and sets up, on his farm or in his house, and what a copy costs.
#pragma once

#include "Data/Currency.h"
#include "Data/ObjectPrice.h"

#include <compare>
#include <string>
#include <vector>

/// A player of this level may own so many more.
struct ObjectUnlock
{
    int level = 0;
    int count = 0;

    auto operator<=>(const ObjectUnlock&) const = default;
};

class ObjectKind : public ObjectPriceInterface
{
public:
    enum PRICE_RULE : int
    {
        NO_RULE = 0,
        BY_COUNT = 1, ///< each price holds for a range of owned copies
        INCREASE = 2, ///< each price grows with the owned copies
        STATIC = 3
    };

    /// "COUNT", "INCREASE" or "STATIC".
    static PRICE_RULE toPriceRule(const std::string& text);

    // --- What it costs (Inventory/ObjectPrices.cpp) --------------------------------------------------------
    // Prices depend on how many the player owns. With forDelete they are those of removing it.

    /// Of the last copy that the player got.
    PriceList getCurrentObjectPrices(bool forDelete) const;
    /// What the operations below ask about and take.
    PriceList getNextObjectPrices(bool forDelete) const;
    /// False when it has prices but none for the next copy, which then is not for sale.
    bool hasNextPrice(bool forDelete) const;
    bool isEnoughPrices(bool forDelete) const;
    bool isPriceHasGem(bool forDelete) const;
    PriceList getInsufficientPrices(bool forDelete) const override;
    /// Takes the whole price, or nothing.
    bool purchase(bool forDelete) const;
    /// Takes what the player has of it, after gems have paid the rest.
    void decreaseExistingPrices(bool forDelete) const;

    int id = 0;
    std::string code;   ///< its icon is the code and "_icon.png"
    std::string uiFile; ///< base name
    std::string type;   ///< "FIELD", "ANIMAL" …, in the house "HOUSE_TILE", "HOUSE_WALL_DECO" …
    int parentObjectId = 0;
    bool visible = false; ///< in the shop
    PRICE_RULE makePriceRule = NO_RULE;
    PRICE_RULE deletePriceRule = NO_RULE;
    PriceList makePrices;
    PriceList deletePrices;
    std::vector<ObjectUnlock> unlocks; ///< sorted

protected:
    /// By what a price is found.
    struct Copies
    {
        int copy;  ///< the one that is priced, with the rule BY_COUNT
        int owned; ///< that count with the rule INCREASE
    };
    virtual Copies currentCopies() const = 0;
    virtual Copies nextCopies() const = 0;
    /// To the analytics, just before it is taken.
    virtual void reportPayment(CURRENCY_TYPE currency, int amount) const = 0;

private:
    PriceList pricesOf(bool forDelete, Copies copies, const char* caller) const;
};
