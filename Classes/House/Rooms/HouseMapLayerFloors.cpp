// A room: its floor and its two walls, which are covered with pieces of one kind each.
#include "Base/EnvMgr.h"
#include "House/Rooms/HouseMapLayer.h"
#include "House/Rooms/HouseRecords.h"
#include "House/Rooms/HouseWall.h"
#include "Map/TiledMap.h"

namespace {

/// So many steps down to the right, and down to the left.
Point stepped(Point tile, int right, int left)
{
    // The last tile of a footprint is its far corner, so a footprint one larger each way ends at
    // the wanted tile. 2 steps right and 3 left take a footprint of 3 by 4, and no steps at all
    // give the tile itself.
    const TileList reached =
        MapView::tileArrayAt(tile, {static_cast<float>(right + 1), static_cast<float>(left + 1)});
    return {static_cast<float>(reached.back().first), static_cast<float>(reached.back().second)};
}

} // namespace

bool HouseMapLayer::placeFloor(const HouseObject* kind, bool keepId)
{
    return isFloor(kind) && replaceSurface(m_floor, kind, keepId, roomLayer::kFloor);
}

bool HouseMapLayer::placeWall(const HouseObject* kind, bool keepId)
{
    return isWall(kind) && replaceSurface(m_wall, kind, keepId, roomLayer::kWall);
}

bool HouseMapLayer::placeExFloor(const HouseObject* kind)
{
    // The pattern is needed only while the pieces are laid and is not kept, unlike those of the
    // floor and the wall. So laying the same kind again is not refused here.
    const Ref<HouseMapObject> pattern = isFloor(kind) ? makeObject(kind) : nullptr;
    if (!pattern)
        return false;
    removeSurface(kind->type, roomLayer::kExFloor);
    tilingFloor(roomLayer::kExFloor, *pattern);
    return true;
}

bool HouseMapLayer::replaceSurface(Ref<HouseMapObject>& surface, const HouseObject* kind, bool keepId,
                                   const char* layerName)
{
    // Kinds are compared by address, which tells whether this very record is laid already.
    if (surface && surface->object() == kind)
        return false;
    // Made before anything is removed, so that a failure leaves the old surface whole.
    const Ref<HouseMapObject> pattern = makeObject(kind);
    if (!pattern)
        return false;
    removeSurface(kind->type, layerName);
    surface = pattern;
    // A new thing takes the next id and moves the counter on. With keepId the counter stays
    // untouched.
    if (!keepId)
        pattern->setClientActionId(EnvMgr::instance()->houseClientActionId++);
    if (isFloor(kind))
        tilingFloor(layerName, *pattern);
    else
        tilingWall(*pattern);
    return true;
}

void HouseMapLayer::removeSurface(const std::string& type, const char* layerName)
{
    // The loop runs over a copy, since removing an object may change the list itself.
    const std::vector<HouseMapObject*> objects = m_objects;
    for (HouseMapObject* object : objects)
        if (object->isOfType(type) && isEnablePosOnLayer(layerName, object->tilePos(), {1, 1}))
            removeMapObject(object);
}

/// From the top tile on, piece beside piece, wherever a whole one has its place.
void HouseMapLayer::tilingFloor(const char* layerName, const HouseMapObject& pattern)
{
    const Point top = getTopTile(layerName);
    const Size piece = pattern.footprint();
    // At least 1, or a footprint of 0 would keep the loops from ever moving on.
    const int width = std::max(static_cast<int>(piece.width), 1),
              height = std::max(static_cast<int>(piece.height), 1);
    // Each step in either direction leads a row down, so the map's height is bound enough for
    // both. A place that does not fit is skipped and the search goes on, as the layer may widen
    // farther down. A piece of 2 by 2 is tried at steps 0, 2, 4 and so on.
    for (int right = 0; right < m_mapHeight; right += width)
        for (int left = 0; left < m_mapHeight; left += height)
            if (const Point tile = stepped(top, right, left); isEnablePosOnLayer(layerName, tile, piece))
                placePiece(pattern, tile, false, 0);
}

/// Two rows that meet in the top corner. The left one is mirrored.
void HouseMapLayer::tilingWall(const HouseMapObject& pattern)
{
    const Point top = getTopTile(roomLayer::kWall);
    const auto [width, height] = pattern.footprint();
    const int length = std::max(static_cast<int>(width), 1);
    for (const bool isLeft : {false, true}) {
        // A mirrored piece lies along the other axis: 3 by 1 on the right becomes 1 by 3 on the
        // left.
        const Size piece = isLeft ? Size{height, width} : Size{width, height};
        // Both rows start at the top tile and count from 0. Pieces of length 3 stand at steps 0, 3
        // and 6, and the first that does not fit ends the row. A length of 0 would test the same
        // tile forever.
        for (int index = 0;; ++index) {
            const Point tile = isLeft ? stepped(top, 0, index * length) : stepped(top, index * length, 0);
            if (!isEnablePosOnLayer(roomLayer::kWall, tile, piece))
                break;
            placePiece(pattern, tile, isLeft, index);
        }
    }
}

void HouseMapLayer::placePiece(const HouseMapObject& pattern, Point tile, bool flipped, int index)
{
    // Each piece is a new object of the pattern's kind. One that cannot be made leaves a gap, and
    // the others are still laid.
    HouseMapObject* piece = addMapObject(pattern.object());
    if (!piece)
        return;
    piece->setFlip(flipped);
    piece->setTilePos(static_cast<int>(tile.x), static_cast<int>(tile.y));
    // Only wall pieces are told their number in the row.
    if (auto* wall = dynamic_cast<HouseWall*>(piece))
        wall->setVisibleResource(index);
}
