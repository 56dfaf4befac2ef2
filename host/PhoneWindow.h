// A window of the phone itself, over the game. Touches and the Back key are for it alone.
#pragma once

#include "engine/Layer.h"

namespace host {

class PhoneWindow : public engine::Layer
{
public:
    /// For the text that is being edited, else for the topmost window, else for the game.
    static void pressBack();
    /// As by Back.
    static void closeAll();

    PhoneWindow() { enableTouch(); }
    bool onTouchBegan(engine::Touch*, engine::TouchEvent*) override { return true; }

protected:
    virtual void goBack() = 0;
};

} // namespace host
