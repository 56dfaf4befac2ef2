// A room: its map, and the camera over it.
#include "House/Rooms/HouseMapLayer.h"

#include "House/Residents/HouseResident.h"
#include "House/Rooms/HouseMapObject.h"
#include "House/Rooms/HouseMgr.h"
#include "Map/TiledMap.h"
#include "engine/View.h"

#include <algorithm>
#include <cmath>

namespace {

// Counted in rows, each half a tile high.
constexpr float kRowsBeyond = 3; ///< of the map above and below what the farthest zoom shows
constexpr float kBeforeHello = 1.65f;
constexpr char kPoints[] = "Object Layer 1";

/// Whatever the record says, the camera can divide by them.
MapZooms zoomsOf(const HouseRoomInfo& room)
{
    constexpr float kLeast = 0.1f;
    // The order matters: each bound is settled before it is used, because std::clamp is undefined
    // when its lower bound exceeds the upper. A record with cushion zooms of 0 and 0.05 gets 0.1
    // for all five.
    MapZooms zooms{};
    zooms.least = std::max(room.minCushionZoom, kLeast);
    zooms.most = std::max(room.maxCushionZoom, zooms.least);
    zooms.usual = std::clamp(room.defaultZoom, zooms.least, zooms.most);
    zooms.far = std::clamp(room.minZoom, zooms.least, zooms.most);
    zooms.near = std::clamp(room.maxZoom, zooms.far, zooms.most);
    return zooms;
}

} // namespace

HouseMapLayer::HouseMapLayer() = default;
HouseMapLayer::~HouseMapLayer() = default;

bool HouseMapLayer::initMap(int houseId, int expandId, bool showRoom)
{
    m_houseId = houseId;
    m_expandId = expandId;
    // Must be set before the view is worked out, since viewAtFarthest and the camera's methods
    // read it without a check.
    m_roomInfo = HouseMgr::instance()->getHouseRoomInfo(houseId, expandId);
    if (!m_roomInfo)
        return false;
    const std::string& file = showRoom ? m_roomInfo->mapHouseShowRoom : m_roomInfo->mapHouse;
    if (!openMap("map/" + file, zoomsOf(*m_roomInfo)))
        return false;
    // The limits need the open map for its size, and must be there before the camera is placed,
    // because showTile asks for a position within them.
    limitView(viewAtFarthest());
    setInitPos();
    return true;
}

/// What the farthest zoom shows around the middle of the room, and a little more.
Rect HouseMapLayer::viewAtFarthest() const
{
    const auto pixels = static_cast<float>(View::pixelFactor());
    const float zoom = zoomsOf(*m_roomInfo).far;
    // The size of a tile on the screen at the farthest zoom, with the map's pixels turned into the
    // view's units.
    const Size tile{aTileSize().width / pixels * zoom, aTileSize().height / pixels * zoom};
    const Size screen = View::visibleSize();
    const auto columns = static_cast<float>(getMapWidth()), rows = static_cast<float>(getMapHeight());
    const float aside = screen.width / tile.width / 2;
    // Half the screen's height divided by half a tile's is the same as whole by whole. A screen
    // 640 high with tiles of 32 gives 20 rows, and 23 with the margin.
    const float above = screen.height / tile.height + kRowsBeyond; // a row is half a tile high
    const auto [x, y] = m_roomInfo->initPos;
    // Rows count downwards, so the lower left corner has the greater row. Both corners are held to
    // the map, or a room near its edge would ask for tiles beyond it.
    const Point lower = positionAt(static_cast<int>(std::max(std::round(x - aside), 0.f)),
                                   static_cast<int>(std::min(y + above, rows - 1)));
    const Point upper = positionAt(static_cast<int>(std::min(std::round(x + aside), columns)),
                                   static_cast<int>(std::max(std::round(y - above), 0.f)));
    const Point fromAnchor{0, aTileSize().height / pixels / 2}; // or a strip below the map would show
    return {lower + fromAnchor, {upper.x - lower.x, upper.y - lower.y}};
}

// --- Where things are shown --------------------------------------------------------------------------------

Point HouseMapLayer::getObjectPosOnLayer(const HouseMapObject* object) const
{
    return getObjectEditUiPosOnLayer(object);
}

Point HouseMapLayer::getEffectPos() const
{
    const Point place = m_map->objectPosition(kPoints, "effect_pos");
    const Size tile = aTileSize();
    const int x = static_cast<int>(place.x / tile.width);
    // The point is measured from the bottom and rows from the top, so the row is turned over. With
    // 40 rows, tiles 32 high and a point at 320 it is 39 - 10 = 29.
    const int y = static_cast<int>(static_cast<float>(getMapHeight() - 1) - place.y / tile.height);
    return positionAt(x, y) + Point{0, tile.height / static_cast<float>(View::pixelFactor()) / 4};
}

// --- The camera --------------------------------------------------------------------------------------------

void HouseMapLayer::setInitPos()
{
    showTile(m_roomInfo->initPos, m_roomInfo->defaultZoom);
}

void HouseMapLayer::setFrontDoorPos()
{
    showTile(m_roomInfo->frontDoorPos, m_roomInfo->defaultZoom);
}

// The same tile as at the start, but seen from farther away.
void HouseMapLayer::setThemePos()
{
    showTile(m_roomInfo->initPos, m_roomInfo->minZoom);
}

void HouseMapLayer::setPurchasePos()
{
    showTile(m_roomInfo->purchasePos, m_roomInfo->minZoom);
}

void HouseMapLayer::showTile(Point tile, float zoom)
{
    // The zoom comes first, because both the map's scale and the limits of its position depend on
    // it.
    setZoom(zoom);
    const Size screen = View::visibleSize();
    const Point onMap = positionAt(static_cast<int>(tile.x), static_cast<int>(tile.y));
    // Brings the tile to the middle of the screen as far as the limits allow. On a screen of 960
    // by 640, a tile at (500, 300) and a scale of 0.8 give (480, 320) - (400, 240) = (80, 80).
    setMapPosition(getLimitedPos(Point{screen.width, screen.height} / 2 - onMap * getMapScale()));
}

// --- Who lives there ---------------------------------------------------------------------------------------

void HouseMapLayer::setAllSayHello()
{
    // Things are children of the map as well, so the cast picks out the residents. They share one
    // delay, which makes them greet together.
    for (const Ref<Node>& child : m_map->heldChildren())
        if (auto* lodger = dynamic_cast<HouseResident*>(child.get())) {
            lodger->stopMoving();
            lodger->waitsForHello = true;
            lodger->sayHello(kBeforeHello, false);
        }
}
