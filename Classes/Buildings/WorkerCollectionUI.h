// The residents who could work in a building, those first who would save the most time there.
#pragma once

#include "Residents/ResidentPicker.h"

class WorkerBuilding;

class WorkerCollectionUI : public ResidentPicker
{
public:
    static Ref<WorkerCollectionUI> createFromUIFile();
    /// On top of the current screen. The id is that of the worker who makes room; 0 for an empty place.
    void openFor(int replacedId, WorkerBuilding* building);

    int m_replacedId = 0;
    Weak<WorkerBuilding> m_building;

protected:
    Cards cards() const override;
    std::vector<int> listResidents() override;
    void showBonus(ResidentBonusUI& badge, const ResidentFacts& resident) override;
    void choose(const ResidentFacts& resident) override;

private:
    int efficiencyOf(int residentId) const;
};
