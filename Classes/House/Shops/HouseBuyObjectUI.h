// Offers for gems what the player lacks for a purchase in the house. Here each missing item has its price,
// and the HUD, which rests while he tries on a floor, comes back with the answer.
#pragma once

#include "GemShop/BuyObjectUI.h"

class HouseBuyObjectUI : public BuyObjectUI
{
public:
    static Ref<HouseBuyObjectUI> createFromUIFile();

    bool close() override;

private:
    std::int64_t gemsFor(const PriceList& missing) const override;
};
