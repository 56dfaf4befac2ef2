// One lodger of the house: what he brings, and how many of his decorations the player has had from him. Its
// buttons move him into the place that HouseResidentMgr has as its target, or out of his own.
#pragma once

#include "House/Shops/HouseGachaBonusUI.h"
#include "Residents/ResidentSheet.h"

class HouseResidentEditPopupUI : public ResidentSheet
{
public:
    static Ref<HouseResidentEditPopupUI> createFromUIFile(bool infoMode);
    bool close() override;
    void refresh() override { m_bonus->showBonus("HOUSE_RESIDENT", m_residentId); }
    void refreshDecoCount();

private:
    void onUILoaded() override;
    std::optional<ResidentFacts> facts() const override { return ResidentFacts::ofHouse(m_residentId); }
    void show(const ResidentFacts& resident) override;
    std::string pictureOf(const Reward& reward) const override;
    std::string gradeHelp() const override;
    std::string timeHelp() const override;
    void onSelect() override;
    void onRelease() override;
    void onChange() override;
    void onDecoList();

    Named<Picture> m_decoration{this, "spr_rep_obj"};
    Named<Label> m_decoCount{this, "lbl_deco_count"};
    Named<HouseGachaBonusUI> m_bonus{this, "bonus"};
};
