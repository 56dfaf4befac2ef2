// A button of three pictures for screens that get their touches from the router: the screen hands them on.
#pragma once

#include "Toolkit/LayerTouch.h"
#include "engine/Picture.h"
#include "engine/UIFile.h"

class UIButton : public LayerTouch, public MemberAssigner, public LoadedListener
{
public:
    void setTapAction(Action action) { m_tapAction = std::move(action); }

    bool pbTouchBegan(Touch* touch) override;
    bool pbTouchMoved(Touch* touch) override;
    bool pbTouchEnded(Touch* touch) override;
    bool pbTouchCancelled(Touch*) override { return false; }
    bool isSelected(Point world) override { return hit(world); }

    bool onAssignUIFileMember(Node* target, const std::string& name, Node* node) override;
    void onUIFileLoaded(Node*) override { showDown(false); }

private:
    void showDown(bool down);

    Ref<Picture> m_normal;
    Ref<Picture> m_down;
    Ref<Picture> m_disabled;
    Action m_tapAction;
    bool m_pressed = false;
};
