// Whether things on a map are in each other's way.
#pragma once

#include "Map/PlacedObject.h"

#include <algorithm>
#include <vector>

namespace placement {

/// The stand-in for an object that is being replaced has that one's id.
bool isSame(const PlacedObject& object, const PlacedObject& other);
/// What it covers where it is now.
TileList tilesOf(const PlacedObject& object);
/// Columns and rows that hold all the tiles.
Rect reachOf(const PlacedObject& object);
Rect reachOf(const TileList& tiles);
bool coversAny(const PlacedObject& object, const TileList& tiles);

/// Whether an object that counts covers one of the tiles. Only the few that are near are looked at closely.
template <class Object, class Counts>
bool isCovered(const std::vector<Object*>& objects, const TileList& tiles, Counts counts)
{
    if (tiles.empty())
        return false;
    const Rect reach = reachOf(tiles);
    return std::ranges::any_of(objects, [&](const Object* object) {
        return reachOf(*object).intersects(reach) && counts(*object) && coversAny(*object, tiles);
    });
}

} // namespace placement
