// A popup that belongs to the screen which has called for it: it stands over that one, and goes with it.
#pragma once

#include "Toolkit/UILayer.h"

/// Null, for a popup that could not be made, does nothing.
inline void openOver(UILayer* screen, const Ref<UILayer>& popup)
{
    if (!popup)
        return;
    screen->addChild(popup);
    if (!popup->open())
        popup->removeFromParent();
}
