#include "Residents/yard.h"

#include "House/Rooms/House.h"

yard::Tile yard::at(Tile fromHouse)
{
    Tile house{13, 37}; // on a farm that has none
    if (const MapLayer* map = farmMap())
        for (const MapObject* object : map->getMapObjects())
            if (dynamic_cast<const House*>(object))
                house = whole(object->tilePos());
    return {house.first + fromHouse.first, house.second + fromHouse.second};
}
