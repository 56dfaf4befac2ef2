// The player's residents, of whom he chooses one for a place of the house. A button changes their order.
#pragma once

#include "Residents/ResidentPicker.h"

class ResidentCollectionUI : public ResidentPicker
{
public:
    static Ref<ResidentCollectionUI> createFromUIFile();
    bool open() override;

    int m_slot = 0;

private:
    void onUILoaded() override;
    std::vector<int> listResidents() override;
    void showBonus(ResidentBonusUI& badge, const ResidentFacts& resident) override;
    void choose(const ResidentFacts& resident) override;

    void onSort();
    void setSortTypeLabel();

    Named<Label> m_sortType{this, "lbl_sort_type"};
};
