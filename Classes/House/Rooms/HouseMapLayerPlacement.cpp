// A room: where things may stand, and where people walk.
#include "House/Rooms/HouseMapLayer.h"
#include "House/Rooms/HouseMapObject.h"
#include "House/Rooms/HouseRecords.h"
#include "Map/PathFinder.h"
#include "Map/Placement.h"
#include "Map/TiledMap.h"

#include <algorithm>
#include <string_view>

namespace {

/// People walk over these.
bool isRoad(const HouseMapObject& object)
{
    // Such things leave their tiles open in buildTerrain. In isAllowableTilePos they are ignored
    // only when the no-road layer is asked about.
    return object.codeContains("_road_") || object.isOfType("HOUSE_RUG_DECO");
}

bool hangsOnWall(const HouseMapObject& object)
{
    return HouseMapLayer::isWallTypeObject(object.object());
}

bool isSurface(const HouseMapObject& object)
{
    return object.object() && object.object()->isFloorOrWall();
}

} // namespace

// --- Kinds -------------------------------------------------------------------------------------------------

bool HouseMapLayer::isFloorTypeObject(const HouseObject* kind)
{
    static constexpr std::string_view kTypes[] = {"HOUSE_TILE", "HOUSE_TILE_DECO", "HOUSE_RUG_DECO",
                                                  "HOUSE_BUILDING_TILE_DECO"};
    return kind && std::ranges::count(kTypes, kind->type) > 0;
}

bool HouseMapLayer::isWallTypeObject(const HouseObject* kind)
{
    // Covers the wall itself as well as what hangs on it. A null kind is neither a floor type nor
    // a wall type.
    return kind && (kind->type == "HOUSE_WALL_DECO" || isWall(kind));
}

bool HouseMapLayer::isFloor(const HouseObject* kind)
{
    return kind && kind->type == "HOUSE_TILE";
}

bool HouseMapLayer::isWall(const HouseObject* kind)
{
    return kind && kind->type == "HOUSE_WALL";
}

// --- Things ------------------------------------------------------------------------------------------------

bool HouseMapLayer::isEnablePos(const HouseMapObject* object) const
{
    // Every tile of the footprint must lie inside the map and be free of paint in the placement
    // mask. What hangs on a wall also needs each tile painted in the wall layer, and last come the
    // other things.
    const Size footprint = object->footprint();
    const Point tile = tileUnder(object->position());
    const TileLayer* mask = m_map->layer(kPlacementMask);
    const TileList tiles = tileArrayAt(tile, footprint);
    const bool isOpen = std::ranges::all_of(tiles, [&](const auto& place) {
        return isInside(place.first, place.second) && !isPainted(mask, place.first, place.second);
    });
    // all_of is true for an empty list, so a footprint without tiles has to be refused explicitly.
    return !tiles.empty() && isOpen &&
           (!hangsOnWall(*object) || isEnablePosOnLayer(roomLayer::kWall, tile, footprint)) &&
           !isIntersectCoordsWithOthers(tiles, object);
}

bool HouseMapLayer::isEnablePosOnLayer(const char* layerName, Point tile, Size footprint) const
{
    const TileLayer* layer = m_map->layer(layerName);
    // Here paint means allowed, the reverse of the placement mask. The bounds of the map are not
    // checked, and an empty footprint passes.
    return std::ranges::all_of(tileArrayAt(tile, footprint), [layer](const auto& place) {
        return isPainted(layer, place.first, place.second);
    });
}

bool HouseMapLayer::isIntersectCoordsWithOthers(const TileList& tiles, const HouseMapObject* object) const
{
    // Another thing blocks only if it is neither floor nor wall, is not this very thing, has the
    // same layer number, and likewise hangs or stands. A chair on layer 2 may thus share a tile
    // with a rug on layer 1, but not with a table on layer 2.
    const auto isInTheWay = [object](const HouseMapObject& other) {
        return !isSurface(other) && !placement::isSame(*object, other) &&
               other.layerSeq() == object->layerSeq() && hangsOnWall(other) == hangsOnWall(*object);
    };
    if (!hangsOnWall(*object))
        return placement::isCovered(m_objects, tiles, isInTheWay);

    // In the corner, one on the left wall and one on the right wall share a tile.
    const Point top = getTopTile(roomLayer::kWall);
    // Away from the corner, any hanging thing in the way blocks. On the corner tile only one with
    // the same flip does. With the corner at (5,0), an unflipped picture there keeps out a second
    // unflipped one but admits a flipped one; at (5,1) it would keep out both.
    TileList besideCorner = tiles;
    std::erase(besideCorner, std::pair(static_cast<int>(top.x), static_cast<int>(top.y)));
    const auto isOnSameWall = [object](const HouseMapObject& other) {
        return other.isFlipped() == object->isFlipped();
    };
    return placement::isCovered(m_objects, besideCorner, isInTheWay) ||
           placement::isCovered(m_objects, tiles, [&](const HouseMapObject& other) {
               return isInTheWay(other) && isOnSameWall(other);
           });
}

