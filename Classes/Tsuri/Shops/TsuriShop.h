// The shop of the fishing grounds, in three tabs: rods, baits, and goods in exchange for fish balls. It lists
// what the server has on offer for the player whenever it opens.
#pragma once

#include "Toolkit/UILayerModal.h"
#include "Tsuri/Shops/TsuriShopItem.h"

class TsuriShop : public UILayerModal
{
public:
    static Ref<TsuriShop> createFromUIFile() { return PENDING("fishing shops: TsuriShop"), nullptr; }
    /// The tab stays for the next time.
    void showTab(TSURI_SHOP_TYPE tab);
    /// Gems, fish coins and fish balls, here and on the stage.
    void refreshHUD() {}
    /// The offers have changed.
    void reloadAllTableData(bool toTop);
    /// Of the offer whose popup is open; (0, 0) without one.
    Point getSelectedItemWorldPos() const;
};
