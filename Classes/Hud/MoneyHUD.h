// The bar with the player's money. Coins and gems count up while they fly in; a touch on a currency tells
// what it is for. It also leads to the gem shop and to the options.
#pragma once

#include "Base/Singleton.h"
#include "Data/Currency.h"
#include "Engine.h"
#include "engine/Label.h"
#include "engine/Menu.h"

#include <cstdint>
#include <string>

class HudIcon;

class MoneyHUD : public Layer, public MemberAssigner, public SelectorResolver, public LoadedListener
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
    static inline bool& gemBannerShown = classWide(false);

    bool onAssignUIFileMember(Node* target, const std::string& name, Node* node) override;
    PressHandler onResolveUIFileSelector(Node* target, const std::string& name) override;
    void onUIFileLoaded(Node* node) override;

private:
    void onGemPlusBtn();
    void onOptionBtn();
    void onCoin(Node* button) { explain(CURRENCY_COIN, button); }
    void onCoupon(Node* button) { explain(CURRENCY_BLUE_MARBLE, button); }
    void onFrpt(Node* button) { explain(CURRENCY_FRIENDSHIP_POINT, button); }
    void onSecretCoupon(Node* button) { explain(CURRENCY_SECRET_COUPON, button); }
    void explain(CURRENCY_TYPE currency, Node* button);

    Ref<Label> m_coin;
    Ref<Label> m_gem;
    Ref<Label> m_friendship;
    Ref<Label> m_coupon;
    Ref<Label> m_secretCoupon;
    Ref<HudIcon> m_coinIcon;
    Ref<HudIcon> m_gemIcon;
    Ref<Menu> m_menuRight;
    Ref<Menu> m_menuLeft;
    Ref<Node> m_gemEvent;
    Ref<Node> m_optionNew;
};
