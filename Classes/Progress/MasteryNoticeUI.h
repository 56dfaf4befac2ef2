// The popups that follow a building's new grade, each opened as the one before closes: the notice, the
// bonus, and at the top its rewards. The last one begins the master's cutscene, where there is one.
#pragma once

#include "Toolkit/UILayerModal.h"
#include "engine/Label.h"

class MapObject;
class Object;

class MasteryPopup : public UILayerModal
{
public:
    void setMapObject(MapObject* building);
    bool isBoardTouched(Touch*) override { return true; }
    bool opensNext() const override { return true; }

protected:
    /// Null once the building has left the farm: the chain ends there.
    const Object* kind() const;
    void startCutscene() const;

    Weak<MapObject> m_mapObject;
};

class MasteryNoticeUI : public MasteryPopup
{
public:
    static Ref<MasteryNoticeUI> createFromUIFile();
    bool open() override;
    bool close() override;

private:
    void onUILoaded() override;

    Named<Node> m_npcNode{this, "npc_node"};
};

class MasteryBonusUI : public MasteryPopup
{
public:
    static Ref<MasteryBonusUI> createFromUIFile() { return readUI<MasteryBonusUI>("mastery_bonus_popup"); }
    void refresh() override;
    bool close() override;

private:
    void onUILoaded() override;

    Named<Label> m_message{this, "message"};
    Named<Label> m_bonus{this, "lbl_bonus"};
    Named<Picture> m_bonusIcon{this, "bonus_icon"};
};

class MasterySpUI : public MasteryPopup
{
public:
    static Ref<MasterySpUI> createFromUIFile() { return readUI<MasterySpUI>("mastery_bonus_special_popup"); }
    bool close() override;

private:
    void onUILoaded() override;
};
