// The ranking of those who fill the most trains. Its first opening in an event is a cutscene instead.
#pragma once

#include "Ranking/RankingScreen.h"

/// One with a button that explains the ranking.
class RankingWithHelp : public RankingScreen
{
protected:
    RankingWithHelp();
    void onUILoaded() override;
};

class RankingUI : public RankingWithHelp
{
public:
    static Ref<RankingUI> createFromUIFile();

private:
    RankingInfo* runningEvent() const override;
    RankingInfo* resultEvent() const override;
    bool introduces(const RankingInfo& event) override;
};
