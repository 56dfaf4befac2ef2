// Where objects may stand, and where figures may walk.
#include "Data/Object.h"
#include "Map/MapLayer.h"
#include "Map/PathFinder.h"
#include "Map/Placement.h"
#include "Map/TiledMap.h"
#include "MapObjects/MapObject.h"

#include <string_view>

namespace {

// Goes by the picture's file name alone: an object whose uiFile contains "_road_" is a road, and
// one without data is not.
bool isRoad(const MapObject& object)
{
    return object.object() && object.object()->uiFile.find("_road_") != std::string::npos;
}

} // namespace

using placement::isCovered, placement::isSame, placement::tilesOf;

// --- Objects -----------------------------------------------------------------------------------------------

bool MapLayer::isEnablePos(MapObject* object) const
{
    const Size footprint = object->footprint();
    // A footprint under one tile or larger than the map is refused before its tiles are listed. So
    // the list below is never empty, which would otherwise count as free ground.
    if (footprint.width < 1 || footprint.height < 1 || footprint.width > static_cast<float>(m_mapWidth) ||
        footprint.height > static_cast<float>(m_mapHeight))
        return false;
    const TileList tiles = tileArrayAt(tileUnder(object->position()), footprint);
    // The land's own fences stand where nothing else may.
    if (object->is(MapObjectKind::FenceBuiltin))
        return !isCovered(m_objects, tiles, [object](const MapObject& other) {
            // Only another built-in fence stops one of its kind. This answer comes before the mask
            // and the map's edge are looked at.
            return other.is(MapObjectKind::FenceBuiltin) && !isSame(*object, other);
        });

    // One tile beyond the edge or on a painted spot refuses the whole footprint. The edge is
    // tested first, so the mask is asked only about tiles that exist.
    const TileLayer* mask = m_map->layer(kPlacementMask);
    for (const auto& [x, y] : tiles)
        if (!isInside(x, y) || isPainted(mask, x, y))
            return false;
    // With false, roads are obstacles like any other object.
    return !isIntersectCoordsWithOthers(tiles, object, false);
}

bool MapLayer::isEnablePosOnMetaLayer(Point tile) const
{
    const auto x = static_cast<int>(tile.x), y = static_cast<int>(tile.y);
    const TileLayer* mask = m_map->layer(kPlacementMask);
    // Looks at the ground only, not at the objects on it. Without a mask layer the answer is no.
    return mask && isInside(x, y) && !isPainted(mask, x, y);
}

bool MapLayer::isIntersectCoordsWithOthers(const TileList& tiles, MapObject* object, bool forResident) const
{
    // The test decides which objects count as obstacles at all. With a null object no exception is
    // made for itself or for signs.
    return isCovered(m_objects, tiles, [&](const MapObject& other) {
        // A new sign takes the place of the old one.
        if (object && (isSame(*object, other) || (object->isSignDecoration() && other.isSignDecoration())))
            return false;
        // A road keeps a building off its tile but lets a resident walk over it.
        return !(forResident && isRoad(other));
    });
}

// --- Walkers -----------------------------------------------------------------------------------------------

bool MapLayer::isAllowableTilePos(const char* layerName, int x, int y, MapObject* ignore) const
{
    // The string_view makes this a comparison of the text, not of addresses. Only the resident
    // layer's name opens the roads.
    return isInside(x, y) && !isPainted(m_map->layer(layerName), x, y) &&
           !isIntersectCoordsWithOthers({{x, y}}, ignore, std::string_view(layerName) == kResidentMask);
}

bool MapLayer::isWalkable(const char* layerName, int x, int y) const
{
    return isAllowableTilePos(layerName, x, y);
}

void MapLayer::buildTerrain(PathFinder& finder) const
{
    // The same rule as isAllowableTilePos() has for the resident mask, but laid down for the whole
    // grid at once. Change both together, or paths and single steps will disagree.
    const TileLayer* mask = m_map->layer(kResidentMask);
    for (int y = 0; y < m_mapHeight; ++y)
        for (int x = 0; x < m_mapWidth; ++x)
            finder.setTerrain(x, y, !isPainted(mask, x, y));
    // Objects come after the mask, since the loop above writes every tile and would open theirs
    // again.
    for (const MapObject* object : m_objects)
        if (!isRoad(*object))
            for (const auto& [x, y] : tilesOf(*object))
                finder.setTerrain(x, y, false);
}
