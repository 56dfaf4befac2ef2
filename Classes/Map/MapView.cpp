/*
 * Opens a tile map, converts between tiles, the map's space and the layer's space, and finds
 * walkers their next step or a whole path. openMap() has to succeed before the rest is used, for
 * it sets the map, its size and the camera that the other methods rely on. Single steps ask the
 * mode's isWalkable() about one tile at a time. Paths go through one path finder that all views
 * share: makeTerrain() only marks the grid as stale, and the next findPath() has the mode fill it
 * again through buildTerrain().
 */
#include "Map/MapView.h"

#include "Base/ScreenLog.h"
#include "Base/Singleton.h"
#include "Map/Actor.h"
#include "Map/MapCamera.h"
#include "Map/PathFinder.h"
#include "Map/PlacedObject.h"
#include "Map/TiledMap.h"
#include "engine/Clock.h"
#include "engine/Log.h"
#include "engine/View.h"

#include <algorithm>

namespace {

constexpr int kMapZ = -1;
constexpr int kDirections = 8;
// Of the directions 0 to 7 walkers use the even ones, so a quarter turn is a step of 2.
constexpr int kQuarterTurn = 2;

float pixelsPerPoint()
{
    return static_cast<float>(View::pixelFactor());
}

Point halfOf(Size tilePixels)
{
    // Tile sizes are in pixels and positions in points. At a factor of 2 a tile of 100 by 50 has
    // the half (25, 12.5).
    return Point{tilePixels.width, tilePixels.height} / 2 / pixelsPerPoint();
}

/// The view whose terrain the path finder holds: farm and rooms take turns with it.
Weak<MapView>& g_terrainOwner = classWide<Weak<MapView>>();

} // namespace

MapView::MapView() = default;
MapView::~MapView() = default;

bool MapView::openMap(const std::string& name, const MapZooms& zooms)
{
    const Ref<TiledMap> map = TiledMap::create(name + (View::pixelFactor() == 2 ? ".tmx" : "_sd.tmx"));
    // Tested before anything is stored, so a failed call leaves the view as it was.
    if (!map || !map->layer(kGroundLayer) || !map->layer(kPlacementMask))
        return false;
    // The mask is there to be asked, not to be seen.
    map->layer(kPlacementMask)->setVisible(false);
    map->setScale(zooms.usual);
    addChild(map, kMapZ);

    m_map = map;
    m_mapWidth = map->columns();
    m_mapHeight = map->rows();
    m_camera = std::make_unique<MapCamera>(*map, zooms);
    View::setClearColor({0, 0, 0, 255});
    return true;
}

void MapView::limitView(Rect area)
{
    m_camera->setView(area);
}

Rect MapView::wholeView() const
{
    return MapCamera::wholeOf(*m_map);
}

Node* MapView::getMap() const
{
    return m_map;
}

MapView* MapView::of(const Node* node)
{
    // Looks exactly two levels up, from the node to the map node to the view. A part inside an
    // object therefore gets null; pass the object itself.
    const Node* map = node->parent();
    return map ? dynamic_cast<MapView*>(map->parent()) : nullptr;
}

void MapView::addObject(Node* node)
{
    m_map->addChild(node);
    if (auto* object = dynamic_cast<PlacedObject*>(node))
        object->resetZOrder();
    else if (auto* actor = dynamic_cast<Actor*>(node))
        actor->resetZOrder();
}

void MapView::removeObject(Node* node)
{
    m_map->removeChild(node);
}

// --- Tiles and spaces --------------------------------------------------------------------------------------

Size MapView::aTileSize() const
{
    return m_map ? m_map->tileSize() : Size();
}

Point MapView::positionAt(int x, int y) const
{
    return m_map->tilePosition(x, y);
}

Point MapView::tileAt(Point mapPoint) const
{
    const auto [width, height] = aTileSize();
    const Point pixel = mapPoint * pixelsPerPoint();
    // Rows lie half a tile apart and count from the top, so y is flipped within rows * height / 2.
    // With 40 rows of tiles 50 high, the second argument is 1000 - y + 25.
    return IsometricMapUtil::pixelToTileCoords(
        pixel.x + width / 2, static_cast<float>(m_mapHeight) * height / 2 - pixel.y + height / 2,
        static_cast<int>(width), static_cast<int>(height));
}

Point MapView::centerOfTile(Point tile) const
{
    return positionAt(static_cast<int>(tile.x), static_cast<int>(tile.y)) + halfOf(aTileSize());
}

Point MapView::tileUnder(Point mapPoint) const
{
    // Taking the half tile off first undoes what centerOfTile() adds.
    return tileAt(mapPoint - halfOf(aTileSize()));
}

