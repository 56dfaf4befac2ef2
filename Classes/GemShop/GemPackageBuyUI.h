// What a package holds, and the button that buys it.
#pragma once

#include "Toolkit/UILayerModal.h"
#include "engine/Log.h"

#include <functional>

struct GemShopItem;

class GemPackageBuyUI : public UILayerModal
{
public:
    static Ref<GemPackageBuyUI> createFromUIFile() { return PENDING("gem shop: GemPackageBuyUI"), nullptr; }
    void setInfo(const GemShopItem*, std::function<void()> /*onBuy*/)
    {
        PENDING("gem shop: GemPackageBuyUI::setInfo");
    }
};
