// A screen that dims what lies behind it, takes every touch while it is shown, and closes when a touch starts
// and ends off its board.
#pragma once

#include "Toolkit/MakeItemInterface.h"
#include "Toolkit/UILayer.h"
#include "engine/Named.h"
#include "engine/Picture.h"

#include <string>

class UILayerModal : public UILayer, public MakeItemInterface
{
public:
    bool init() override;
    void onEnter() override;
    void onExit() override;
    bool open() override;
    /// Also takes the screen out of the scene.
    bool close() override;

    bool keepsHudAtRest() const override { return true; }
    virtual bool isBoardTouched(Touch* touch);
    /// A touch off the board.
    virtual void onBg();
    /// A screen stacked on this one leaves out its own dimming, unless this one is a shop.
    virtual bool dimsForChildren() const { return true; }

    bool onTouchBegan(Touch* touch, TouchEvent* event) override;
    void onTouchMoved(Touch* touch, TouchEvent* event) override;
    void onTouchEnded(Touch* touch, TouchEvent* event) override;
    void onTouchCancelled(Touch* touch, TouchEvent* event) override;

    /// The name under which tutorials wait for this screen.
    void setTriggerName(const std::string& name) { m_triggerName = name; }

protected:
    Ref<Picture> m_dimBackground;
    Named<Panel> m_board{this, "board", kOptional};
    Named<ColorLayer> m_customBackground{this, "bg_custom", kOptional};
    /// Cleared in the constructors of screens that get their touches from the stage.
    bool m_modalTouch = true;
    bool m_beganOnBoard = false;
    bool m_boardTouchAccepted = false;
    std::string m_triggerName;
    std::string m_className;
};
