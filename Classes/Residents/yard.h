// The map as residents see it, and the yard before the house, where they turn up.
#pragma once

#include "Farm/farmMap.h"
#include "Map/MapLayer.h"
#include "Map/TiledMap.h"

namespace yard {

using Tile = TileList::value_type;

/// Counted from the farmhouse: where they stand after a login, in their order, and where they come out.
inline constexpr Tile kStartTiles[] = {{1, 4}, {0, 4}, {2, 6}, {1, 6}, {3, 6},  {0, 1}, {0, -1}, {0, 3},
                                       {0, 6}, {2, 7}, {2, 8}, {3, 8}, {-1, 2}, {4, 6}, {-1, 0}};
inline constexpr Tile kMiddle{1, 4};
inline constexpr Tile kBesideMiddle{1, 3};

/// On the map.
Tile at(Tile fromHouse);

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
