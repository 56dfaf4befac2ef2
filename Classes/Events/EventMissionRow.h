// A row for one of an event's missions, at its next reward. One without an end has a mark in place of its
// step, and may name the goods that will do.
#pragma once

#include "Progress/AchieveScreens.h"

struct EventMission;

class EventMissionRow : public AchieveRow
{
public:
    /// While a finger rests on the mark for them.
    void showItemInfo(Point world);

protected:
    void onUILoaded() override;
    void show(const EventMission& mission, const std::string& icon, const std::string& text,
              const std::string& rewardIcon);
    /// Null when its event is over.
    virtual const EventMission* mission() const = 0;
    virtual void onRewardBtn() = 0;
    /// Whether the goods are of use to the player.
    virtual bool namesGoods(const EventMission& mission) const = 0;
    Point rewardPosition() const;

private:
    Named<Picture> m_rewardIcon{this, "reward_icon"};
    Named<Label> m_reward{this, "reward"};
    Named<Panel> m_info{this, "info"};
    Named<Picture> m_unlimited{this, "unlimited"};
};
