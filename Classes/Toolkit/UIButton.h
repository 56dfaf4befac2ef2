// A button of three pictures for screens that get their touches from the router: the screen hands them on.
#pragma once

#include "Toolkit/LayerTouch.h"
#include "engine/Named.h"
#include "engine/Picture.h"

class UIButton : public LayerTouch
{
public:
    void setTapAction(Action action) { m_tapAction = std::move(action); }

    bool pbTouchBegan(Touch* touch) override;
    bool pbTouchMoved(Touch* touch) override;
    bool pbTouchEnded(Touch* touch) override;
    bool pbTouchCancelled(Touch*) override { return false; }
    bool isSelected(Point world) override { return hit(world); }

private:
    void onUILoaded() override { showDown(false); }
    void showDown(bool down);

    Named<Picture> m_normal{this, "image_normal"};
    Named<Picture> m_down{this, "image_down"};
    Named<Picture> m_disabled{this, "image_disable"};
    Action m_tapAction;
    bool m_pressed = false;
};
