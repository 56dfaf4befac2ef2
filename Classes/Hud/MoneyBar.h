// A bar with the player's coins and gems, which count up while they fly in. It leads to the gem shop and to
// the options. The farm and the house have one each.
#pragma once

#include "Data/Currency.h"
#include "Hud/HudIcon.h"
#include "engine/Label.h"
#include "engine/Menu.h"
#include "engine/Named.h"

class MoneyBar : public Layer
{
public:
    /// Shows the next amounts that wait; with skipCounting, the present ones.
    virtual void refresh(bool skipCounting) = 0;
    /// One coin or gem has reached its icon.
    void onCoinEffect();
    void onGemEffect();
    Point getCoinIconWorldPos() const { return worldPlaceOf(m_coinIcon); }
    Point getGemIconWorldPos() const { return worldPlaceOf(m_gemIcon); }

    void disableMenu() { setMenusEnabled(false); }
    void enableMenu() { setMenusEnabled(true); }

protected:
    void onUILoaded() override;
    /// The next amount that waits.
    static int nextOf(CURRENCY_TYPE currency, bool skipCounting);
    static void show(Label* label, int amount);
    /// In a bubble below the button. Null when it could not be made.
    Node* explain(CURRENCY_TYPE currency, Node* button);
    virtual void onOptionBtn();

    Named<Label> m_coin{this, "coin"};
    Named<Label> m_gem{this, "gem"};
    Named<HudIcon> m_coinIcon{this, "icon_coin"};
    Named<HudIcon> m_gemIcon{this, "icon_gem"};

private:
    void setMenusEnabled(bool enabled);

    Named<Menu> m_menuRight{this, "menu_right"};
    Named<Menu> m_menuLeft{this, "menu_left"};
};
