// The house's missions of the day, and the reward for all of them.
#pragma once

#include "Progress/DailyMissionScreens.h"

class HouseDailyMissionCell : public DailyMissionRow
{
private:
    DailyMissionList& list() const override;
    void setUI() override;
    void claim(const DailyMission& mission, Point from) override;

    // One of the two is shown: the picture of the deed, or of the thing that it is about.
    Named<Picture> m_missionIcon{this, "mission_icon"};
    Named<Picture> m_objectIcon{this, "mission_icon_obj"};
};

class HouseDailyMissionAllCompleteCell : public Layer
{
public:
    void setReward();

private:
    void onUILoaded() override;
    void onRewardBtn(const Node& button);

    Named<Picture> m_rewardIcon{this, "reward_icon"};
    Named<Label> m_reward{this, "reward"};
};

class HouseDailyMissionUI : public DailyMissionScreen
{
public:
    static Ref<HouseDailyMissionUI> createFromUIFile();

    bool open() override;
    void refresh() override;
    bool close() override;

private:
    void onDayOver() override;

    Numbered<HouseDailyMissionCell, 3> m_rows{this, "mission_{n}"};
    Named<HouseDailyMissionAllCompleteCell> m_allCell{this, "all_cell"};
};
