// What can come out of fishing's other gachas, and how likely it is.
#pragma once

#include "Toolkit/UILayerModal.h"
#include "engine/Log.h"

class GachaInfo;

class TsuriGachaDetailUI : public UILayerModal
{
public:
    static Ref<TsuriGachaDetailUI> createFromUIFile(const GachaInfo& /*gacha*/)
    {
        return PENDING("fishing odds: TsuriGachaDetailUI"), nullptr;
    }
};
