// Lists what can come out of a gacha.
#pragma once

#include "Toolkit/UILayerModal.h"
#include "engine/Log.h"

class GachaInfo;

class GachaDetailUI : public UILayerModal
{
public:
    static Ref<GachaDetailUI> createFromUIFile() { return PENDING("gacha: GachaDetailUI"), nullptr; }
    void setGachaInfo(const GachaInfo*) { PENDING("gacha: GachaDetailUI::setGachaInfo"); }
};
