// A room: its floor and its two walls.
#include "House/Rooms/HouseMapLayer.h"
#include "House/Rooms/HouseMapObject.h"
#include "engine/Log.h"

bool HouseMapLayer::placeFloor(const HouseObject*, bool)
{
    return PENDING("house: HouseMapLayer::placeFloor"), false;
}

bool HouseMapLayer::placeWall(const HouseObject*, bool)
{
    return PENDING("house: HouseMapLayer::placeWall"), false;
}

bool HouseMapLayer::placeExFloor(const HouseObject*)
{
    return PENDING("house: HouseMapLayer::placeExFloor"), false;
}
