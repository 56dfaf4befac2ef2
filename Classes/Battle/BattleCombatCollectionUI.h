// The residents who could take a place in the raid's party, the strongest first. A tap shows one in full,
// with the buttons that take or release him.
#pragma once

#include "Residents/ResidentPicker.h"

/// An attacker also tells how hard he hits this robot, and whether what he plays beats it.
class BattleCombatCollectionItem : public ResidentTableItem
{
public:
    void setResidentInfo(const ResidentFacts& resident) override;

private:
    Named<Node> m_battleNode{this, "battle_node"};
    Named<Picture> m_type{this, "type_icon"};
    Named<Label> m_power{this, "battle_damage"};
    Named<Node> m_arrow{this, "arrow"};
};

class BattleCombatCollectionUI : public ResidentPicker
{
public:
    static Ref<BattleCombatCollectionUI> createFromUIFile();

    int m_openType = 0; ///< an OPEN_TYPE of the popup, when the list was opened to replace somebody

private:
    Cards cards() const override;
    std::vector<int> listResidents() override;
    std::optional<ResidentFacts> factsOf(int id) const override;
    void showBonus(ResidentBonusUI& badge, const ResidentFacts& resident) override;
    void choose(const ResidentFacts& resident) override;

    // No lesson tells of this list.
    bool isJustWon(int) const override { return false; }
    void onOpened() override {}
    void onClosed() override {}
    void showIndicatorGuide() override {}
};
