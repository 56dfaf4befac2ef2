// The bar with the player's money. Coins and gems count up while they fly in; a touch on a currency tells
// what it is for. It also leads to the gem shop and to the options.
#pragma once

#include "Base/Singleton.h"
#include "Data/Currency.h"
#include "Engine.h"
#include "Hud/HudIcon.h"
#include "engine/Label.h"
#include "engine/Menu.h"
#include "engine/Named.h"

#include <cstdint>
#include <string>

class MoneyHUD : public Layer
{
public:
    static Ref<MoneyHUD> createFromUIFile();

    /// Coins and gems show the next amount that waits; with skipCounting, the present one.
    void refresh(bool skipCounting);
    /// One coin or gem has reached its icon.
    void onCoinEffect();
    void onGemEffect();
    Point getCoinIconWorldPos() const;
    Point getGemIconWorldPos() const;

    /// Each goes on by itself from the first call.
    void setIconEffect();
    void refreshEventBanner();
    /// The seconds are those until the sale begins or ends; 0: not in sight.
    void showGemSale(bool isOn, std::int64_t secondsLeft);

    void disableMenu();
    void enableMenu();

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
    void onGemPlusBtn();
    void onOptionBtn();
    void onCoin(Node* button) { explain(CURRENCY_COIN, button); }
    void onCoupon(Node* button) { explain(CURRENCY_BLUE_MARBLE, button); }
    void onFrpt(Node* button) { explain(CURRENCY_FRIENDSHIP_POINT, button); }
    void onSecretCoupon(Node* button) { explain(CURRENCY_SECRET_COUPON, button); }
    void explain(CURRENCY_TYPE currency, Node* button);

    Named<Label> m_coin{this, "coin"};
    Named<Label> m_gem{this, "gem"};
    Named<Label> m_friendship{this, "friendship"};
    Named<Label> m_coupon{this, "coupon"};
    Named<Label> m_secretCoupon{this, "secret_coupon"};
    Named<HudIcon> m_coinIcon{this, "icon_coin"};
    Named<HudIcon> m_gemIcon{this, "icon_gem"};
    Named<Menu> m_menuRight{this, "menu_right"};
    Named<Menu> m_menuLeft{this, "menu_left"};
    Named<Node> m_gemEvent{this, "gem_event_node"};
    Named<Node> m_optionNew{this, "option_new"};
};
