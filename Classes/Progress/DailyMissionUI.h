// Today's missions, and the way to the roulette that their points turn. The first time, a cutscene explains
// them in its place.
#pragma once

#include "Progress/DailyMissionScreens.h"
#include "Toolkit/ItemList.h"

class RouletteUI;

/// As the player is shown them: at most 9999.
std::string missionPointsText();

class DailyMissionCell : public DailyMissionRow
{
private:
    void onUILoaded() override;
    DailyMissionList& list() const override;
    void setUI() override;
    void claim(const DailyMission& mission, Point from) override;
    void setADRewardCoolTime();
    void onADReward();

    Named<Picture> m_missionIcon{this, "mission_icon"};
    Named<Label> m_adCoolTime{this, "txt_adreward_cooltime"};
};

class DailyMissionUI : public DailyMissionScreen
{
public:
    static Ref<DailyMissionUI> createFromUIFile();

    bool open() override;
    void refresh() override;
    bool close() override;

private:
    void onUILoaded() override;
    void onDayOver() override;
    void onRoulette();
    RouletteUI* roulette() const;

    Named<Layer> m_tableLayer{this, "table_layer"};
    Named<Label> m_points{this, "count"};
    Named<Node> m_saleBadge{this, "event"};
    Ref<ItemList<DailyMissionCell>> m_rows;
};
