/*
 * Decides whether a touch hits a map object and turns that touch into a tap, a hold or a drag.
 * isSelected() grades the hit in m_selectionPriority, with a distance test before the picture
 * test. pbTouchBegan() starts a press; outside move mode a full hold ring calls setMovable(),
 * while moving too far or lifting the finger hides the ring. m_pressed carries the press from one
 * callback to the next, and m_inMovable picks the branch in each.
 */
#include "Base/EnvMgr.h"
#include "Farm/Stage.h"
#include "Map/MapLayer.h"
#include "MapObjects/MapObject.h"
#include "Toolkit/NodeUtil.h"
#include "engine/Device.h"
#include "engine/Picture.h"

#include <algorithm>
#include <cmath>

namespace {

/// No picture reaches further from its tile than this, or than its footprint.
constexpr float kPictureReach = 5;

/// The ring that leads to move mode when it is full.
void showHoldRing(MapObject* object)
{
    // The ring can fill long after this call, so the callback holds the object weakly and does
    // nothing if it is gone by then.
    const auto onFull = [held = Weak(object)] {
        if (held)
            held->setMovable();
    };
    if (Stage* stage = Stage::g_stage)
        stage->showMapObjectEditProgress(object, onFull, true);
}

void hideHoldRing(MapObject* object)
{
    if (Stage* stage = Stage::g_stage; stage && stage->isMapObjectEditProgressShowing())
        stage->hideMapObjectEditProgress(object);
}

} // namespace

bool MapObject::isSelected(Point world)
{
    // Cleared first, so that an early return leaves no hit from an earlier touch.
    m_selectionPriority = kNoHit;
    if (!isNearTouchedTile(kPictureReach))
        return false;
    if ((m_inMovable && NodeUtil::getSelected(m_top, world, nullptr)) || isAloneOnTouchedTile())
        m_selectionPriority = kTileHit;
    else if (isPictureAt(world))
        m_selectionPriority = kPictureHit;
    return m_selectionPriority != kNoHit;
}

bool MapObject::isNearTouchedTile(float leastReach) const
{
    if (!m_top || !isVisible() || !Stage::g_stage)
        return false;
    const Point apart = Stage::g_stage->touchedTilePos() - m_place.tile;
    // Only the sum is rounded: 3 columns and 5 rows apart give 3 + 2.5 = 5.5, rounded to 6, which
    // is too far for a 1x1 object with a leastReach of 5.
    const float distance =
        std::round(std::abs(apart.x) + std::abs(apart.y) / 2); // rows are half a tile apart
    return distance <= std::max({m_footprint.width, m_footprint.height, leastReach});
}

// Needs a stage. isSelected() gets here only after isNearTouchedTile() has found one.
bool MapObject::isAloneOnTouchedTile()
{
    const Point tile = Stage::g_stage->touchedTilePos();
    const int x = static_cast<int>(tile.x), y = static_cast<int>(tile.y);
    return covers(x, y) && m_map && m_map->isAllowableTilePos("Meta", x, y, this);
}

bool MapObject::isFootprintAt(Point world) const
{
    if (!m_map)
        return false;
    const Point tile = m_map->tileUnder(m_map->convertToMapSpace(world));
    const Tiles covered = MapLayer::tileArrayAt(m_place.tile, m_footprint);
    return std::ranges::count(covered, std::pair(static_cast<int>(tile.x), static_cast<int>(tile.y))) > 0;
}

bool MapObject::isPictureAt(Point world) const
{
    return m_batch ? NodeUtil::getSelectedBatchNode(m_batch, world, nullptr)
                   : NodeUtil::getSelected(m_top, world, nullptr);
}

bool MapObject::isTouchable()
{
    return EnvMgr::instance()->isOwnHome();
}

bool MapObject::pbTouchBegan(Touch* touch)
{
    if (!isTouchable()) {
        bounce();
        playTouchSound();
        return false;
    }
    m_pressed = true;
    m_touchBegin = touch->location();
    if (!m_inMovable) {
        // An object that cannot be moved gets no ring, but stays pressed so that a tap still
        // reaches onTouched().
        if (!isMovable())
            return true;
        showHoldRing(this);
        m_moveTouch = m_touchBegin;
    }
    m_dragOffset = MapObject::getInputPos() - m_touchBegin;
    return true;
}

bool MapObject::pbTouchMoved(Touch* touch)
{
    if (!m_pressed)
        return false;
    if (m_inMovable) {
        followFinger(touch);
    } else if (touch->location().distanceTo(m_touchBegin) > Device::tapLimit()) {
        // Too far for a tap: with m_pressed cleared, pbTouchEnded() does not take the lift for
        // one.
        m_pressed = false;
        hideHoldRing(this);
    }
    return m_pressed;
}

bool MapObject::pbTouchEnded(Touch* touch)
{
    // Read and cleared in one step, so that every path below leaves the object unpressed.
    const bool wasPressed = std::exchange(m_pressed, false);
    if (m_inMovable) {
        if (!wasPressed)
            confirmByTapElsewhere(touch);
        return false;
    }
    if (!wasPressed)
        return false;
    hideHoldRing(this);
    if (!m_inMovable)
        onTouched(touch);
    return true;
}

bool MapObject::pbTouchCancelled(Touch*)
{
    if (m_inMovable) {
        stopFollowingWithPopup();
    } else {
        m_pressed = false;
        hideHoldRing(this); // or it would fill with no finger on the object
    }
    return false;
}

void MapObject::onTouchLost()
{
    hideHoldRing(this);
    if (Stage::g_stage && Stage::g_stage->isMapObjectEditUIFocused())
        return;
    if (m_inMovable)
        confirmOnLostTouch();
    else
        resetMovable();
}
