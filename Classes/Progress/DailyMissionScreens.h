// What the daily missions of farm, fishing and house look like: a screen that counts down to the end of the
// day, and its rows. Each mode derives from these, and adds its texts, its claim and its way to a new day.
#pragma once

#include "Base/STR.h"
#include "Events/RewardUpTimers.h"
#include "Progress/DailyMissionList.h"
#include "Toolkit/UILayerModal.h"
#include "engine/Label.h"

#include <optional>

/// The picture of a deed that missions count, by its type.
const char* missionIconOf(const std::string& type);
/// Marks a figure that an event has changed for the better.
void showAsEventFigure(Label& figure);

/// It keeps the slot of its mission, which may be gone at any time.
class DailyMissionRow : public Layer
{
public:
    void setMission(const DailyMission* mission);

protected:
    /// What the claim will pay. The amount stands out where an event has raised it.
    struct Pay
    {
        std::string icon;
        int amount = 0;
    };

    virtual DailyMissionList& list() const = 0;
    virtual void setUI() = 0;
    /// Tells the server and hands over the reward, from that point of the world. The mission is marked
    /// already.
    virtual void claim(const DailyMission& mission, Point from) = 0;

    void onUILoaded() override;
    /// Null once its day is over.
    DailyMission* mission() const;
    void show(const DailyMission& mission, const NamedText& text, const Pay& pay);
    /// The sequence for how far the mission has come.
    static const char* stateOf(const DailyMission& mission);

private:
    void onRewardBtn(const Node& button);

    Named<Label> m_name{this, "name"};
    Named<Label> m_description{this, "description"};
    Named<Label> m_accrue{this, "accrue"};
    Named<Picture> m_rewardIcon{this, "reward_icon"};
    Named<Label> m_reward{this, "reward"};
    Label::Outline m_usualOutline;
    std::optional<int> m_slot;
};

class DailyMissionScreen : public UILayerModal
{
public:
    bool close() override;

protected:
    void onUILoaded() override;
    /// Shows the time that is left, now and every second.
    void startCountdown(const DailyMissionList& missions);
    /// Every second from then on, for as long as the screen stays.
    virtual void onDayOver() = 0;
    /// The screen is refreshed whenever an event for that kind of reward begins or ends.
    void addTimerByEvent(RewardUpKind kind) { m_rewardUpTimers.start(*this, kind, "addTimerByEvent"); }

private:
    Named<Label> m_timeLeft{this, "time_left"};
    RewardUpTimers m_rewardUpTimers;
};
