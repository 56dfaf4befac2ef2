// The screens of achievements that lie in an AchieveStepList, whose steps bring several rewards each: a row
// of the list, and the popup that claims a step. Each mode derives from these, and adds its look and its
// claim.
#pragma once

#include "Progress/AchieveScreens.h"
#include "Progress/AchieveStepList.h"

/// At the step that is next.
class AchieveStepRow : public AchieveRow
{
public:
    void setInfo(const AchieveStepInfo& info);
    int achieveId() const { return m_achieveId; }

protected:
    void onUILoaded() override;
    virtual AchieveStepList& list() const = 0;
    virtual AchieveLook lookOf(const AchieveStepInfo& info, int step) const = 0;
    /// The player wants what he has reached.
    virtual void openClaim(const AchieveStepInfo& info, const AchieveLook& look) = 0;

private:
    AchieveLook lookOfNext(const AchieveStepInfo& info) const;
    void onRewardBtn();

    Numbered<Picture, 4> m_rewardIcons{this, "reward_{n}_icon"};
    Numbered<Label, 4> m_rewards{this, "reward_{n}"};
    int m_achieveId = 0;
};

class AchieveStepClaim : public AchieveClaimPopup
{
public:
    void setInfo(AchieveStepRow* row, const AchieveStepInfo& info, const AchieveLook& look,
                 int gemsForSharing);

protected:
    virtual AchieveStepList& list() const = 0;
    /// Tells the server, and shows what the step brings. It is marked as claimed already.
    virtual void pay(const AchieveStepInfo& info, int step, bool isShared) = 0;

private:
    void claim(bool isShared) override;

    Weak<AchieveStepRow> m_row;
    int m_achieveId = 0;
    int m_step = 0;
};
