// A question that covers the screen and takes every touch until it is answered. Then it goes by itself. It
// needs no stage, so that it can also ask before there is one.
#pragma once

#include "Engine.h"
#include "engine/Layer.h"
#include "engine/Menu.h"
#include "engine/Named.h"

class QuestionPopup : public Layer
{
public:
    QuestionPopup() { enableTouch(); }

    bool onTouchBegan(Touch*, TouchEvent*) override { return true; }

protected:
    void onUILoaded() override;
    virtual void onOk() = 0;
    virtual void onCancel() = 0;
    /// At the next step of its actions: its answer is still being given.
    void leave();

private:
    Named<ImageButton> m_bg{this, "bg"};
};
