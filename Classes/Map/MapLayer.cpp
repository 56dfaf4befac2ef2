#include "Map/MapLayer.h"

#include "Map/MapCamera.h"
#include "Map/TiledMap.h"
#include "engine/Scene.h"
#include "engine/View.h"

namespace {

constexpr int kMapZ = -1;

float pixelsPerPoint()
{
    return static_cast<float>(View::pixelFactor());
}

Point halfOf(Size tilePixels)
{
    return Point{tilePixels.width, tilePixels.height} / 2 / pixelsPerPoint();
}

} // namespace

MapLayer::MapLayer() = default;
MapLayer::~MapLayer() = default;

Ref<Scene> MapLayer::scene()
{
    const Ref<Scene> scene = make<Scene>();
    scene->addChild(make<MapLayer>());
    return scene;
}

bool MapLayer::init()
{
    if (!LayerTouch::init())
        return false;
    if (m_map)
        return true;
    const Ref<TiledMap> map =
        TiledMap::create(View::pixelFactor() == 2 ? "map/map_003.tmx" : "map/map_003_sd.tmx");
    if (!map || !map->layer(kGroundLayer) || !map->layer(kPlacementMask) || !map->layer(kBeachMask))
        return false;
    map->layer(kPlacementMask)->setVisible(false);
    map->layer(kBeachMask)->setVisible(false);
    map->setScale(MapCamera::kDefaultZoom);
    addChild(map, kMapZ);

    m_map = map;
    m_mapWidth = map->columns();
    m_mapHeight = map->rows();
    m_camera = std::make_unique<MapCamera>(*map);
    View::setClearColor({0, 0, 0, 255});
    return true;
}

Node* MapLayer::getMap() const
{
    return m_map;
}

Size MapLayer::aTileSize() const
{
    return m_map ? m_map->tileSize() : Size();
}

Point MapLayer::positionAt(int x, int y) const
{
    return m_map->tilePosition(x, y);
}

Point MapLayer::tileAt(Point mapPoint) const
{
    const auto [width, height] = aTileSize();
    const Point pixel = mapPoint * pixelsPerPoint();
    return IsometricMapUtil::pixelToTileCoords(
        pixel.x + width / 2, static_cast<float>(m_mapHeight) * height / 2 - pixel.y + height / 2,
        static_cast<int>(width), static_cast<int>(height));
}

Point MapLayer::centerOfTile(Point tile) const
{
    return positionAt(static_cast<int>(tile.x), static_cast<int>(tile.y)) + halfOf(aTileSize());
}

Point MapLayer::tileUnder(Point mapPoint) const
{
    return tileAt(mapPoint - halfOf(aTileSize()));
}

TileList MapLayer::tileArrayAt(Point tile, Size footprint)
{
    const auto width = static_cast<int>(footprint.width);
    const auto height = static_cast<int>(footprint.height);
    const float shift = static_cast<float>(static_cast<int>(tile.y) % 2) * 0.5f;
    TileList tiles;
    for (int i = 0; i < width; ++i)
        for (int j = 0; j < height; ++j)
            tiles.emplace_back(static_cast<int>(static_cast<float>(i - j) * 0.5f + tile.x + shift),
                               static_cast<int>(tile.y + static_cast<float>(i + j)));
    return tiles;
}

Point MapLayer::convertToMapSpace(Point screen) const
{
    return m_map->toLocal(screen);
}

Point MapLayer::convertMapPosToLayerPos(Point mapPoint) const
{
    return mapPoint * m_map->scale() + m_map->position();
}
