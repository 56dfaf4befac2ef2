// The popup beside a special place of the farm that the player's level does not open yet: who or what it is,
// and from which level on. The next touch takes it away.
#pragma once

#include "Toolkit/UILayerModaless.h"
#include "engine/Label.h"
#include "engine/Picture.h"

class MapObject;

class BuildingUnlockInfoUI : public UILayerModaless
{
public:
    /// Makes one, fills it and opens it on the farm's stage.
    static void showBeside(MapObject* object);

    static Ref<BuildingUnlockInfoUI> createFromUIFile();
    void setInfo(MapObject* object);
    void refresh() override;
    /// Also takes it out of the scene.
    bool close() override;

    bool pbTouchBegan(Touch*) override { return onBg(); }
    bool pbTouchMoved(Touch*) override { return onBg(); }
    bool pbTouchEnded(Touch*) override { return onBg(); }
    bool pbTouchCancelled(Touch*) override;
    void onTouchLost() override;

private:
    void onUILoaded() override;
    /// Closes, and leaves the touch to others.
    bool onBg();

    Named<Picture> m_portrait{this, "portrait"};
    Named<Label> m_name{this, "name"};
    Named<Label> m_description{this, "description"};
    Named<Label> m_unlockLevel{this, "unlockLevel"};
    Named<Panel> m_iconBackground{this, "icon_bg"};
};
