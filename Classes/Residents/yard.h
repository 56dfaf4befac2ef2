// The map as residents see it, and the yard before the house, where they turn up.
#pragma once

#include "Farm/farmMap.h"
#include "Map/MapLayer.h"
#include "Map/TiledMap.h"

namespace yard {

using Tile = TileList::value_type;

/// Where they stand after a login, in their order. The house of our map lies 12 columns and 40 rows from
/// where these count.
constexpr Tile at(int x, int y)
{
    return {x + 12, y + 40};
}
inline constexpr Tile kStartTiles[] = {at(14, 41), at(13, 41), at(15, 43), at(14, 43), at(16, 43),
                                       at(13, 38), at(13, 36), at(13, 40), at(13, 43), at(15, 44),
                                       at(15, 45), at(16, 45), at(12, 39), at(17, 43), at(12, 37)};
inline constexpr Tile kMiddle = at(14, 41);
inline constexpr Tile kBesideMiddle = at(14, 40);

inline Tile whole(Point point)
{
    return {static_cast<int>(point.x), static_cast<int>(point.y)};
}

inline Point point(Tile tile)
{
    return {static_cast<float>(tile.first), static_cast<float>(tile.second)};
}

inline bool isFree(Tile tile)
{
    return farmMap() && farmMap()->isAllowableTilePos(kResidentMask, tile.first, tile.second);
}

} // namespace yard
