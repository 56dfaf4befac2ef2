// A screen that lets touches through unless it claims them.
#pragma once

#include "Toolkit/UILayer.h"

class UILayerModaless : public UILayer
{
public:
    void onEnter() override;
    void onExit() override;
    void onUILoaded() override;

    /// Puts a dragged icon back.
    virtual void revertSelectedIcon() {}
    virtual bool isSwallowTouch(Touch*) { return m_ownListener; }
    /// On this screen or anything in it.
    virtual bool isTouched(Touch* touch) { return isTouched(this, touch); }
    static bool isTouched(Node* node, Touch* touch);

    bool closesForCamera() const override { return !closesByItself() && !showsHelpers(); }

    bool onTouchBegan(Touch* touch, TouchEvent* event) override;
    void onTouchMoved(Touch* touch, TouchEvent* event) override;
    void onTouchEnded(Touch* touch, TouchEvent* event) override;
    void onTouchCancelled(Touch* touch, TouchEvent* event) override;

protected:
    /// Set by screens whose icons are dragged onto the map: they hear touches before everything in the scene.
    bool m_ownListener = false;
};
