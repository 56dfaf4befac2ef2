// The mystery box opens. It waits for the server, who alone knows what is inside.
#pragma once

#include "Mystery/RewardShow.h"

class MysteryBoxShowUI : public RewardShow
{
public:
    static Ref<MysteryBoxShowUI> createFromUIFile();
    void showReward();
    static Reward asReward(const Price& prize);

private:
    void removeContainer(float seconds) override;
};
