// The ranking of those who fill the most trains. Some residents add to the score.
#pragma once

#include "Events/RankingInfo.h"

#include <map>

// PENDING ranking: the score, the ranks, their rewards and RankingEvent::userDataReset
class RankingEvent : public RankingInfo
{
public:
    bool setInfo(const Json::Value& event) override;
    int getNextScore() const override;

    /// In percent; 0 for what is not listed.
    int getResidentBonusById(int residentId) const;
    int getResidentLevelBonus(int level) const;
    /// Both together. The level counts only for a resident who has a bonus, and as 1 at least.
    int getResidentScore(int residentId, int level) const;

private:
    std::map<int, int> m_residentBonuses;
    std::map<int, int> m_levelBonuses;
};
