// Tells of one mission of the bingo card, or of the reward for the whole card. It stands beside the card
// until a touch; the notice that a mission is done passes by wherever the player is.
#pragma once

#include "Data/Reward.h"
#include "Progress/AchieveScreens.h"
#include "engine/Picture.h"

struct BingoCondition;
struct BingoReward;

class BingoNotice : public AchieveBanner
{
public:
    static Ref<BingoNotice> createFromUIFile();
    BingoNotice() : AchieveBanner("complete_alarm") {}

    // --- Beside the card -----------------------------------------------------------------------------------
    void setInfo(const BingoCondition& mission, const BingoReward& reward);
    /// As the mission's state is. Of one whose reward waits, the card then plays the effect.
    void run();
    void centerRun();
    bool onTouchBegan(Touch* touch, TouchEvent* event) override;

    // --- In passing ----------------------------------------------------------------------------------------
    /// What it will say when it is run as a banner.
    void farmRun(int missionId);

private:
    void setReward(const Reward& reward);
    void onEnded() override;
    bool isStillReached(Reached mission) const override;

    Named<Label> m_cardTitle{this, "title_all"};
    Named<Picture> m_icon{this, "icon"};
    Named<Picture> m_rewardIcon{this, "reward_icon"};
    Named<Label> m_rewardCount{this, "reward_count"};
    const char* m_look = "proceeding"; ///< a sequence
};
