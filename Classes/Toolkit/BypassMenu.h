// A menu for buttons in the rows of a list. When the finger moves on, the menu gives the touch up: the button
// does not fire, and the list scrolls as if it had been touched itself.
#pragma once

#include "Engine.h"
#include "engine/Menu.h"

class BypassMenu : public Menu
{
public:
    bool onTouchBegan(Touch* touch, TouchEvent* event) override;
    void onTouchMoved(Touch* touch, TouchEvent* event) override;

    /// Ends the touch for everybody who follows it, and offers it anew.
    void cancelAndDispatchTouch(Touch* touch, TouchEvent* event);

private:
    Point m_touchStart;
};
