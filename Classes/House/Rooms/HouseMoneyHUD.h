// The house's bar with the player's money: coins, gems and leaves. It stays over the shops of the house,
// where it has no button for the options.
#pragma once

#include "Hud/MoneyBar.h"
#include "Toolkit/NewMark.h"
#include "engine/Picture.h"

class HouseMoneyHUD : public MoneyBar
{
public:
    static Ref<HouseMoneyHUD> createFromUIFile();

    enum MONEY_HUD_MODE : int
    {
        MAIN,
        SUB,
        MAIN_SHOW ///< as MAIN, but it comes in
    };
    /// For as long as it is hidden, it only remembers the mode.
    void setMode(MONEY_HUD_MODE mode);
    void restore();
    void hide();

    void refresh(bool skipCounting) override;
    void onLeafEffect(int amount);
    Point getLeafIconWorldPos() const { return worldPlaceOf(m_leafIcon); }

private:
    void onUILoaded() override;
    void onOptionBtn() override;

    Named<Label> m_leaf{this, "leaf"};
    Named<Picture> m_leafIcon{this, "icon_leaf"};
    Named<NewMark> m_optionNew{this, "option_new"};

    MONEY_HUD_MODE m_mode = MAIN;
};
