#include "Toolkit/BypassMenu.h"

#include "engine/Device.h"

bool BypassMenu::onTouchBegan(Touch* touch, TouchEvent* event)
{
    if (m_bypassed || !Menu::onTouchBegan(touch, event))
        return false;
    m_touchStart = touch->location();
    return true;
}

void BypassMenu::onTouchMoved(Touch* touch, TouchEvent* event)
{
    if (m_selectedButton && m_touchStart.distanceTo(touch->location()) > Device::tapLimit())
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
