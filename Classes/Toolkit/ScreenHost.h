// The running stage as the toolkit sees it. Screens report to it and are shown on it.
#pragma once

#include "Engine.h"

#include <string>

class UILayer;

class ScreenHost
{
public:
    /// Null before a stage exists.
    static ScreenHost* current();

    /// The stage itself: boxes, floating texts and effects are added to it, and it takes touches.
    virtual Layer* hostLayer() = 0;
    /// A screen that stands on the stage was closed.
    virtual void onCloseUI(UILayer* screen) = 0;
    /// A modal screen entered or left the scene.
    virtual void onUIShown() {}
    virtual void onUIHidden() {}
    virtual UILayer* getCurUI() { return nullptr; }
    virtual void closeModaless() {}
    virtual void openGemShopUI() = 0;
    /// The session is over: shows the message and starts again from the title.
    virtual void msgAndRestart(const std::string& message, const std::string& log) = 0;

protected:
    ~ScreenHost();
    /// The stage that was made last is the current one; a stage that goes clears only itself.
    void becomeCurrent();
};
