// Presents the prize of a pull for friendship points.
#pragma once

#include "Toolkit/UILayerModal.h"
#include "engine/Log.h"

struct Reward;

class FrptGachaDetailUI : public UILayerModal
{
public:
    static Ref<FrptGachaDetailUI> createFromUIFile(const Reward*)
    {
        return PENDING("gacha: FrptGachaDetailUI"), nullptr;
    }
};
