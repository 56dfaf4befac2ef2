/*
 * Decides which rods a list shows and in what order: admits holds a rod's info against the wanted
 * colour and water, while isBefore compares two owned rods by a single 64-bit key that keyOf picks
 * by sort type.
 */
#include "Tsuri/Core/RodOrder.h"

#include "Tsuri/Core/TsuriMgr.h"

namespace {

std::int64_t keyOf(const TsuriRod& rod, int sortType)
{
    if (sortType == TSURI_ROD_SORT_NEW)
        return rod.create_time;
    if (sortType == TSURI_ROD_SORT_LEVEL)
        return rod.level;
    const RodInfo* info = TsuriMgr::instance()->getRodInfo(rod.rod_id);
    // Rods without info all get key 0 here, so they count as equals instead of stopping the sort.
    if (!info)
        return 0;
    switch (sortType) {
    case TSURI_ROD_SORT_RARITY:
        return info->rank_id;
    case TSURI_ROD_SORT_ATTACK:
        return info->attackAt(rod.level);
    case TSURI_ROD_SORT_CRITICAL:
        return info->criticalAt(rod.level);
    default:
        return 0;
    }
}

} // namespace

bool RodOrder::admits(const RodInfo& rod) const
{
    return (colorId == kAnyColor || colorId == rod.color_id) &&
           (spotType == TSURI_WATER_ANY || rod.area_code == TSURI_WATER_ANY || rod.area_code == spotType);
}

bool RodOrder::isBefore(const TsuriRod& a, const TsuriRod& b) const
{
    const std::int64_t keyOfA = keyOf(a, sortType);
    const std::int64_t keyOfB = keyOf(b, sortType);
    return ascending ? keyOfA < keyOfB : keyOfA > keyOfB;
}
