// Presents what a mix has given.
#pragma once

#include "Toolkit/UILayerModal.h"
#include "engine/Log.h"

#include <vector>

struct Reward;

class GachaItemMixDetailUI : public UILayerModal
{
public:
    static Ref<GachaItemMixDetailUI> createFromUIFile(const Reward*)
    {
        return PENDING("item mix: GachaItemMixDetailUI"), nullptr;
    }
    static Ref<GachaItemMixDetailUI> createFromUIFile(int /*mode*/, int /*residentId*/, int /*previousLevel*/,
                                                      int /*previousExp*/)
    {
        return PENDING("item mix: GachaItemMixDetailUI"), nullptr;
    }
    void setGachaId(int /*gachaId*/, std::vector<int> /*mixItems*/)
    {
        PENDING("item mix: GachaItemMixDetailUI::setGachaId");
    }
    void setNeedOneBtn(bool) { PENDING("item mix: GachaItemMixDetailUI::setNeedOneBtn"); }
};
