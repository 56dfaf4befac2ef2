// One kind of thing that stands on the farm: field, animal, building, tree, decoration, house exterior …
#pragma once

#include "Data/Reward.h"

#include <compare>
#include <limits>
#include <string>
#include <utility>
#include <vector>

class Item;

struct ObjectPrice : Price
{
    int objectCountMin = 0; ///< owned copies from which it counts, with the rule BY_COUNT
    int objectCountMax = 0;
    int increase = 0; ///< more for each owned copy, with the rule INCREASE
};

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

class Object
{
public:
    enum PRICE_RULE : int
    {
        NO_RULE = 0,
        BY_COUNT = 1, ///< each price holds for a range of owned copies
        INCREASE = 2, ///< each price grows with the owned copies
        STATIC = 3
    };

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
    std::vector<ObjectPrice> makePrices;
    std::vector<ObjectPrice> deletePrices;
    std::vector<ResidentSlotPrice> residentSlotPrices; ///< by slot count

    std::vector<Item*> madeItems;      ///< by unlock level
    std::vector<ObjectUnlock> unlocks; ///< sorted

    int masteryId = 0;
    int masteryGrade = 0; ///< changes while playing
    int ribbonCount = 0;  ///< changes while playing
};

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
    int objectId = 0;
    std::vector<std::pair<int, std::string>> images; ///< sign id, file
};
