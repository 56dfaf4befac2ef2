/*
 * Turns a tile counted from the farmhouse into one on the map, even where there is no map or house
 * yet.
 */
#include "Residents/yard.h"

#include "MapObjects/MapObject.h"

namespace {
constexpr yard::Tile kHouse{13, 37}; // on a farm that has none
}

yard::Tile yard::at(Tile fromHouse)
{
    const MapObject* house = farmMap() ? farmMap()->m_house : nullptr;
    // With the fallback house, {1, 4} becomes {14, 41}.
    const Tile from = house ? whole(house->tilePos()) : kHouse;
    return {from.first + fromHouse.first, from.second + fromHouse.second};
}
