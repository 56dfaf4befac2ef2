// Fishing's missions of the day. What they bring comes by mail.
#pragma once

#include "Progress/DailyMissionScreens.h"

class TsuriDailyMissionCell : public DailyMissionRow
{
private:
    DailyMissionList& list() const override;
    void setUI() override;
    void claim(const DailyMission& mission, Point from) override;

    // One of the three is shown: the picture of the deed, the fish, or how rare it has to be.
    Named<Node> m_normalNode{this, "normal_node"};
    Named<Picture> m_missionIcon{this, "mission_icon"};
    Named<Node> m_fishNode{this, "fish_node"};
    Named<Picture> m_fishIcon{this, "fish_icon"};
    Named<Node> m_rarityNode{this, "rarity_node"};
    Named<Label> m_rarity{this, "rarity"};
};

class TsuriDailyMissionUI : public DailyMissionScreen
{
public:
    static Ref<TsuriDailyMissionUI> createFromUIFile();

    bool open() override;
    void refresh() override;
    bool close() override;

private:
    void onDayOver() override;

    Numbered<TsuriDailyMissionCell, 3> m_rows{this, "mission_{n}"};
};
