// The missions that earn the currencies of the limited shop, and the way into it.
#pragma once

#include "Events/EventMissionRow.h"

// A row for a mission of the limited shop and the modal list that holds such rows, where a row
// finds its mission by id and the list is filled from the running event.
struct LimitedShopEventMission;

class LimitedShopEventMissionCell : public EventMissionRow
{
public:
    void setInfo(const LimitedShopEventMission* mission);

private:
    const EventMission* mission() const override;
    void onRewardBtn() override;
    bool namesGoods(const EventMission& mission) const override;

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

    Named<Layer> m_tableLayer{this, "table_layer"};
    Named<Label> m_timeLeft{this, "time_left"};
    Named<Node> m_notice{this, "notice"};
    // Made in onUILoaded on top of the table layer, so open and refresh need the UI to be loaded
    // first.
    Ref<ItemList<LimitedShopEventMissionCell>> m_rows;
};
