// Shows what watching an advert has earned: a box that opens at a touch. The reward is credited already.
#pragma once

#include "Gacha/GachaReveal.h"

class MailADRewardDetailUI : public PrizeReveal
{
public:
    static Ref<MailADRewardDetailUI> createFromUIFile(const Reward* reward);

private:
    Steps steps() const override { return {.canSkip = false}; }
};
