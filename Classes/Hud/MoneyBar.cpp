/*
 * Wires the buttons of a money bar and feeds its labels from the amounts queued in InventoryMgr. A
 * coin or gem that reaches its icon triggers one refresh(false), by which a derived class takes
 * the next amount through nextOf() and prints it with show().
 */
#include "Hud/MoneyBar.h"

#include "Base/STR.h"
#include "Base/SoundMgr.h"
#include "Base/make_string.h"
#include "Hud/MoneyHUDInfo.h"
#include "Inventory/InventoryMgr.h"
#include "Options/Option.h"
#include "Toolkit/ScreenHost.h"

void MoneyBar::onUILoaded()
{
    on("onGemPlusBtn", [] {
        if (ScreenHost* stage = ScreenHost::current())
            stage->openGemShopUI();
    });
    on("on_option_btn", [this] { onOptionBtn(); });
    on("on_coin", [this](Node* button) { explain(CURRENCY_COIN, button); });
}

void MoneyBar::setMenusEnabled(bool enabled)
{
    for (Menu* menu : {m_menuRight.get(), m_menuLeft.get()})
        menu->setEnabled(enabled);
}

// --- Amounts -----------------------------------------------------------------------------------------------

int MoneyBar::nextOf(CURRENCY_TYPE currency, bool skipCounting)
{
    InventoryMgr* wallet = InventoryMgr::instance();
    // Skipping empties the queue first, so that the call below the loop meets no waiting amount
    // and gives the present one. With 10, 11 and 12 waiting, a plain call gives 10 and leaves 11
    // and 12.
    while (skipCounting && !wallet->isQueueEmpty(currency))
        wallet->getFromQueue(currency);
    return wallet->getFromQueue(currency);
}

void MoneyBar::show(Label* label, int amount)
{
    label->setString(make_string::formatNumber(amount));
}

void MoneyBar::onCoinEffect()
{
    m_coinIcon->runAction();
    SoundMgr::instance()->playEff("coin_up.mp3");
    refresh(false);
}

void MoneyBar::onGemEffect()
{
    m_gemIcon->runAction();
    SoundMgr::instance()->playEff("fx_get_dia.mp3");
    refresh(false);
}

// --- Buttons -----------------------------------------------------------------------------------------------

void MoneyBar::onOptionBtn()
{
    Option::openOnStage();
}

Node* MoneyBar::explain(CURRENCY_TYPE currency, Node* button)
{
    const auto info = MoneyHUDInfo::createFromUIFile();
    if (!info)
        return nullptr;
    info->refresh(STR::get(currency), STR::getDescription(currency));
    info->showUnder(button, this);
    return info.get();
}
