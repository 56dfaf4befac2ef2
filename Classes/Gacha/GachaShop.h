// The gachas of the farm. Opening it for the first time at its level also begins the lesson about it.
#pragma once

#include "Gacha/GachaStrip.h"

class GachaShop : public GachaStrip
{
public:
    static Ref<GachaShop> createFromUIFile();
    GachaShop() : GachaStrip("gacha_shop_item") {}

    bool open() override;
    bool close() override;
    bool keepsMoneyInUse() const override { return true; }
    void onLeaving() override;

private:
    std::vector<const GachaInfo*> listGachas() const override;
    GachaOffer offerOf(const GachaInfo& gacha) const override;
    void openPopup(const GachaInfo& gacha) override;
    std::vector<const EventInfo*> listEvents() const override;
};
