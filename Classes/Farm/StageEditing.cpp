// The stage: moving an object, and popups beside objects.
#include "Farm/Stage.h"

#include "Base/ScreenLog.h"
#include "Data/Item.h"
#include "Map/MapLayer.h"
#include "MapObjects/MapObject.h"
#include "Residents/Resident.h"
#include "Toolkit/UILayerModaless.h"
#include "engine/Log.h"
#include "engine/View.h"

#include <algorithm>

namespace {

constexpr float kPopupBelowTop = 50;

/// The tile under a dragging finger when it was last asked for.
struct DraggedOver
{
    Point tile;
};

} // namespace

// --- Popups beside objects ---------------------------------------------------------------------------------

Point Stage::adjustUIAndMapPos(UILayerModaless* popup, Point wanted)
{
    const Rect contents = popup->contentsRect();
    const Size screen = View::designSize();
    // Not std::clamp: a popup may be larger than the screen.
    const Point place{
        std::min(std::max(wanted.x, -contents.minX()), screen.width - contents.maxX()),
        std::min(std::max(wanted.y, -contents.minY()), screen.height - kPopupBelowTop - contents.maxY())};
    popup->setPosition(place);
    if (MapLayer* map = expectMap())
        map->scrollMap(place - wanted);
    return place - wanted;
}

Point Stage::adjustUIAndMapPos(UILayerModaless* popup, MapObject* object)
{
    MapLayer* map = expectMap();
    return map && object ? adjustUIAndMapPos(popup, map->getObjectUiPosOnLayer(object)) : Point();
}

Point Stage::adjustResidentUIAndMapPos(UILayerModaless* popup, Resident* resident)
{
    MapLayer* map = expectMap();
    if (!map || !resident)
        return {};
    Point onMap = resident->position();
    if (const auto* building = dynamic_cast<MapObject*>(resident->parent()))
        onMap = building->position() + Point{building->isFlipped() ? -onMap.x : onMap.x, onMap.y};
    return adjustUIAndMapPos(popup, map->getObjectPosOnLayer(onMap));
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

void Stage::replaceFocusedLayer(LayerTouch* oldLayer, LayerTouch* newLayer)
{
    if (!newLayer)
        return logError("newLayer is NULL");
    if (focusedLayer() == oldLayer)
        setFocusedLayer(newLayer);
}

bool Stage::refreshTouchedTilePos(Point touch)
{
    MapLayer* map = expectMap();
    if (!map)
        return false;
    m_touchedTilePos = map->tileUnder(map->convertToMapSpace(touch));
    return std::exchange(farmState<DraggedOver>().tile, m_touchedTilePos) != m_touchedTilePos;
}

bool Stage::isPlantedCrop(int itemId) const
{
    const auto isCrop = [=](const Item* item) { return item && item->id == itemId; };
    return m_mapLayer && std::ranges::any_of(m_mapLayer->m_fieldList, [&](MapObject* field) {
               return isCrop(field->getMakingItem()) || isCrop(field->getCompletedItem());
           });
}
