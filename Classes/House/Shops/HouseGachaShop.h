// The gachas of the house, with how many of the prizes of each the player has.
#pragma once

#include "Gacha/GachaStrip.h"

class HouseGachaShop : public GachaStrip
{
public:
    static Ref<HouseGachaShop> createFromUIFile();
    HouseGachaShop();

    bool open() override;
    bool close() override;
    bool keepsMoneyInUse() const override { return true; }

private:
    std::vector<const GachaInfo*> listGachas() const override;
    GachaOffer offerOf(const GachaInfo& gacha) const override;
    void openPopup(const GachaInfo& gacha) override;
    std::vector<const EventInfo*> listEvents() const override;
};
