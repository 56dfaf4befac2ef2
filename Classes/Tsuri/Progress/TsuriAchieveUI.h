// The achievements of fishing, each with the step that is next, and the popup that claims a reached one. What
// it brings comes by mail.
#pragma once

#include "Progress/AchieveStepScreens.h"
#include "Toolkit/ItemList.h"

AchieveLook lookOfTsuriAchieve(int achieveId, int step);

class TsuriAchieveCell : public AchieveStepRow
{
private:
    AchieveStepList& list() const override;
    AchieveLook lookOf(const AchieveStepInfo& info, int step) const override;
    void openClaim(const AchieveStepInfo& info, const AchieveLook& look) override;
};

class TsuriAchieveUI : public AchieveListScreen
{
public:
    static Ref<TsuriAchieveUI> createFromUIFile();

private:
    void onUILoaded() override;

    Ref<ItemList<TsuriAchieveCell>> m_rows;
};

class TsuriAchieveTimelinePopupUI : public AchieveStepClaim
{
private:
    AchieveStepList& list() const override;
    void pay(const AchieveStepInfo& info, int step, bool isShared) override;
};
