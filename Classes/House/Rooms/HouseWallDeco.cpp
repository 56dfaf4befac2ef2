/*
 * Lets a wall decoration answer a touch, follow a dragged point along the walls, and name its
 * guide.
 */
#include "House/Rooms/HouseWallDeco.h"

#include "House/Rooms/HouseMapLayer.h"

#include <algorithm>

void HouseWallDeco::onTouched(Touch*)
{
    bounce();
    playTouchSound();
}

void HouseWallDeco::playTouchSound()
{
    playHere("object_touch.mp3", m_touchSound);
}

void HouseWallDeco::hangNear(Point mapPoint)
{
    if (!m_room)
        return;
    // Turns and moves only on a real change, so dragging within one tile sets nothing again.
    if (const bool isOnLeftWall = m_room->isLeftOfWallCorner(mapPoint); isOnLeftWall != isFlipped())
        setFlip(isOnLeftWall);
    const Point tile = m_room->getNearCoords(roomLayer::kWall, mapPoint, m_footprint);
    if (tile != m_place.tile)
        setTilePos(static_cast<int>(tile.x), static_cast<int>(tile.y));
}

std::string HouseWallDeco::guideFile() const
{
    // The longer side decides: a footprint of 2 by 3 gives "edit_mode_vert_3".
    const float longer = std::max(m_footprint.width, m_footprint.height);
    return "edit_mode_vert_" + std::to_string(static_cast<int>(longer));
}

/// It hangs high above its tile.
bool HouseWallDeco::isNearTouchedTile(float) const
{
    // The reach is ignored; a visible decoration with m_top counts as near.
    return m_top && isVisible();
}
