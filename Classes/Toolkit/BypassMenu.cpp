#include "Toolkit/BypassMenu.h"

#include "Toolkit/GeometryUtil.h"
#include "engine/Device.h"

namespace {

/// In inches, for a screen of so many dots per inch.
float dragLimit()
{
    return static_cast<float>(Device::dpi()) * 0.04375f / 160;
}

} // namespace

bool BypassMenu::onTouchBegan(Touch* touch, TouchEvent* event)
{
    if (m_bypassed || !Menu::onTouchBegan(touch, event))
        return false;
    m_touchStart = touch->location();
    return true;
}

void BypassMenu::onTouchMoved(Touch* touch, TouchEvent* event)
{
    const float way = m_touchStart.distanceTo(touch->location());
    if (m_selectedButton && MeasureUtil::convertDistanceFromPointToInch(way) > dragLimit())
        cancelAndDispatchTouch(touch, event);
    else
        Menu::onTouchMoved(touch, event);
}

void BypassMenu::cancelAndDispatchTouch(Touch*, TouchEvent* event)
{
    if (!event)
        return;
    TouchEvent again = *event;
    again.phase = TouchPhase::Cancelled;
    TouchDispatcher::dispatch(again);
    // Only while the touch is offered anew: somebody before this menu may take it, and the next tap is ours
    // again.
    m_bypassed = true;
    again.phase = TouchPhase::Began;
    TouchDispatcher::dispatch(again);
    m_bypassed = false;
}
