// The gauges that count the player's score in the ranking, and what he has handed in for the common goal.
#pragma once

#include "Toolkit/UILayer.h"
#include "engine/Log.h"

class RankScoreGauge : public UILayer
{
public:
    Point getIconWorldPos() const { return PENDING("ranking: RankScoreGauge::getIconWorldPos"), Point{}; }
    void addGaugeAnimation(int /*from*/, int /*to*/, float /*wait*/, float /*seconds*/)
    {
        PENDING("ranking: RankScoreGauge::addGaugeAnimation");
    }
    bool closesByItself() const override { return true; }
};

class ContributionGauge : public UILayer
{
public:
    Point getIconWorldPos() const { return PENDING("ranking: ContributionGauge::getIconWorldPos"), Point{}; }
    void addGaugeAnimation(int /*from*/, int /*to*/, float /*wait*/, float /*seconds*/)
    {
        PENDING("ranking: ContributionGauge::addGaugeAnimation");
    }
};
