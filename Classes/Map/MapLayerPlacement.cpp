// Where objects may stand, and where figures may walk.
#include "Base/ScreenLog.h"
#include "Data/Object.h"
#include "Map/MapLayer.h"
#include "Map/PathFinder.h"
#include "Map/TiledMap.h"
#include "MapObjects/MapObject.h"
#include "engine/Clock.h"
#include "engine/Log.h"

#include <algorithm>
#include <string_view>

namespace {

constexpr int kDirections = 8;
constexpr int kQuarterTurn = 2;

bool isInside(const TiledMap& map, int x, int y)
{
    return x >= 0 && y >= 0 && x < map.columns() && y < map.rows();
}

/// A mask that the map lacks forbids nothing.
bool isMasked(const TileLayer* mask, int x, int y)
{
    return mask && mask->tileAt(x, y) != 0;
}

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
bool isCovered(const TiledMap& map, const TileList& tiles, Counts counts)
{
    if (tiles.empty())
        return false;
    const Rect reach = reachOf(tiles);
    for (const MapObject* other : map.objects()) {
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
        return !isCovered(*m_map, tiles, [object](const MapObject& other) {
            return other.is(MapObjectKind::FenceBuiltin) && !isSame(*object, other);
        });

    const TileLayer* mask = m_map->layer(kPlacementMask);
    for (const auto& [x, y] : tiles)
        if (!isInside(*m_map, x, y) || isMasked(mask, x, y))
            return false;
    return !isIntersectCoordsWithOthers(tiles, object, false);
}

bool MapLayer::isEnablePosOnMetaLayer(Point tile) const
{
    const auto x = static_cast<int>(tile.x), y = static_cast<int>(tile.y);
    const TileLayer* mask = m_map->layer(kPlacementMask);
    return mask && isInside(*m_map, x, y) && !isMasked(mask, x, y);
}

bool MapLayer::isIntersectCoordsWithOthers(const TileList& tiles, MapObject* object, bool forResident) const
{
    return isCovered(*m_map, tiles, [&](const MapObject& other) {
        // A new sign takes the place of the old one.
        if (object && (isSame(*object, other) || (object->isSignDecoration() && other.isSignDecoration())))
            return false;
        return !(forResident && isRoad(other));
    });
}

// --- Walkers -----------------------------------------------------------------------------------------------

bool MapLayer::isAllowableTilePos(const char* layerName, int x, int y, MapObject* ignore) const
{
    return isInside(*m_map, x, y) && !isMasked(m_map->layer(layerName), x, y) &&
           !isIntersectCoordsWithOthers({{x, y}}, ignore, std::string_view(layerName) == kResidentMask);
}

Point MapLayer::getRandomAllowableTilePos(const char* layerName, int startX, int startY) const
{
    for (int tries = std::max(m_mapWidth - startX, 0) * std::max(m_mapHeight - startY, 0); tries > 0;
         --tries) {
        const auto x = static_cast<int>(Random::below(static_cast<std::uint32_t>(m_mapWidth)));
        const auto y = static_cast<int>(Random::below(static_cast<std::uint32_t>(m_mapHeight)));
        if (isAllowableTilePos(layerName, x, y))
            return {static_cast<float>(x), static_cast<float>(y)};
    }
    return kNoTile;
}

Point MapLayer::getNextAllowableTilePos(const char* layerName, int x, int y,
                                        IsometricMapUtil::DIRECTION& direction) const
{
    if (direction < 0 || direction >= kDirections || direction % kQuarterTurn != 0)
        Log::write("Assert failed: unsupportable direction");
    const int turn = Random::below(100) < 50 ? kQuarterTurn : kDirections - kQuarterTurn;
    for (int tries = kDirections / kQuarterTurn; tries > 0; --tries) {
        const Point next =
            IsometricMapUtil::getNextTilePos({static_cast<float>(x), static_cast<float>(y)}, direction);
        if (isAllowableTilePos(layerName, static_cast<int>(next.x), static_cast<int>(next.y)))
            return next;
        direction = static_cast<IsometricMapUtil::DIRECTION>((direction + turn) % kDirections);
    }
    return kNoTile;
}

// --- Paths -------------------------------------------------------------------------------------------------

void MapLayer::makeTerrain()
{
    m_terrainIsStale = true;
}

void MapLayer::buildTerrain() const
{
    PathFinder* finder = PathFinder::getInstance();
    finder->initialize(m_mapWidth, m_mapHeight);
    const TileLayer* mask = m_map->layer(kResidentMask);
    for (int y = 0; y < m_mapHeight; ++y)
        for (int x = 0; x < m_mapWidth; ++x)
            finder->setTerrain(x, y, !isMasked(mask, x, y));
    for (const MapObject* object : m_map->objects())
        if (!isRoad(*object))
            for (const auto& [x, y] : tilesOf(*object))
                finder->setTerrain(x, y, false);
}

bool MapLayer::findPath(Point start, Point end, TileList& out)
{
    if (std::exchange(m_terrainIsStale, false))
        buildTerrain();
    const auto startX = static_cast<int>(start.x), startY = static_cast<int>(start.y);
    const auto endX = static_cast<int>(end.x), endY = static_cast<int>(end.y);
    ScreenLog* log = ScreenLog::instance();
    log->trace("================= PATHFIND ==================");
    log->trace("start pos = %d, %d", startX, startY);
    log->trace("end pos = %d, %d", endX, endY);
    return PathFinder::getInstance()->findPath(startX, startY, endX, endY, out);
}
