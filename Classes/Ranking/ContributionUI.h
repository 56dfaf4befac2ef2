// The window of the goal that all players share: what the player hands in, what that earns him, and who has
// brought the most.
#pragma once

#include "Ranking/ContributionPage.h"
#include "Ranking/RankingScreen.h"

class ContributionUI : public RankingScreen
{
public:
    static Ref<ContributionUI> createFromUIFile();
    ContributionUI();

    bool open() override;
    void refresh() override;
    bool pbTouchBegan(Touch* touch) override;
    bool pbTouchEnded(Touch* touch) override;
    bool pbTouchCancelled(Touch* touch) override { return pbTouchEnded(touch); }

private:
    RankingInfo* runningEvent() const override;
    RankingInfo* resultEvent() const override;
    const char* timeKey() const override { return "EVERY_REMAIN_TIME"; }
    /// Others deliver, too.
    void askForTotal();

    Named<ContributionPage> m_delivery{this, "page2"};
};
