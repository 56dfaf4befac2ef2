// What the player has caught so far, and with which rod.
#pragma once

#include "Toolkit/UILayerModal.h"
#include "engine/Label.h"

struct RodInfo;

class TsuriProfileUI : public UILayerModal
{
public:
    // Null when the layout cannot be loaded.
    static Ref<TsuriProfileUI> createFromUIFile();
    bool open() override;
    // Reads everything anew from the managers; the class keeps no copy of the figures.
    void refresh() override;

private:
    void onUILoaded() override;
    // The level is the player's own rod's, while RodInfo describes the kind.
    void showRod(const RodInfo& rod, int level);

    Named<Picture> m_rod{this, "spr_rod"};
    Named<Picture> m_rodGrade{this, "spr_rod_grade"};
    Named<Picture> m_rodColor{this, "spr_rod_color"};
    // Hidden below rank 3.
    Named<Picture> m_rodRarity{this, "rod_rarity_bg"};
    Named<Label> m_rodName{this, "lbl_rod_name"};
    Named<Label> m_rodType{this, "lbl_rod_type"};
    Named<Label> m_rodPower{this, "lbl_rod_power"};
    Named<Label> m_rodCritical{this, "lbl_rod_critical"};
    Named<Label> m_totalFishCount{this, "lbl_total_fish_count"};
    Named<Label> m_todayFishCount{this, "lbl_today_fish_count"};
    // Caught kinds of all kinds, with the percentage, such as "7/30 (23%)".
    Named<Label> m_completeFishCount{this, "lbl_complete_fish_count"};
    // Hidden while there is no known best fish; its labels stay and show placeholders.
    Named<Picture> m_bestFish{this, "spr_best_fish"};
    Named<Label> m_bestFishName{this, "lbl_best_fish_name"};
    Named<Label> m_bestFishLength{this, "lbl_best_fish_length"};
    Named<Label> m_bestFishDate{this, "lbl_best_fish_date"};
};
