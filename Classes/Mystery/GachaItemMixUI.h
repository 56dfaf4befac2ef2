// The pot in which collected items are mixed into a prize.
#pragma once

#include "Toolkit/UILayerModal.h"
#include "engine/Log.h"

class GachaItemMixUI : public UILayerModal
{
public:
    static Ref<GachaItemMixUI> createFromUIFile() { return PENDING("item mix: GachaItemMixUI"), nullptr; }
};
