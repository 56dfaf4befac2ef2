// How far the player has mastered a building, and what each grade brings. From here he may buy an order that
// pays a ribbon.
#pragma once

#include "Inventory/ItemInfo.h"
#include "Toolkit/UILayerModal.h"
#include "engine/Label.h"

class Building;
class Object;

class MasteryUI : public UILayerModal
{
public:
    static Ref<MasteryUI> createFromUIFile();
    /// Before it opens.
    void setBuilding(Building* building);
    bool open() override;

    /// A finger on the icon of a bonus has it explained.
    bool pbTouchBegan(Touch* touch) override;
    bool pbTouchMoved(Touch* touch) override;
    bool pbTouchEnded(Touch* touch) override;
    bool pbTouchCancelled(Touch* touch) override { return pbTouchEnded(touch); }
    bool outlastsLackOfGems() const override { return true; }

private:
    void onUILoaded() override;
    const Object* kind() const;
    void showGrades(const Object& kind);
    void showRibbons(const Object& kind);
    void onGetRibbonOrder();
    void leadToBoard(int slot);

    Named<Node> m_masterNode{this, "master_node"};
    Named<Node> m_gaugeNode{this, "gauge_node"};
    Named<Label> m_title{this, "title"};
    Named<Label> m_description{this, "description"};
    Numbered<Picture, 5> m_stars{this, "star{n}"};
    Numbered<Picture, 5> m_bonusIcons{this, "bonus_icon{n}"};
    Numbered<Label, 5> m_bonusLabels{this, "lbl_bonus{n}"};
    Named<Label> m_count{this, "count"};
    Named<Panel> m_gauge{this, "gauge"};
    Named<Node> m_upgradeBtn{this, "upgrade_btn"};
    Named<Node> m_npcNode{this, "npc_node"};
    Ref<ItemInfo> m_info;
    Weak<Building> m_building;
};
