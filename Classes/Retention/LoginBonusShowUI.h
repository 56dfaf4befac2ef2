// Reveals a login reward that was drawn by lot. A tap leads on to the popup.
#pragma once

#include "Retention/RewardReveal.h"

class LoginBonusShowUI : public RewardReveal
{
public:
    static Ref<LoginBonusShowUI> createFromUIFile()
    {
        return readUI<LoginBonusShowUI>("login_bonus_get_show");
    }
    bool close() override;
    bool opensNext() const override { return true; }

private:
    const Reward* reward() const override;
};
