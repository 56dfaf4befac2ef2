// The party before a battle: its five places, what it can do together, and how many battles the player can
// enter.
#pragma once

#include "Toolkit/JellButton.h"
#include "Toolkit/UILayerModal.h"
#include "engine/Label.h"

#include <string>

class BattleCombatActor;
class ResidentInfo;

/// One place of the party. 0 is the key man's, who is always there.
class BattleCombatLobbyTableItem : public Layer
{
public:
    void refresh(int slot, int residentId);

    /// What the one who stands here adds to an attack, in points and in percent.
    int power() const { return m_power; }
    int supportRate() const { return m_supportRate; }

private:
    void onUILoaded() override;
    void onOccupied();
    void showKeyMan();
    void showSupporter(const ResidentInfo& resident);
    void showAttacker(const ResidentInfo& resident);
    BattleCombatActor* showFigure(const std::string& file);

    Named<Node> m_figure{this, "occupied_uif"};
    Named<Label> m_powerText{this, "power"};
    Named<Label> m_rateText{this, "power_rate"};
    Named<Picture> m_attribute{this, "icon"};
    Named<Node> m_arrow{this, "arrow"};
    Named<Label> m_entries{this, "remain_count"};
    int m_slot = 0;
    int m_residentId = 0; ///< 0 while the place is free
    int m_power = 0;
    int m_supportRate = 0;
};

class BattleCombatLobbyUI : public UILayerModal
{
public:
    static Ref<BattleCombatLobbyUI> createFromUIFile();
    bool open() override;
    bool close() override;
    void refresh() override;
    /// Only its buttons close it.
    bool isBoardTouched(Touch*) override { return true; }

    /// Where hints about the party appear, on the stage.
    Point getInfoNode() const;

private:
    void onUILoaded() override;
    void onBattle();

    Named<Label> m_totalPower{this, "lbl_total_power"};
    Named<Label> m_entries{this, "lbl_battle_count"};
    Named<JellButton> m_battle{this, "btn_pick"};
    Named<Node> m_infoPlace{this, "info_node"};
    Numbered<BattleCombatLobbyTableItem, 5> m_places{this, "item{n}", 0};
};

/// How a raid is fought.
class BattleCombatTip : public UILayerModal
{
public:
    static Ref<BattleCombatTip> createFromUIFile();
    bool open() override;

private:
    void onUILoaded() override;
};
