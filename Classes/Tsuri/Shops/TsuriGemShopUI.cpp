/*
 * Opens the gem shop over the fishing grounds. When it closes, the gacha shop and the fishing shop
 * beneath it, if shown, refresh their balances.
 */
#include "Tsuri/Shops/TsuriGemShopUI.h"

#include "Base/ScreenLog.h"
#include "Tsuri/Core/StageTsuri.h"
#include "Tsuri/Shops/TsuriGachaShop.h"
#include "Tsuri/Shops/TsuriShop.h"

Ref<TsuriGemShopUI> TsuriGemShopUI::createFromUIFile()
{
    auto screen =
        readUI<TsuriGemShopUI>("tsuri_gem_shop_scroll", ClassTable().add<GemShopTable>("GemShopTable"));
    if (!screen)
        logAssert("TsuriGemShopUI loading failed.");
    return screen;
}

bool TsuriGemShopUI::close()
{
    if (!GemShopUI::close())
        return false;
    // Without a stage no shop can be beneath, but the screen has closed all the same.
    const StageTsuri* stage = StageTsuri::g_stageTsuri;
    if (!stage)
        return true;
    if (auto* gachas = stage->shown<TsuriGachaShop>())
        gachas->refreshHUD();
    if (auto* shop = stage->shown<TsuriShop>())
        shop->refreshHUD();
    return true;
}
