// The stage: moving an object, and popups beside objects.
#include "Farm/Stage.h"

#include "Data/Item.h"
#include "Map/MapLayer.h"
#include "MapObjects/MapObject.h"
#include "engine/Log.h"

#include <algorithm>

Point Stage::adjustUIAndMapPos(UILayerModaless*, Point)
{
    PENDING("placing: Stage::adjustUIAndMapPos");
    return {};
}

Point Stage::adjustUIAndMapPos(UILayerModaless*, MapObject*)
{
    PENDING("placing: Stage::adjustUIAndMapPos");
    return {};
}

Point Stage::adjustResidentUIAndMapPos(UILayerModaless*, Resident*)
{
    PENDING("placing: Stage::adjustResidentUIAndMapPos");
    return {};
}

void Stage::openMapObjectEditUI(MapObject*)
{
    PENDING("placing: Stage::openMapObjectEditUI");
}

void Stage::openObjectSignUI(MapObject*)
{
    PENDING("placing: Stage::openObjectSignUI");
}

void Stage::moveMapObjectEditUI(MapObject*, bool)
{
    PENDING("placing: Stage::moveMapObjectEditUI");
}

void Stage::closeMapObjectEditUI()
{
    PENDING("placing: Stage::closeMapObjectEditUI");
}

void Stage::revertEditedObject()
{
    PENDING("placing: MapObject::revertMovable of the object in the open MapObjectEditUI");
}

bool Stage::isMapObjectEditUIVisible() const
{
    PENDING("placing: Stage::isMapObjectEditUIVisible");
    return false;
}

bool Stage::isMapObjectEditUIFocused() const
{
    PENDING("placing: Stage::isMapObjectEditUIFocused");
    return false;
}

void Stage::showMapObjectEditProgress(MapObject*, Callback, bool)
{
    PENDING("placing: Stage::showMapObjectEditProgress");
}

bool Stage::isMapObjectEditProgressShowing() const
{
    PENDING("placing: Stage::isMapObjectEditProgressShowing");
    return false;
}

void Stage::hideMapObjectEditProgress(MapObject*)
{
    PENDING("placing: Stage::hideMapObjectEditProgress");
}

void Stage::replaceFocusedLayer(LayerTouch*, LayerTouch*)
{
    PENDING("placing: Stage::replaceFocusedLayer");
}

bool Stage::refreshTouchedTilePos(Point)
{
    PENDING("placing: Stage::refreshTouchedTilePos");
    return false;
}

bool Stage::isPlantedCrop(int itemId) const
{
    const auto isCrop = [=](const Item* item) { return item && item->id == itemId; };
    return m_mapLayer && std::ranges::any_of(m_mapLayer->m_fieldList, [&](MapObject* field) {
        return isCrop(field->getMakingItem()) || isCrop(field->getCompletedItem());
    });
}
