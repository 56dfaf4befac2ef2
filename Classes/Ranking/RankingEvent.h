// The ranking of those who fill the most trains, and the time after it in which its result is shown. Some
// residents add to the score.
#pragma once

#include "Events/RankingInfo.h"

#include <map>

class RankingEvent : public RankingInfo
{
public:
    bool setInfo(const Json::Value& event) override;
    void setData(const Json::Value& state);
    int getNextScore() const override { return firstUnclaimedScore(); }
    /// Claims what the score has earned. False when there is nothing.
    bool check() { return claim("RANKING_ORDER_MASS"); }

    /// In percent; 0 for what is not listed.
    int getResidentBonusById(int residentId) const;
    int getResidentLevelBonus(int level) const;
    /// Both together. The level counts only for a resident who has a bonus, and as 1 at least.
    int getResidentScore(int residentId, int level) const;

    int factor = 0;

private:
    std::map<int, int> m_residentBonuses;
    std::map<int, int> m_levelBonuses;
};

class RankingViewEvent : public RankingInfo
{
public:
    bool setInfo(const Json::Value& event) override;
    int getNextScore() const override { return firstUnclaimedScore(); }
};
