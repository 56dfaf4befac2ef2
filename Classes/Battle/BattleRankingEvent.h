// The ranking of those who fight the robots best, and the time after it in which its result is shown.
#pragma once

#include "Events/RankingInfo.h"

class BattleRankingEvent : public RankingInfo
{
public:
    bool setInfo(const Json::Value& event) override;
    void setData(const Json::Value& state);
    int getNextScore() const override { return firstUnclaimedScore(); }
    /// Claims what the score has earned. False when there is nothing.
    bool check() { return claim("BATTLE_RANKING"); }

    int factor = 0;
};

class BattleRankingViewEvent : public RankingInfo
{
public:
    bool setInfo(const Json::Value& event) override;
    int getNextScore() const override { return firstUnclaimedScore(); }
};
