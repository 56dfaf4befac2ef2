// What the master data must know of the player: the shop lists things by level, and some only while he has
// one.
#pragma once

#include "Data/Item.h"

struct ObjectCount
{
    int mapped = 0;   ///< stand on the map
    int mappable = 0; ///< wait in the store to be placed
    int max = 0;      ///< that the player may own
};

/// This one has nothing yet. The wallet puts itself in its place.
class PlayerState
{
public:
    virtual ~PlayerState() = default;

    virtual int getLevel() const { return 0; }
    virtual int getStoreGrade(Item::INVENTORY_TYPE) const { return 0; }
    virtual ObjectCount getObjectCount(int /*objectId*/) const { return {}; }
};
