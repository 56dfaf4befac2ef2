// Reveals the reward for all welcome missions, which then flies to the mailbox.
#pragma once

#include "Retention/RewardReveal.h"

class WelcomeMissionBonusShowUI : public RewardReveal
{
public:
    static Ref<WelcomeMissionBonusShowUI> createFromUIFile()
    {
        return readUI<WelcomeMissionBonusShowUI>("welcome_bonus_item_get");
    }
    bool close() override;

private:
    const Reward* reward() const override;
};
