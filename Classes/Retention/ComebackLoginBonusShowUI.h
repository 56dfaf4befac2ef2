// Reveals today's reward for coming back. A tap also closes the board below.
#pragma once

#include "Retention/RewardReveal.h"

class ComebackLoginBonusShowUI : public RewardReveal
{
public:
    static Ref<ComebackLoginBonusShowUI> createFromUIFile()
    {
        return readUI<ComebackLoginBonusShowUI>("comeback_login_bonus_get_show");
    }
    bool close() override;

private:
    const Reward* reward() const override;
};
