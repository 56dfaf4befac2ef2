// Price lists. Inventory/Payment.h pays them.
#pragma once

#include "Data/Reward.h"

#include <vector>

struct ObjectPrice : Price
{
    int objectCountMin = 0; ///< owned copies from which it counts, with the rule BY_COUNT
    int objectCountMax = 0;
    int increase = 0; ///< more for each owned copy, with the rule INCREASE
};

using PriceList = std::vector<ObjectPrice>;

/// Something with a price, as the dialog that pays a shortfall in gems sees it.
class ObjectPriceInterface
{
public:
    virtual ~ObjectPriceInterface() = default;
    /// What the player lacks for buying it, or for removing it.
    virtual PriceList getInsufficientPrices(bool forDelete) const = 0;
};
