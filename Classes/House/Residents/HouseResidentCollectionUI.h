// The player's lodgers, of whom he chooses one for a door of his rooms.
#pragma once

#include "Residents/ResidentPicker.h"

class HouseResidentCollectionUI : public ResidentPicker
{
public:
    static Ref<HouseResidentCollectionUI> createFromUIFile();

    int m_slot = 0;

private:
    Cards cards() const override;
    std::vector<int> listResidents() override;
    std::optional<ResidentFacts> factsOf(int id) const override { return ResidentFacts::ofHouse(id); }
    void showBonus(ResidentBonusUI& badge, const ResidentFacts& resident) override;
    void choose(const ResidentFacts& resident) override;
    bool isJustWon(int id) const override;
    void onOpened() override;
    void onClosed() override;
    void showIndicatorGuide() override;
};
