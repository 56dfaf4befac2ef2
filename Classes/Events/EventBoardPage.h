// What the event board shows of the running event: its kind, the count so far, the time left, and up to five
// steps with their rewards.
#pragma once

#include "Toolkit/UILayer.h"
#include "engine/Label.h"
#include "engine/Picture.h"

class OrderCountEvent;
struct OrderCountReward;

class EventBoardReward : public Layer
{
public:
    void setInfo(const OrderCountReward& step);

private:
    Named<Label> m_goal{this, "item_point"};
    Named<Label> m_amount{this, "item_count"};
    Named<Picture> m_check{this, "check"};
    Named<Picture> m_smallIcon{this, "icon_normal"};
    Named<Picture> m_largeIcon{this, "icon_deco"};
};

class EventBoardPage : public UILayer
{
public:
    /// Once. From then on it keeps the time left up to date.
    void setRewardInfo();
    /// False, and no cell is filled, for more steps than there are cells.
    bool setInfo(const OrderCountEvent* event);

private:
    static constexpr int kCells = 5;

    void showProgress(const OrderCountEvent& event, const char* countKey);

    Named<Label> m_title{this, "title_text"};
    Named<Label> m_detail{this, "detail_text"};
    Named<Label> m_state{this, "current_state"};
    Named<Label> m_timeLeft{this, "time_left"};
    Named<Picture> m_image{this, "title_image"};
    Named<Panel> m_gauge{this, "point_gauge"};
    Numbered<EventBoardReward, kCells> m_cells{this, "reward{n}"};
};
