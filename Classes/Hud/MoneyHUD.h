// The farm's bar with the player's money. A touch on a currency tells what it is for.
#pragma once

#include "Base/Singleton.h"
#include "Hud/MoneyBar.h"

#include <cstdint>

class MoneyHUD : public MoneyBar
{
public:
    static Ref<MoneyHUD> createFromUIFile();

    void refresh(bool skipCounting) override;

    /// Each goes on by itself from the first call.
    void setIconEffect();
    void refreshEventBanner();
    /// The seconds are those until the sale begins or ends; 0: not in sight.
    void showGemSale(bool isOn, std::int64_t secondsLeft);

    /// The shop that is open: it shows the currencies that it takes.
    enum SCREEN_MODE
    {
        NO_SHOP,
        OBJECT_SHOP,
        GACHA_SHOP,
        SECRET_SHOP
    };
    static inline SCREEN_MODE& screenMode = classWide(NO_SHOP);
    static void showFor(SCREEN_MODE shop);
    static inline bool& gemBannerShown = classWide(false);

private:
    void onUILoaded() override;
    void onOptionBtn() override;
    void explainCoupons(Node* button);

    Named<Label> m_friendship{this, "friendship"};
    Named<Label> m_coupon{this, "coupon"};
    Named<Label> m_secretCoupon{this, "secret_coupon"};
    Named<Node> m_gemEvent{this, "gem_event_node"};
    Named<Node> m_optionNew{this, "option_new"};
};
