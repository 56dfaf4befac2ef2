// The gauges that count the player's score in the ranking, and what he has handed in for the common goal.
#pragma once

#include "Toolkit/GainGauge.h"

class ScoreGauge : public GainGauge
{
public:
    /// Shows the old count at once, and counts on when the icon arrives, after the delay.
    void addGaugeAnimation(int from, int to, float delay, float duration);
    bool close() override;
    void forceClose() { close(); }
    /// In the place of their titles, for as long as it counts.
    bool staysOverWindows(bool areOpen) override;

protected:
    virtual void onArrived() {}

private:
    void showCount(int count) override;
    void settle();
};

class RankScoreGauge : public ScoreGauge
{
public:
    static Ref<RankScoreGauge> createFromUIFile();
};

class ContributionGauge : public ScoreGauge
{
public:
    static Ref<ContributionGauge> createFromUIFile();

private:
    /// The item may be another than in the event before.
    void onArrived() override;
};
