// A room: where things may stand, and where people walk.
#include "House/Rooms/HouseMapLayer.h"
#include "House/Rooms/HouseMapObject.h"
#include "engine/Log.h"

bool HouseMapLayer::isFloorTypeObject(const HouseObject*)
{
    return PENDING("house: HouseMapLayer::isFloorTypeObject"), false;
}

bool HouseMapLayer::isWallTypeObject(const HouseObject*)
{
    return PENDING("house: HouseMapLayer::isWallTypeObject"), false;
}

bool HouseMapLayer::isFloor(const HouseObject*)
{
    return PENDING("house: HouseMapLayer::isFloor"), false;
}

bool HouseMapLayer::isWall(const HouseObject*)
{
    return PENDING("house: HouseMapLayer::isWall"), false;
}

bool HouseMapLayer::isEnablePos(const HouseMapObject*) const
{
    return PENDING("house: HouseMapLayer::isEnablePos"), false;
}

bool HouseMapLayer::isEnablePosOnLayer(const char*, Point, Size) const
{
    return PENDING("house: HouseMapLayer::isEnablePosOnLayer"), false;
}

bool HouseMapLayer::isIntersectCoordsWithOthers(const TileList&, const HouseMapObject*, bool, bool,
                                                bool) const
{
    return PENDING("house: HouseMapLayer::isIntersectCoordsWithOthers"), false;
}

bool HouseMapLayer::isAllowableTilePos(const char*, int, int, const HouseMapObject*) const
{
    return PENDING("house: HouseMapLayer::isAllowableTilePos"), false;
}

Point HouseMapLayer::getTopTile(const char*) const
{
    return PENDING("house: HouseMapLayer::getTopTile"), Point();
}

bool HouseMapLayer::isWalkable(const char* layerName, int x, int y) const
{
    return isAllowableTilePos(layerName, x, y, nullptr);
}

void HouseMapLayer::buildTerrain(PathFinder&) const
{
    PENDING("house: HouseMapLayer::buildTerrain");
}
