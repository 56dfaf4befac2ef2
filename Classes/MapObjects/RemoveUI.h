// The small popup that offers the tool for an obstacle, and for a withered fruit tree also the tag that asks
// friends for help. The tool does its work the moment it is dragged over the obstacle. The stage keeps one.
#pragma once

#include "Toolkit/UILayerModaless.h"

class MapObject;
class SeedIcon;

class RemoveUI : public UILayerModaless
{
public:
    static Ref<RemoveUI> createFromUIFile();
    RemoveUI();
    ~RemoveUI() override;

    void setMapObject(MapObject* target);

    bool pbTouchBegan(Touch* touch) override;
    bool pbTouchMoved(Touch* touch) override;
    bool pbTouchEnded(Touch* touch) override;
    bool pbTouchCancelled(Touch* touch) override;
    void onTouchLost() override;
    bool isSwallowTouch(Touch* touch) override { return iconAt(touch) != nullptr; }
    void revertSelectedIcon() override;

private:
    void onUILoaded() override;
    SeedIcon* iconAt(Touch* touch) const;
    /// Closes unless the touch is on the target.
    bool staysFor(Touch* touch);
    void markTarget();
    bool offerToTarget(Touch* touch);

    Named<SeedIcon> m_tool;
    Named<SeedIcon> m_helpTag;
    Numbered<Node, 2> m_backgrounds{this, "bg{n}"};
    Ref<Node> m_tileIndicator;
    Weak<MapObject> m_target;
    SeedIcon* m_dragged = nullptr;
};
