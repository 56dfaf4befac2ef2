// The decorations that a resident of the house gives for leaves, each once.
#pragma once

#include "Toolkit/UILayerModal.h"
#include "engine/Log.h"

class HouseResidentRewardShop : public UILayerModal
{
public:
    /// Null when it cannot be made.
    static Ref<HouseResidentRewardShop> createFromUIFile(int /*residentId*/)
    {
        return PENDING("house residents: HouseResidentRewardShop"), nullptr;
    }
};
