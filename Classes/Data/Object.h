// One kind of thing that stands on the farm: field, animal, building, tree, decoration, house exterior …
#pragma once

#include "Data/ObjectKind.h"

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

class Object : public ObjectKind
{
public:
    /// The code where no text names it.
    std::string getName() const;
    const std::string& getDescription() const;
    /// By slot count. Those of an event's building come from the event that runs.
    const std::vector<ResidentSlotPrice>& getResidentSlotPrices() const;
    int getMinResidentSlotCount() const;
    int getMaxResidentSlotCount() const;

    int openExp = 0;
    int buildTime = 0; ///< seconds
    int slotMin = 0;
    int slotMax = 0;
    int orderSeq = std::numeric_limits<int>::max() - 1;
    int setCategoryId = 0;
    int flashGem = 0;
    int deleteExp = 0;

    int priceSlotId = 0;
    std::vector<ResidentSlotPrice> residentSlotPrices; ///< of the base file; see getResidentSlotPrices()

    std::vector<Item*> madeItems; ///< by unlock level

    int masteryId = 0;
    int masteryGrade = 0;     ///< changes while playing
    int ribbonCount = 0;      ///< changes while playing
    int signId = 0;           ///< what a sign of this kind shows; changes while playing
    bool isNewOnShop = false; ///< changes while playing

private:
    Copies currentCopies() const override;
    Copies nextCopies() const override;
    void reportPayment(CURRENCY_TYPE currency, int amount) const override;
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
