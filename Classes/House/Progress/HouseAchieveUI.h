// The achievements of the house, each with the step that is next, and the popup that pays for a reached one.
#pragma once

#include "Progress/AchieveStepScreens.h"
#include "Toolkit/ItemList.h"

AchieveLook lookOfHouseAchieve(int achieveId, int step);

class HouseAchieveCell : public AchieveStepRow
{
private:
    AchieveStepList& list() const override;
    AchieveLook lookOf(const AchieveStepInfo& info, int step) const override;
    void openClaim(const AchieveStepInfo& info, const AchieveLook& look) override;
};

class HouseAchieveUI : public AchieveListScreen
{
public:
    static Ref<HouseAchieveUI> createFromUIFile();

private:
    void onUILoaded() override;

    Ref<ItemList<HouseAchieveCell>> m_rows;
};

class HouseAchieveTimelinePopupUI : public AchieveStepClaim
{
private:
    AchieveStepList& list() const override;
    void pay(const AchieveStepInfo& info, int step, bool isShared) override;
};
