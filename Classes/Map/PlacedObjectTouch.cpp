/*
 * Decides whether a touch means this object and turns the touch into a tap, a hold or a drag.
 * isSelected() notes the kind of hit in m_selectionPriority; then pbTouchBegan() sets m_pressed,
 * which the move and end handlers read to tell a touch on the object from one elsewhere. Outside
 * move mode a short touch ends in onTouched(); in move mode the handlers pass the work to
 * followFinger(), confirmByTapElsewhere() and confirmOnLostTouch().
 */
#include "Base/EnvMgr.h"
#include "Map/MapView.h"
#include "Map/PlacedObject.h"
#include "MapObjects/ObjectBalloon.h"
#include "Modes/StageInterface.h"
#include "Toolkit/NodeUtil.h"
#include "engine/Device.h"
#include "engine/Picture.h"

#include <algorithm>
#include <cmath>

namespace {

/// No picture reaches further from its tile than this, or than its footprint.
constexpr float kPictureReach = 5;

void hideHoldRing()
{
    if (StageInterface* stage = StageInterface::m_instance)
        stage->hideMapObjectEditProgress();
}

} // namespace

bool PlacedObject::isSelected(Point world)
{
    // The balloon is asked before hitAt(), so it counts even where the distance test there would
    // turn the touch down.
    if (!isVisible())
        m_selectionPriority = kNoHit;
    else
        m_selectionPriority = ObjectBalloon::isCallAt(*this, world) ? kBalloonHit : hitAt(world);
    return m_selectionPriority != kNoHit;
}

int PlacedObject::hitAt(Point world)
{
    // This comes first: it is cheap, and it makes sure of the stage and of m_top, which the tests
    // below use without asking.
    if (!isNearTouchedTile(kPictureReach))
        return kNoHit;
    if ((m_inMovable && NodeUtil::getSelected(m_top, world, nullptr)) || isAloneOnTouchedTile())
        return kTileHit;
    return isPictureAt(world) ? kPictureHit : kNoHit;
}

bool PlacedObject::isNearTouchedTile(float leastReach) const
{
    if (!m_top || !StageInterface::m_instance)
        return false;
    const Point apart = StageInterface::m_instance->touchedTilePos() - m_place.tile;
    // Two columns and six rows apart give 2 + 3 = 5, still within a reach of 5; a seventh row
    // gives 5.5, rounded to 6, and is too far.
    const float distance =
        std::round(std::abs(apart.x) + std::abs(apart.y) / 2); // rows are half a tile apart
    return distance <= std::max({m_footprint.width, m_footprint.height, leastReach});
}

bool PlacedObject::isAloneOnTouchedTile()
{
    const Point tile = StageInterface::m_instance->touchedTilePos();
    const int x = static_cast<int>(tile.x), y = static_cast<int>(tile.y);
    return covers(x, y) && isAloneOn(x, y);
}

bool PlacedObject::isFootprintAt(Point world) const
{
    const MapView* map = mapView();
    if (!map)
        return false;
    const Point tile = map->tileUnder(map->convertToMapSpace(world));
    const Tiles covered = MapView::tileArrayAt(m_place.tile, m_footprint);
    return std::ranges::count(covered, std::pair(static_cast<int>(tile.x), static_cast<int>(tile.y))) > 0;
}

bool PlacedObject::isPictureAt(Point world) const
{
    return m_batch ? NodeUtil::getSelectedBatchNode(m_batch, world, nullptr)
                   : NodeUtil::getSelected(m_top, world, nullptr);
}

bool PlacedObject::isTouchable()
{
    return EnvMgr::instance()->isOwnHome();
}

bool PlacedObject::pbTouchBegan(Touch* touch)
{
    if (!isTouchable()) {
        bounce();
        playTouchSound();
        return false;
    }
    m_pressed = true;
    m_touchBegin = touch->location();
    if (!m_inMovable) {
        if (!isMovable())
            return true;
        StageInterface::m_instance->showMapObjectEditProgress(this);
    }
    // From the finger to the object on the screen. followFinger() adds it back, so the object does
    // not jump to the fingertip.
    if (const MapView* map = mapView())
        m_dragOffset = map->convertMapPosToLayerPos(position()) - m_touchBegin;
    return true;
}

bool PlacedObject::pbTouchMoved(Touch* touch)
{
    if (!m_pressed)
        return false;
    if (m_inMovable) {
        followFinger(touch);
    } else if (touch->location().distanceTo(m_touchBegin) > Device::tapLimit()) {
        // The finger has wandered too far for a tap or a hold. With m_pressed cleared, the end of
        // this touch does nothing.
        m_pressed = false;
        hideHoldRing();
    }
    return m_pressed;
}

bool PlacedObject::pbTouchEnded(Touch* touch)
{
    const bool wasPressed = std::exchange(m_pressed, false);
    if (m_inMovable) {
        // Letting go after a drag leaves the object in move mode; a touch that did not begin on it
        // may confirm the place.
        if (!wasPressed)
            confirmByTapElsewhere(touch);
        return false;
    }
    if (!wasPressed)
        return false;
    hideHoldRing();
    if (!m_inMovable)
        onTouched(touch);
    return true;
}

bool PlacedObject::pbTouchCancelled(Touch*)
{
    if (m_inMovable) {
        stopFollowingWithPopup();
    } else {
        m_pressed = false;
        hideHoldRing(); // or it would fill with no finger on the object
    }
    return false;
}

void PlacedObject::onTouchLost()
{
    hideHoldRing();
    // While the edit bar has the focus, the object stays in move mode.
    if (const StageInterface* stage = StageInterface::m_instance; stage && stage->isMapObjectEditUIFocused())
        return;
    if (m_inMovable)
        confirmOnLostTouch();
    else
        resetMovable();
}
