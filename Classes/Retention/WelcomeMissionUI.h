// The missions of a player's first days, or of those after his return. All rewards come by mail, and so does
// the one for all of them.
#pragma once

#include "Events/EventMissionRow.h"

struct WelcomeMission;

class WelcomeMissionCell : public EventMissionRow
{
public:
    void setInfo(const WelcomeMission* mission);

private:
    const EventMission* mission() const override;
    void onRewardBtn() override;
    bool namesGoods(const EventMission& mission) const override;

    int m_missionId = 0;
};

class WelcomeMissionUI : public UILayerModal
{
public:
    static Ref<WelcomeMissionUI> createFromUIFile();

    bool open() override;
    void refresh() override;
    void setAllComplete() { m_bonusComplete->setVisible(true); }

private:
    void onUILoaded() override;
    void showTimeLeft();

    Named<Layer> m_tableLayer{this, "table_layer"};
    Named<Label> m_timeLeft{this, "time_left"};
    Named<Picture> m_rewardImage{this, "spr_reward_image"};
    Named<Label> m_rewardCount{this, "lbl_reward_count"};
    Named<Node> m_bonusComplete{this, "nod_bonus_complete"};
    Ref<ItemList<WelcomeMissionCell>> m_rows;
};
