// Show what a pull for friendship points or coupons has brought.
#pragma once

#include "Gacha/GachaReveal.h"

class FrptGachaDetailUI : public PrizeReveal
{
public:
    static Ref<FrptGachaDetailUI> createFromUIFile(const Reward* reward);

protected:
    Steps steps() const override { return {.canSkip = false}; }
};

/// It also leads to the next pull.
class CouponGachaDetailUI : public FrptGachaDetailUI
{
public:
    static Ref<CouponGachaDetailUI> createFromUIFile(const Reward* reward, int gachaId);

private:
    void onUILoaded() override;

    int m_gachaId = 0;
};
