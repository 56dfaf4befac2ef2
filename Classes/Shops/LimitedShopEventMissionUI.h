// The missions that earn the currencies of the limited shop, and the way into it.
#pragma once

#include "Progress/AchieveScreens.h"

struct LimitedShopEventMission;

class LimitedShopEventMissionCell : public AchieveRow
{
public:
    void setInfo(const LimitedShopEventMission* mission);
    /// The goods that will do, while a finger rests on the mark for them.
    void showItemInfo(Point world);

private:
    void onUILoaded() override;
    void onRewardBtn();

    Named<Picture> m_rewardIcon{this, "reward_icon"};
    Named<Label> m_reward{this, "reward"};
    Named<Panel> m_info{this, "info"};
    Named<Picture> m_unlimited{this, "unlimited"};
    int m_missionId = 0;
};

class LimitedShopEventMissionUI : public UILayerModal
{
public:
    static Ref<LimitedShopEventMissionUI> createFromUIFile();

    bool open() override;
    void refresh() override;

private:
    void onUILoaded() override;
    void showTimeLeft();

    Named<Layer> m_tableLayer{this, "table_layer"};
    Named<Label> m_timeLeft{this, "time_left"};
    Named<Node> m_notice{this, "notice"};
    Ref<ItemList<LimitedShopEventMissionCell>> m_rows;
};
