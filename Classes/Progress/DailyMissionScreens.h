// What the daily missions of farm, fishing and house look like: a screen that counts down to the end of the
// day, and its rows. Each mode derives from these, and adds its texts, its claim and its way to a new day.
#pragma once

#include "Base/STR.h"
#include "Events/BonusEvents.h"
#include "Progress/DailyMissionList.h"
#include "Toolkit/UILayerModal.h"
#include "engine/Label.h"

/// Marks a figure that an event has changed for the better.
void showAsEventFigure(Label& figure);

class DailyMissionRow : public Layer
{
protected:
    void onUILoaded() override;
    /// The amount is what the claim will pay. It stands out where an event has raised it.
    void show(const DailyMission& mission, const NamedText& text, int amount);
    /// The sequence for how far the mission has come.
    static const char* stateOf(const DailyMission& mission);
    void showClaimed();

private:
    Named<Label> m_name{this, "name"};
    Named<Label> m_description{this, "description"};
    Named<Label> m_accrue{this, "accrue"};
    Named<Picture> m_rewardIcon{this, "reward_icon"};
    Named<Label> m_reward{this, "reward"};
    Label::Outline m_usualOutline;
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
    void addTimerByEvent(RewardUpKind kind);

private:
    Named<Label> m_timeLeft{this, "time_left"};
    std::vector<std::string> m_timerNames;
};
