// What a gacha of the house can give, which of it the player has, and the way to the page with the odds.
#pragma once

#include "Gacha/GachaDetailUI.h"

class HouseGachaDetailUI : public GachaDetailUI
{
public:
    static Ref<HouseGachaDetailUI> createFromUIFile(const GachaInfo& gacha);

private:
    ClassTable rowClasses() const override;
    void complete(GachaPrizeItem& item, const Section& section) const override;
};
