// Where objects may stand, and where figures may walk.
#include "Base/ScreenLog.h"
#include "Data/Object.h"
#include "Map/MapLayer.h"
#include "Map/PathFinder.h"
#include "Map/TiledMap.h"
#include "MapObjects/MapObject.h"

#include <algorithm>
#include <string_view>

namespace {

bool isRoad(const MapObject& object)
{
    return object.object() && object.object()->uiFile.find("_road_") != std::string::npos;
}

/// The stand-in for an object that is being replaced has that one's id.
bool isSame(const MapObject& object, const MapObject& other)
{
    return other.clientActionId() != 0 ? other.clientActionId() == object.clientActionId()
                                       : &other == &object;
}

TileList tilesOf(const MapObject& object)
{
    return MapLayer::tileArrayAt(object.tilePos(), object.footprint());
}

/// Columns and rows that hold all the object's tiles.
Rect reachOf(const MapObject& object)
{
    const auto [width, height] = object.footprint();
    return {object.tilePos() - Point{height / 2 + 1, 0}, {(width + height) / 2 + 2, width + height}};
}

Rect reachOf(const TileList& tiles)
{
    const auto [left, right] = std::ranges::minmax(tiles, {}, &TileList::value_type::first);
    const auto [top, bottom] = std::ranges::minmax(tiles, {}, &TileList::value_type::second);
    return {static_cast<float>(left.first), static_cast<float>(top.second),
            static_cast<float>(right.first - left.first), static_cast<float>(bottom.second - top.second)};
}

/// Whether an object that counts covers one of the tiles. Only the few that are near are looked at closely.
template <class Counts>
bool isCovered(const std::vector<MapObject*>& objects, const TileList& tiles, Counts counts)
{
    if (tiles.empty())
        return false;
    const Rect reach = reachOf(tiles);
    for (const MapObject* other : objects) {
        if (!reachOf(*other).intersects(reach) || !counts(*other))
            continue;
        const TileList covered = tilesOf(*other);
        if (const auto found = std::ranges::find_first_of(covered, tiles); found != covered.end()) {
            ScreenLog::instance()->trace("foundPos %d, %d", found->first, found->second);
            return true;
        }
    }
    return false;
}

} // namespace

// --- Objects -----------------------------------------------------------------------------------------------

bool MapLayer::isEnablePos(MapObject* object) const
{
    const Size footprint = object->footprint();
    if (footprint.width < 1 || footprint.height < 1 || footprint.width > static_cast<float>(m_mapWidth) ||
        footprint.height > static_cast<float>(m_mapHeight))
        return false;
    const TileList tiles = tileArrayAt(tileUnder(object->position()), footprint);
    // The land's own fences stand where nothing else may.
    if (object->is(MapObjectKind::FenceBuiltin))
        return !isCovered(m_objects, tiles, [object](const MapObject& other) {
            return other.is(MapObjectKind::FenceBuiltin) && !isSame(*object, other);
        });

    const TileLayer* mask = m_map->layer(kPlacementMask);
    for (const auto& [x, y] : tiles)
        if (!isInside(x, y) || isPainted(mask, x, y))
            return false;
    return !isIntersectCoordsWithOthers(tiles, object, false);
}

bool MapLayer::isEnablePosOnMetaLayer(Point tile) const
{
    const auto x = static_cast<int>(tile.x), y = static_cast<int>(tile.y);
    const TileLayer* mask = m_map->layer(kPlacementMask);
    return mask && isInside(x, y) && !isPainted(mask, x, y);
}

bool MapLayer::isIntersectCoordsWithOthers(const TileList& tiles, MapObject* object, bool forResident) const
{
    return isCovered(m_objects, tiles, [&](const MapObject& other) {
        // A new sign takes the place of the old one.
        if (object && (isSame(*object, other) || (object->isSignDecoration() && other.isSignDecoration())))
            return false;
        return !(forResident && isRoad(other));
    });
}

// --- Walkers -----------------------------------------------------------------------------------------------

bool MapLayer::isAllowableTilePos(const char* layerName, int x, int y, MapObject* ignore) const
{
    return isInside(x, y) && !isPainted(m_map->layer(layerName), x, y) &&
           !isIntersectCoordsWithOthers({{x, y}}, ignore, std::string_view(layerName) == kResidentMask);
}

bool MapLayer::isWalkable(const char* layerName, int x, int y) const
{
    return isAllowableTilePos(layerName, x, y);
}

void MapLayer::buildTerrain(PathFinder& finder) const
{
    const TileLayer* mask = m_map->layer(kResidentMask);
    for (int y = 0; y < m_mapHeight; ++y)
        for (int x = 0; x < m_mapWidth; ++x)
            finder.setTerrain(x, y, !isPainted(mask, x, y));
    for (const MapObject* object : m_objects)
        if (!isRoad(*object))
            for (const auto& [x, y] : tilesOf(*object))
                finder.setTerrain(x, y, false);
}
