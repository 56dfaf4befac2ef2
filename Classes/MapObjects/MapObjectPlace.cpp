#include "MapObjects/MapObject.h"
#include "engine/Log.h"

void MapObject::onPlaced()
{
    refreshTiles();
    if (m_regTime != 0)
        return;
    PENDING("placing: MapObject::onPlaced of a new object");
}

void MapObject::objectPurchased(bool)
{
    PENDING("placing: MapObject::objectPurchased");
}

void MapObject::showPriceInput()
{
    PENDING("placing: MapObject::showPriceInput");
}

bool MapObject::checkStillOnSale()
{
    return PENDING("placing: MapObject::checkStillOnSale"), true;
}
