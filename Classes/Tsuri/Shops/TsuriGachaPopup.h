// Asks for one pull of a fishing gacha: what it costs, and how much of that the player has.
#pragma once

#include "Gacha/GachaPull.h"

class TsuriGachaPopup : public GachaPull
{
public:
    /// Who pays with fish balls gets a layout of its own.
    static Ref<TsuriGachaPopup> createFromUIFile(const GachaInfo& gacha);
    bool open() override;

private:
    void onUILoaded() override;
    void showPrice(const Price& price) override;
    void onBuy() override;
    void onListBtn();

    Price price() const override;
    bool isOffered() const override;
    void send(const PullPayment& paid) override;

    Named<Picture> m_heldIcon{this, "sprite_price_2"};
    Named<Label> m_held{this, "currency_total"};
};
