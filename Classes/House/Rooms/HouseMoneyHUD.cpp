/*
 * Shows the player's coins, gems and leaves in a bar whose layout is an animation chosen by mode.
 * The mode outlives hiding: hide leaves it alone, and restore plays its layout again and refreshes
 * the amounts.
 */
#include "House/Rooms/HouseMoneyHUD.h"

#include "Base/ScreenLog.h"
#include "Base/SoundMgr.h"
#include "Options/Option.h"
#include "Toolkit/readUI.h"

namespace {

// Indexed by MONEY_HUD_MODE, so the order must match the enum.
constexpr const char* kLayouts[] = {"main", "sub", "main_show"};

} // namespace

Ref<HouseMoneyHUD> HouseMoneyHUD::createFromUIFile()
{
    auto bar = readUI<HouseMoneyHUD>("house_money_hud", ClassTable().add<HudIcon>("hud_icon"));
    if (bar)
        bar->m_optionNew->show(Option::isNew());
    else
        logAssert("Failed to load level ui.");
    return bar;
}

void HouseMoneyHUD::onUILoaded()
{
    MoneyBar::onUILoaded();
    on("on_leaf", [this](Node* button) { explain(CURRENCY_LEAF, button); });
}

void HouseMoneyHUD::onOptionBtn()
{
    Option::openOnStage(m_optionNew);
}

void HouseMoneyHUD::setMode(MONEY_HUD_MODE mode)
{
    m_mode = mode;
    if (isVisible())
        Player::of(this)->run(kLayouts[mode]);
}

void HouseMoneyHUD::restore()
{
    // Must come before setMode, which plays nothing while the bar is invisible.
    setVisible(true);
    setMode(m_mode);
    refresh(false);
}

void HouseMoneyHUD::hide()
{
    Player::of(this)->run("main_hide");
    setVisible(false);
}

void HouseMoneyHUD::refresh(bool skipCounting)
{
    show(m_coin, nextOf(CURRENCY_COIN, skipCounting));
    show(m_gem, nextOf(CURRENCY_GEM, skipCounting));
    show(m_leaf, nextOf(CURRENCY_LEAF, skipCounting));
}

// The amount is not used; refresh works out the new figures itself.
void HouseMoneyHUD::onLeafEffect(int)
{
    SoundMgr::instance()->playEff("coin_up.mp3");
    refresh(false);
}
