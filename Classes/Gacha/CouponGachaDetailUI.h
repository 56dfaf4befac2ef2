// Presents the prize of a pull for coupons.
#pragma once

#include "Toolkit/UILayerModal.h"
#include "engine/Log.h"

struct Reward;

class CouponGachaDetailUI : public UILayerModal
{
public:
    static Ref<CouponGachaDetailUI> createFromUIFile(const Reward*, int /*gachaId*/)
    {
        return PENDING("gacha: CouponGachaDetailUI"), nullptr;
    }
};
