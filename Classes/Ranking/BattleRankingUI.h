// The ranking of those who fight the robots of the raid.
#pragma once

#include "Ranking/RankingUI.h"

class BattleRankingUI : public RankingWithHelp
{
public:
    static Ref<BattleRankingUI> createFromUIFile();

private:
    RankingInfo* runningEvent() const override;
    RankingInfo* resultEvent() const override;
};
