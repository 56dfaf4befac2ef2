/*
 * Filters the player's rods by colour and water and returns the instance ids of the rest, sorted
 * by one property. Each rod is weighed once before sorting, so the sort compares plain numbers and
 * the rods themselves stay untouched.
 */
#include "Tsuri/Gear/RodOrder.h"

#include "Tsuri/Core/TsuriItems.h"
#include "Tsuri/Core/TsuriMgr.h"

#include <algorithm>
#include <cstdint>
#include <functional>
#include <utility>

namespace {

/// What the rods are sorted by.
std::int64_t weightOf(const TsuriRod& rod, const RodInfo& kind, int sortType)
{
    switch (sortType) {
    case TSURI_SORT_NEW:
        return rod.create_time;
    case TSURI_SORT_RARITY:
        return kind.rank_id;
    case TSURI_SORT_ATTACK:
        return kind.attackAt(rod.level);
    case TSURI_SORT_CRITICAL:
        return kind.criticalAt(rod.level);
    case TSURI_SORT_LEVEL:
        return rod.level;
    default:
        // With an unknown sort type all rods weigh the same, and the stable sort leaves them in
        // the order they came in.
        return 0;
    }
}

} // namespace

bool RodOrder::admits(const RodInfo& kind) const
{
    const bool hasColor = colorId == kAllColors || kind.color_id == colorId;
    const bool isForWater =
        spotType == TSURI_WATER_ANY || kind.area_code == TSURI_WATER_ANY || kind.area_code == spotType;
    return hasColor && isForWater;
}

std::vector<int> RodOrder::listed(const std::vector<TsuriRod>& rods) const
{
    std::vector<std::pair<std::int64_t, int>> weighed;
    // Rods without a RodInfo are left out as well, since they can be neither filtered nor weighed.
    for (const TsuriRod& rod : rods)
        if (const RodInfo* kind = TsuriMgr::instance()->getRodInfo(rod.rod_id); kind && admits(*kind))
            weighed.emplace_back(weightOf(rod, *kind, sortType), rod.instance_id);
    const auto weight = [](const auto& entry) { return entry.first; };
    // Stable both ways, so equal rods keep their given order: attacks 50, 70, 50 of rods 1, 2, 3
    // give 2, 1, 3 when descending. Reversing an ascending list would give 2, 3, 1.
    if (ascend)
        std::ranges::stable_sort(weighed, std::less(), weight);
    else
        std::ranges::stable_sort(weighed, std::greater(), weight);

    std::vector<int> ids;
    ids.reserve(weighed.size());
    for (const auto& [sortedBy, id] : weighed)
        ids.push_back(id);
    return ids;
}
