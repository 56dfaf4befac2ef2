// Sells gems and packages for real money.
#pragma once

#include "Toolkit/UILayerModal.h"
#include "engine/Log.h"

class GemShopUI : public UILayerModal
{
public:
    static Ref<GemShopUI> createFromUIFile() { return PENDING("gem shop: GemShopUI"), nullptr; }
    void refreshByEvent() { PENDING("gem shop: GemShopUI::refreshByEvent"); }
    void refreshPrices() { PENDING("gem shop: GemShopUI::refreshPrices"); }
};
