/*
 * Follows one finger from its coming down to its lifting. m_hasTouch says that the touch belongs
 * to the popup, m_held which icon it drags; without an icon the touch is about the subject beside
 * them. A drag is cut into short steps, and however it ends, the icon goes back through
 * revertSelectedIcon.
 */
#include "Growing/DragPopup.h"

#include "Farm/Stage.h"
#include "Map/MapLayer.h"
#include "engine/Touch.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace {

constexpr float kMostSteps = 32; // each may search the whole farm

/// Into how many the finger's last move must be cut, so that none is longer than half a tile is high.
int stepsOf(const Touch& touch)
{
    const MapLayer* map = Stage::g_stage->mapLayer();
    if (!map)
        return 1;
    const float way =
        map->convertToMapSpace(touch.location()).distanceTo(map->convertToMapSpace(touch.previousLocation()));
    const float step = std::abs((map->centerOfTile({}) - map->positionAt(0, 0)).y);
    // If half a tile is 16 high, a move of 40 gives 2.5, rounded up to 3 steps. Beyond 32 steps
    // they grow longer instead of more.
    return way > step ? static_cast<int>(std::min(std::ceil(way / step), kMostSteps)) : 1;
}

} // namespace

bool DragPopup::isSwallowTouch(Touch* touch)
{
    return getIconSelected(touch->location()) != nullptr;
}

bool DragPopup::pbTouchBegan(Touch* touch)
{
    m_hasTouch = false;
    if (!isOpen() || !parent())
        return false;
    // An icon still held from an earlier touch goes back before a new one is chosen.
    revertSelectedIcon();
    m_held = getIconSelected(touch->location());
    if (m_held)
        onIconTaken(touch);
    return m_hasTouch = m_held || staysFor(touch);
}

bool DragPopup::pbTouchMoved(Touch* touch)
{
    if (!m_hasTouch)
        return false;
    if (!m_held || !parent()) {
        onSlidAway();
        return false;
    }
    dragAlong(*touch);
    return true;
}

void DragPopup::dragAlong(const Touch& touch)
{
    const int steps = stepsOf(touch);
    const auto finger = make<Touch>(touch.finger(), touch.previousLocation());
    // A dialog that opens on the way takes the finger, and the icon goes home.
    for (int left = steps - 1; left >= 0 && m_held; --left) {
        // Counts down to the finger's present place: with 4 steps the icon is told of a quarter, a
        // half, three quarters and the whole way.
        finger->moveTo(touch.location() -
                       touch.delta() * (static_cast<float>(left) / static_cast<float>(steps)));
        onIconDragged(finger);
    }
}

bool DragPopup::pbTouchEnded(Touch* touch)
{
    if (!std::exchange(m_hasTouch, false))
        return false;
    if (m_held) {
        // The drop comes before the icon is put back, so that heldIcon() still names it there.
        onIconDropped(touch);
        Stage::g_stage->setFocusedLayer(nullptr);
        revertSelectedIcon();
    } else if (staysFor(touch)) {
        onSubjectTapped(touch);
    }
    return false;
}

bool DragPopup::pbTouchCancelled(Touch*)
{
    if (std::exchange(m_hasTouch, false)) {
        Stage::g_stage->setFocusedLayer(nullptr);
        onTouchLost();
    }
    return false;
}

void DragPopup::onTouchLost()
{
    revertSelectedIcon();
    close();
}

void DragPopup::revertSelectedIcon()
{
    // m_held is emptied before putBack, so a call that comes back here does nothing, and the loop
    // in dragAlong ends.
    if (DragIcon* icon = std::exchange(m_held, nullptr))
        putBack(*icon);
}

bool DragPopup::staysFor(Touch* touch)
{
    if (isOnSubject(touch))
        return true;
    close();
    return false;
}
