/*
 * Builds the farm's scene and opens its map once. Opening also hides the beach mask and makes the
 * view taller by the four tiles' height drawn above the first row.
 */
#include "Map/MapLayer.h"

#include "Map/TiledMap.h"
#include "engine/Scene.h"
#include "engine/View.h"

namespace {

constexpr float kHorizonTiles = 4; // what the map file draws above its first row

} // namespace

Ref<Scene> MapLayer::scene()
{
    const Ref<Scene> scene = make<Scene>();
    scene->addChild(make<MapLayer>());
    return scene;
}

bool MapLayer::init()
{
    if (!MapView::init())
        return false;
    // A repeated call keeps the map that is already open.
    if (m_map)
        return true;
    if (!openMap("map/map_003", kZooms) || !m_map->layer(kBeachMask))
        return false;
    m_map->layer(kBeachMask)->setVisible(false);
    Rect view = wholeView();
    view.size.height += kHorizonTiles * aTileSize().height / static_cast<float>(View::pixelFactor());
    limitView(view);
    return true;
}
