#include "Toolkit/BypassMenu.h"

#include "engine/Device.h"

namespace {

/// While one menu passes a touch on, none takes it: the finger may be on the next row by then.
bool g_isPassingOn = false;

} // namespace

bool BypassMenu::onTouchBegan(Touch* touch, TouchEvent* event)
{
    if (g_isPassingOn || !Menu::onTouchBegan(touch, event))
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
    g_isPassingOn = true;
    again.phase = TouchPhase::Began;
    TouchDispatcher::dispatch(again);
    g_isPassingOn = false;
}