Point HouseMapLayer::getTopTile(const char* layerName) const
{
    const TileLayer* layer = m_map->layer(layerName);
    // Goes row by row, so the smallest y wins, then the smallest x: of (4,2) and (1,3) it returns
    // (4,2). A layer without paint yields a default point.
    for (int y = 0; y < m_mapHeight; ++y)
        for (int x = 0; x < m_mapWidth; ++x)
            if (isPainted(layer, x, y))
                return {static_cast<float>(x), static_cast<float>(y)};
    return {};
}

bool HouseMapLayer::isLeftOfWallCorner(Point mapPoint) const
{
    // Compares in map space with the middle of the corner tile. A point exactly on that line does
    // not count as left.
    return mapPoint.x < centerOfTile(getTopTile(roomLayer::kWall)).x;
}

Point HouseMapLayer::getNearCoords(const char* layerName, Point mapPoint, Size footprint) const
{
    // The fallback if no tile of the layer takes the footprint, so the result is not sure to be a
    // permitted place.
    Point nearest = tileUnder(mapPoint);
    float least = std::numeric_limits<float>::max();
    for (int y = 0; y < m_mapHeight; ++y)
        for (int x = 0; x < m_mapWidth; ++x) {
            const Point tile{static_cast<float>(x), static_cast<float>(y)};
            // Only the horizontal distance counts, however far up or down the tile lies. As the
            // comparison is strict, of equally near tiles the first one scanned wins: distances of
            // 40, 10 and 10 give the second. The cheap test comes before the look at the
            // footprint.
            const float distance = std::abs(centerOfTile(tile).x - mapPoint.x);
            if (distance < least && isEnablePosOnLayer(layerName, tile, footprint)) {
                nearest = tile;
                least = distance;
            }
        }
    return nearest;
}

// --- Walkers -----------------------------------------------------------------------------------------------

bool HouseMapLayer::isAllowableTilePos(const char* layerName, int x, int y,
                                       const HouseMapObject* object) const
{
    // On the layer named here, paint closes a tile.
    if (!isInside(x, y) || isPainted(m_map->layer(layerName), x, y))
        return false;
    const TileList tile = {{x, y}};
    // For a thing being placed, the rules of layer and wall decide. Without one the question is
    // whether the tile is clear, and then things of every layer count.
    if (object)
        return !isIntersectCoordsWithOthers(tile, object);
    // The string_view makes this compare the text of the name and not its address.
    const bool forWalker = std::string_view(layerName) == roomLayer::kNoRoad;
    return !placement::isCovered(m_objects, tile, [forWalker](const HouseMapObject& other) {
        return !isSurface(other) && !(forWalker && isRoad(other));
    });
}

bool HouseMapLayer::isWalkable(const char* layerName, int x, int y) const
{
    return isAllowableTilePos(layerName, x, y, nullptr);
}

void HouseMapLayer::buildTerrain(PathFinder& finder) const
{
    // The first pass sets every tile afresh, which wipes what earlier things had closed. The
    // second closes the tiles under things, so it has to come after. Floors, walls, roads and rugs
    // close nothing. Whoever adds, moves or removes a thing must have this run again, or walkers
    // keep to the old terrain.
    const TileLayer* closed = m_map->layer(roomLayer::kClosed);
    for (int y = 0; y < m_mapHeight; ++y)
        for (int x = 0; x < m_mapWidth; ++x)
            finder.setTerrain(x, y, !isPainted(closed, x, y));
    for (const HouseMapObject* object : m_objects)
        if (!isSurface(*object) && !isRoad(*object))
            for (const auto& [x, y] : placement::tilesOf(*object))
                finder.setTerrain(x, y, false);
}
