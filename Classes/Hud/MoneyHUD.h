// The bar with the player's money. Coins and gems count up while they fly in; a touch on a currency tells
// what it is for. It also leads to the gem shop and to the options.
#pragma once

#include "Data/Currency.h"
#include "Engine.h"
#include "engine/Label.h"
#include "engine/Log.h"
#include "engine/Menu.h"

#include <cstdint>
#include <functional>
#include <string>

class HudIcon;

struct GemSale
{
    bool isOn = false;
    std::int64_t seconds = 0; ///< until it begins or ends; 0: not in sight
};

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
    static inline SCREEN_MODE screenMode = NO_SHOP;
    static inline bool gemBannerShown = false;

    // What the bar must know of features. Each puts its answer here.

    /// Coins and gems are 0 for players who have not heard of them yet.
    static inline std::function<bool(const std::string& flag)> isTutorialFlagSet = [](const std::string&) {
        PENDING("tutorials: whether the player knows coins and gems");
        return true;
    };
    static inline std::function<GemSale()> gemSale = [] {
        PENDING("notices: the gem sale");
        return GemSale();
    };
    static inline std::function<void()> openOptions = [] { PENDING("options: their screen"); };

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
