// The achievements of the farm, each with the step that is next, and the popup that pays for a reached one.
#pragma once

#include "Progress/AchieveMgr.h"
#include "Progress/AchieveScreens.h"

AchieveLook lookOf(const AchieveInfo& info, int step);

class AchieveCell : public AchieveRow
{
public:
    void setInfo(const AchieveInfo* info);
    int achieveId() const { return m_achieveId; }

    /// The first step that is not claimed, and its number. When all are: the last, and one more than its
    /// number.
    static const AchieveInfo::AchieveReward& getCurReward(const AchieveInfo& info, int& number);

private:
    void onUILoaded() override;
    void onRewardBtn();

    Named<Picture> m_rewardIcon{this, "reward_icon"};
    Named<Label> m_gems{this, "reward"};
    Named<Label> m_exp{this, "reward_exp"};
    int m_achieveId = 0;
};

class AchieveUI : public AchieveListScreen
{
public:
    static Ref<AchieveUI> createFromUIFile();

private:
    void onUILoaded() override;

    Ref<ItemList<AchieveCell>> m_rows;
};

class AchieveTimelinePopupUI : public AchieveClaimPopup
{
public:
    static Ref<AchieveTimelinePopupUI> createFromUIFile();
    void setInfo(AchieveCell* cell, const AchieveInfo* info);

private:
    void claim(bool isShared) override;

    Weak<AchieveCell> m_cell;
    int m_achieveId = 0;
};