TileList MapView::tileArrayAt(Point tile, Size footprint)
{
    const auto width = static_cast<int>(footprint.width);
    const auto height = static_cast<int>(footprint.height);
    // Odd rows lie half a tile to the right, which this adds before the cut to whole numbers. From
    // (5, 3) a step along the width gives 0.5 + 5 + 0.5 = 6, so (6, 4); from (5, 4) it gives 5.5,
    // so (5, 5).
    const float shift = static_cast<float>(static_cast<int>(tile.y) % 2) * 0.5f;
    TileList tiles;
    for (int i = 0; i < width; ++i)
        for (int j = 0; j < height; ++j)
            tiles.emplace_back(static_cast<int>(static_cast<float>(i - j) * 0.5f + tile.x + shift),
                               static_cast<int>(tile.y + static_cast<float>(i + j)));
    return tiles;
}

Point MapView::convertToMapSpace(Point screen) const
{
    return m_map->toLocal(screen);
}

Point MapView::convertMapPosToLayerPos(Point mapPoint) const
{
    return mapPoint * m_map->scale() + m_map->position();
}

Point MapView::getObjectEditUiPosOnLayer(const PlacedObject* object) const
{
    const Node* anchor = object->getEditUiPosNode();
    // The anchor's offset is added in the map's space, so it is scaled with the zoom. Without an
    // anchor the object's own position serves.
    return convertMapPosToLayerPos(object->position() + (anchor ? anchor->position() : Point()));
}

bool MapView::isInside(int x, int y) const
{
    return x >= 0 && y >= 0 && x < m_mapWidth && y < m_mapHeight;
}

// --- Walkers -----------------------------------------------------------------------------------------------

Point MapView::getRandomAllowableTilePos(const char* layerName, int startX, int startY) const
{
    // The start sets only the number of tries; tiles are drawn from the whole map. On 40 by 60
    // tiles a start of (30, 50) allows 10 * 10 = 100. A tile may be drawn twice, so kNoTile does
    // not prove that none is free.
    for (int tries = std::max(m_mapWidth - startX, 0) * std::max(m_mapHeight - startY, 0); tries > 0;
         --tries) {
        const auto x = static_cast<int>(Random::below(static_cast<std::uint32_t>(m_mapWidth)));
        const auto y = static_cast<int>(Random::below(static_cast<std::uint32_t>(m_mapHeight)));
        if (isWalkable(layerName, x, y))
            return {static_cast<float>(x), static_cast<float>(y)};
    }
    return kNoTile;
}

Point MapView::getNextAllowableTilePos(const char* layerName, int x, int y,
                                       IsometricMapUtil::DIRECTION& direction) const
{
    if (direction < 0 || direction >= kDirections || direction % kQuarterTurn != 0)
        Log::write("Assert failed: unsupportable direction");
    // Left or right at even odds: 6 steps of 8 are a quarter turn backwards. From direction 2 the
    // tries go on to 4, 6, 0 or to 0, 6, 4.
    const int turn = Random::below(100) < 50 ? kQuarterTurn : kDirections - kQuarterTurn;
    for (int tries = kDirections / kQuarterTurn; tries > 0; --tries) {
        const Point next =
            IsometricMapUtil::getNextTilePos({static_cast<float>(x), static_cast<float>(y)}, direction);
        if (isWalkable(layerName, static_cast<int>(next.x), static_cast<int>(next.y)))
            return next;
        // Turned only after a failure, so on success the caller holds the direction of the step.
        // Four failures bring it back to where it began.
        direction = static_cast<IsometricMapUtil::DIRECTION>((direction + turn) % kDirections);
    }
    return kNoTile;
}

void MapView::makeTerrain()
{
    m_terrainIsStale = true;
}

bool MapView::findPath(Point start, Point end, TileList& out)
{
    PathFinder* finder = PathFinder::getInstance();
    // The grid may be out of date, or it may hold another view's terrain. Either way it is made
    // anew; otherwise the path would run through walls that are not there, or miss those that are.
    if (m_terrainIsStale || g_terrainOwner != this) {
        // Has to come before buildTerrain(), which may do no more than block tiles on an open
        // grid.
        finder->initialize(m_mapWidth, m_mapHeight);
        buildTerrain(*finder);
        m_terrainIsStale = false;
        g_terrainOwner = this;
    }
    const auto startX = static_cast<int>(start.x), startY = static_cast<int>(start.y);
    const auto endX = static_cast<int>(end.x), endY = static_cast<int>(end.y);
    ScreenLog* log = ScreenLog::instance();
    log->trace("================= PATHFIND ==================");
    log->trace("start pos = %d, %d", startX, startY);
    log->trace("end pos = %d, %d", endX, endY);
    return finder->findPath(startX, startY, endX, endY, out);
}
