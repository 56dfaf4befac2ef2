// One kind of thing that stands on the farm: field, animal, building, tree, decoration, house exterior …
#pragma once

#include "Data/ObjectPrice.h"

#include <compare>
#include <limits>
#include <string>
#include <utility>
#include <vector>

class Item;

/// What it costs to give a building this many places for workers.
struct ResidentSlotPrice
{
    int slotCount = 0;
    Price price;
};

/// A player of this level may own so many more.
struct ObjectUnlock
{
    int level = 0;
    int count = 0;

    auto operator<=>(const ObjectUnlock&) const = default;
};

class Object : public ObjectPriceInterface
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

    /// The code where no text names it.
    std::string getName() const;
    const std::string& getDescription() const;
    /// By slot count. Those of an event's building come from the event that runs.
    const std::vector<ResidentSlotPrice>& getResidentSlotPrices() const;
    int getMinResidentSlotCount() const;
    int getMaxResidentSlotCount() const;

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
    std::string type;   ///< "FIELD", "ANIMAL", "BUILDING" …
    int parentObjectId = 0;
    bool visible = false;
    int openExp = 0;
    int buildTime = 0; ///< seconds
    int slotMin = 0;
    int slotMax = 0;
    int orderSeq = std::numeric_limits<int>::max() - 1;
    int setCategoryId = 0;
    int flashGem = 0;
    int deleteExp = 0;

    int priceSlotId = 0;
    PRICE_RULE makePriceRule = NO_RULE;
    PRICE_RULE deletePriceRule = NO_RULE;
    PriceList makePrices;
    PriceList deletePrices;
    std::vector<ResidentSlotPrice> residentSlotPrices; ///< of the base file; see getResidentSlotPrices()

    std::vector<Item*> madeItems;      ///< by unlock level
    std::vector<ObjectUnlock> unlocks; ///< sorted

    int masteryId = 0;
    int masteryGrade = 0;     ///< changes while playing
    int ribbonCount = 0;      ///< changes while playing
    int signId = 0;           ///< what a sign of this kind shows; changes while playing
    bool isNewOnShop = false; ///< changes while playing
};

/// A row of a price table. One of an unknown type is logged, and has no kind and no id.
ObjectPrice readObjectPrice(const Json::Value& row);

/// One grade of the farm house.
struct HouseGradeInfo
{
    int grade = 0;
    Price price;
    int slotCount = 0; ///< residents who can live there
    int unlockLevel = 0;
};

struct SignInfo
{
    /// The first one for an unknown id. There must be one.
    const std::string& getImageName(int signId) const;

    int objectId = 0;
    std::vector<std::pair<int, std::string>> images; ///< sign id, file
};
