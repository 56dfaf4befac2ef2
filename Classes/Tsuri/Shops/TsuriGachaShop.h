// The gachas of fishing, with the gems and fish coins that pay for them.
#pragma once

#include "Gacha/GachaStrip.h"
#include "engine/Label.h"

class TsuriGachaShop : public GachaStrip
{
public:
    static Ref<TsuriGachaShop> createFromUIFile();
    TsuriGachaShop() : GachaStrip("tsuri_gacha_shop_item") {}

    bool open() override;
    /// Gems and fish coins, after a pull or a visit to the gem shop.
    void refreshHUD();
    void showBalances();

private:
    void onUILoaded() override;
    std::vector<const GachaInfo*> listGachas() const override;
    GachaOffer offerOf(const GachaInfo& gacha) const override;
    void openPopup(const GachaInfo& gacha) override;
    std::vector<const EventInfo*> listEvents() const override;

    Named<Label> m_gem{this, "gem"};
    Named<Label> m_coin{this, "coin"};
};
