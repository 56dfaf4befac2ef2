// Shows what watching an advert has earned: a box that opens at a touch. The reward is credited once, when it
// is revealed or else when the popup closes.
#pragma once

#include "Gacha/GachaReveal.h"

class MailADRewardDetailUI : public PrizeReveal
{
public:
    static Ref<MailADRewardDetailUI> createFromUIFile(const Reward* reward);
    bool close() override;

private:
    Steps steps() const override { return {.canSkip = false}; }
    void showDetail() override { credit(); }
    void credit();

    bool m_isCredited = false;
};
