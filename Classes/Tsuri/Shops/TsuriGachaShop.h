// The gachas of fishing: see GachaStrip.
#pragma once

#include "Toolkit/UILayerModal.h"

class TsuriGachaShop : public UILayerModal
{
public:
    static Ref<TsuriGachaShop> createFromUIFile()
    {
        return PENDING("fishing gachas: TsuriGachaShop"), nullptr;
    }
    /// Gems and fish coins, after a pull or a visit to the gem shop.
    void refreshHUD() { PENDING("fishing gachas: TsuriGachaShop::refreshHUD"); }
};
