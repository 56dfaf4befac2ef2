/*
 * Shows the strip of fishing gachas and the balances above it. The base class builds the strip
 * from the gachas, offers and events that it asks for here, while the rules for them are in
 * tsuriGachas. Balances are refreshed by way of the stage.
 */
#include "Tsuri/Shops/TsuriGachaShop.h"

#include "Base/ScreenLog.h"
#include "Base/make_string.h"
#include "Data/FileMgr.h"
#include "Events/EventMgr.h"
#include "Hud/HudIcon.h"
#include "Tsuri/Core/StageTsuri.h"
#include "Tsuri/Core/TsuriInventoryMgr.h"
#include "Tsuri/Progress/TsuriTutorialMgr.h"
#include "Tsuri/Shops/tsuriGachas.h"

Ref<TsuriGachaShop> TsuriGachaShop::createFromUIFile()
{
    // The layout names this class, so it must be registered before the file is read.
    const auto shop = readUI<TsuriGachaShop>("tsuri_gacha_shop", ClassTable().add<HudIcon>("hud_icon"));
    if (!shop)
        logAssert("TsuriGachaShop loading failed.");
    return shop;
}

void TsuriGachaShop::onUILoaded()
{
    GachaStrip::onUILoaded();
    on("onGemPlusBtn", [] { StageTsuri::g_stageTsuri->openGemShopUI(); });
}

bool TsuriGachaShop::open()
{
    if (!GachaStrip::open())
        return false;
    // Only after the base class has opened the shop; if it refuses, neither the balances nor the
    // lesson are touched.
    refreshHUD();
    if (!FileMgr::instance()->isExist("", "tutorial_gacha_done"))
        TsuriTutorialMgr::instance()->startLessons("TSURI_GACHA", "gacha", true);
    return true;
}

void TsuriGachaShop::refreshHUD()
{
    // This asks the stage and writes no label itself; the labels are written by showBalances().
    if (StageTsuri* stage = StageTsuri::g_stageTsuri)
        stage->refreshHUD(false);
}

void TsuriGachaShop::showBalances()
{
    const TsuriInventoryMgr* wallet = TsuriInventoryMgr::instance();
    m_gem->setString(make_string::formatNumber(wallet->getCurrency(CURRENCY_GEM)));
    m_coin->setString(make_string::formatNumber(wallet->getCurrency(CURRENCY_FISH_COIN)));
}

std::vector<const GachaInfo*> TsuriGachaShop::listGachas() const
{
    return tsuriGachas::listed();
}

GachaOffer TsuriGachaShop::offerOf(const GachaInfo& gacha) const
{
    return tsuriGachas::offerOf(gacha);
}

void TsuriGachaShop::openPopup(const GachaInfo& gacha)
{
    tsuriGachas::openPopup(gacha);
}

std::vector<const EventInfo*> TsuriGachaShop::listEvents() const
{
    std::vector<const EventInfo*> events;
    // New gachas come first, then the changed ones, each in the order of its records.
    for (const EventList list : {EventList::GACHA_NEW, EventList::GACHA_CHANGE})
        for (const EventInfo* event : EventMgr::instance()->records(list))
            events.push_back(event);
    return events;
}
