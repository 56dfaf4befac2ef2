// The gem shop on the fishing grounds. What it sells is shown at once by the shops that it stands on.
#pragma once

#include "GemShop/GemShopUI.h"

class TsuriGemShopUI : public GemShopUI
{
public:
    static Ref<TsuriGemShopUI> createFromUIFile();
    bool close() override;
};
