// What can come out of the gacha for fish balls.
#pragma once

#include "Gacha/GachaDetailUI.h"

class TsuriFishballGachaDetailUI : public GachaDetailUI
{
public:
    static Ref<TsuriFishballGachaDetailUI> createFromUIFile(const GachaInfo& gacha);

private:
    void complete(GachaPrizeItem& item, const Section& section) const override;
};
