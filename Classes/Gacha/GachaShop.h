// The lotteries that the player can draw from.
#pragma once

#include "Toolkit/UILayerModal.h"
#include "engine/Log.h"

class GachaShop : public UILayerModal
{
public:
    static Ref<GachaShop> createFromUIFile()
    {
        return PENDING("gacha: GachaShop::createFromUIFile"), nullptr;
    }
    /// The button that has led here wore its mark.
    void setNeedUnlockMark(bool) { PENDING("gacha: GachaShop::setNeedUnlockMark"); }
    bool keepsMoneyInUse() const override { return true; }
    void onLeaving() override;
};
