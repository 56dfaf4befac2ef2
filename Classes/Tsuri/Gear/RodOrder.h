// Which rods a list shows, and in which order. Tool box, composing and shop each remember their own choice.
#pragma once

#include <vector>

struct RodInfo;
struct TsuriRod;

enum TSURI_ROD_SORT : int
{
    TSURI_SORT_NEW,
    TSURI_SORT_RARITY,
    TSURI_SORT_ATTACK,
    TSURI_SORT_CRITICAL,
    TSURI_SORT_LEVEL
};

struct RodOrder
{
    static constexpr int kAllColors = -1;

    /// A rod for all waters passes for each of them.
    bool admits(const RodInfo& kind) const;
    /// The instance ids of those that it admits. Equal ones keep their order; rods without master data are
    /// left out.
    std::vector<int> listed(const std::vector<TsuriRod>& rods) const;

    int spotType = 0; ///< a TSURI_WATER; 0: all
    int colorId = kAllColors;
    int sortType = TSURI_SORT_NEW;
    bool ascend = false;
};
