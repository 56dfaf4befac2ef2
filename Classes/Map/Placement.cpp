/*
 * Compares the tiles that objects cover with a list of tiles. The two reachOf() give rough
 * rectangles, by which isCovered() drops distant objects before coversAny() compares tile by tile.
 */
#include "Map/Placement.h"

#include "Base/ScreenLog.h"
#include "Map/MapView.h"

namespace placement {

bool isSame(const PlacedObject& object, const PlacedObject& other)
{
    // An id of 0 is no id: then only the very same object counts.
    return other.clientActionId() != 0 ? other.clientActionId() == object.clientActionId()
                                       : &other == &object;
}

TileList tilesOf(const PlacedObject& object)
{
    return MapView::tileArrayAt(object.tilePos(), object.footprint());
}

Rect reachOf(const PlacedObject& object)
{
    // A 2x2 object on tile (10, 20) gets columns 8 to 12 and rows 20 to 24.
    const auto [width, height] = object.footprint();
    return {object.tilePos() - Point{height / 2 + 1, 0}, {(width + height) / 2 + 2, width + height}};
}

Rect reachOf(const TileList& tiles)
{
    // The list must not be empty, for minmax has no answer then; isCovered() returns before that.
    const auto [left, right] = std::ranges::minmax(tiles, {}, &TileList::value_type::first);
    const auto [top, bottom] = std::ranges::minmax(tiles, {}, &TileList::value_type::second);
    return {static_cast<float>(left.first), static_cast<float>(top.second),
            static_cast<float>(right.first - left.first), static_cast<float>(bottom.second - top.second)};
}

bool coversAny(const PlacedObject& object, const TileList& tiles)
{
    const TileList covered = tilesOf(object);
    const auto found = std::ranges::find_first_of(covered, tiles);
    if (found == covered.end())
        return false;
    ScreenLog::instance()->trace("foundPos %d, %d", found->first, found->second);
    return true;
}

} // namespace placement
