// The small popup that offers the tool for an obstacle, and for a withered fruit tree also the tag that asks
// friends for help. The tool does its work the moment it is dragged over the obstacle. The stage keeps one.
#pragma once

#include "Growing/DragPopup.h"

class MapObject;
class SeedIcon;

class RemoveUI : public DragPopup
{
public:
    static Ref<RemoveUI> createFromUIFile();
    RemoveUI();
    ~RemoveUI() override;

    void setMapObject(MapObject* target);
    DragIcon* getIconSelected(Point world) const override;

private:
    void onUILoaded() override;
    void onIconTaken(Touch* touch) override;
    void onIconDragged(Touch* touch) override;
    void putBack(DragIcon& icon) override;
    bool isOnSubject(Touch* touch) override;
    void markTarget();
    bool offerToTarget(Touch* touch);

    Named<SeedIcon> m_tool;
    Named<SeedIcon> m_helpTag;
    Numbered<Node, 2> m_backgrounds{this, "bg{n}"};
    Ref<Node> m_tileIndicator;
    Weak<MapObject> m_target;
};
