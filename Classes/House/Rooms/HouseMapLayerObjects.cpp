// A room: things come and go, and are found again.
#include "House/Rooms/HouseMapLayer.h"
#include "House/Rooms/HouseMapObject.h"
#include "engine/Log.h"

HouseMapObject* HouseMapLayer::addMapObject(const HouseObject*)
{
    return PENDING("house: HouseMapLayer::addMapObject"), nullptr;
}

HouseMapObject* HouseMapLayer::addMapObject(bool, const HouseObject*, Point, AfterMove)
{
    return PENDING("house: HouseMapLayer::addMapObject"), nullptr;
}

Point HouseMapLayer::getNearCoords(const char*, Point mapPoint, Size) const
{
    return PENDING("house: HouseMapLayer::getNearCoords"), tileUnder(mapPoint);
}

void HouseMapLayer::removeMapObject(HouseMapObject*)
{
    PENDING("house: HouseMapLayer::removeMapObject");
}

void HouseMapLayer::removeAllObject()
{
    PENDING("house: HouseMapLayer::removeAllObject");
}

void HouseMapLayer::serialize(Json::Value&) const
{
    PENDING("house: HouseMapLayer::serialize");
}

void HouseMapLayer::deserialize(const Json::Value&)
{
    PENDING("house: HouseMapLayer::deserialize");
}

HouseMapObject* HouseMapLayer::getMapObject(std::int64_t) const
{
    return PENDING("house: HouseMapLayer::getMapObject"), nullptr;
}

bool HouseMapLayer::getObjectNode(int, HouseMapObject*&) const
{
    return PENDING("house: HouseMapLayer::getObjectNode"), false;
}

int HouseMapLayer::getMapObjectCount(const std::string&) const
{
    return PENDING("house: HouseMapLayer::getMapObjectCount"), 0;
}

int HouseMapLayer::getMapObjectCount(int) const
{
    return PENDING("house: HouseMapLayer::getMapObjectCount"), 0;
}
