// Which rods a list shows, and in which order. Tool box, composing and shop each keep one, and the sort panel
// changes it.
#pragma once

#include "Tsuri/Core/TsuriItems.h"

struct RodInfo;

/// What the rods of a list are ordered by.
enum TSURI_ROD_SORT : int
{
    TSURI_ROD_SORT_NEW,
    TSURI_ROD_SORT_RARITY,
    TSURI_ROD_SORT_ATTACK,
    TSURI_ROD_SORT_CRITICAL,
    TSURI_ROD_SORT_LEVEL
};

struct RodOrder
{
    static constexpr int kAnyColor = -1;

    /// A rod for any water suits every kind of spot.
    bool admits(const RodInfo& rod) const;
    /// Whether a stands before b. Of equals neither does, so a stable sort keeps their order.
    bool isBefore(const TsuriRod& a, const TsuriRod& b) const;

    int spotType = 0; ///< a TSURI_WATER; 0 for all
    int colorId = kAnyColor;
    int sortType = TSURI_ROD_SORT_NEW;
    bool ascending = false;
};
