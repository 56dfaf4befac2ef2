// The shop of the fishing grounds, in three tabs: rods, baits, and goods in exchange for fish balls. It asks
// the server what is on offer for the player whenever it opens.
//
// A bait is bought with a question and is on the hook at once. Rods and goods have popups of their own.
#pragma once

#include "Base/Singleton.h"
#include "Toolkit/JellButton.h"
#include "Toolkit/UILayerModal.h"
#include "Tsuri/Gear/TsuriSortUI.h"
#include "Tsuri/Shops/TsuriShopCards.h"

class TsuriShop : public UILayerModal, public TsuriSortInterface
{
public:
    static Ref<TsuriShop> createFromUIFile();

    bool open() override;
    bool close() override;

    void onRod() { showTab(TSURI_SHOP_ROD); }
    void onBait() { showTab(TSURI_SHOP_BAIT); }
    void onFishBall() { showTab(TSURI_SHOP_FISH_BALL); }
    void showTab(TSURI_SHOP_TYPE tab);

    /// Gems, fish coins and fish balls, here and on the stage.
    void refreshHUD();
    /// Only here: the stage has its own, and calls this.
    void showBalances();
    /// The offers have changed.
    void reloadAllTableData(bool fromStart);
    /// The server has told what is on offer until the end of the day.
    void showNewOffers();

    /// The player has agreed to buy the bait that he has tapped.
    void onItemBuy();
    /// Gems have made up for the fish coins that he lacked.
    void itemPurchased() override { purchase(true); }
    /// In the world: where he has tapped an offer last.
    Point getSelectedItemWorldPos() const { return m_selectedItemPos; }

    void setSpotTypeFilter(int spotType) override;
    void setColorFilter(int colorId) override;
    void setSortType(int sortType, bool ascend) override;

    /// Only its button closes it.
    bool isBoardTouched(Touch*) override { return true; }

    /// The tab that was shown last.
    static inline TSURI_SHOP_TYPE& g_tab = classWide(TSURI_SHOP_ROD);

private:
    void onUILoaded() override;
    void refreshTab();
    /// Shows the offers of the present tab.
    template <class List>
    void list(List& goods, TSURI_SHOP_TYPE tab, bool fromStart);
    void choose(int shopId, Point touched);
    void askForPurchase(const TsuriShopItem& item);
    void purchase(bool isForGems);

    Named<JellButton> m_btnRod{this, "btn_rod"};
    Named<JellButton> m_btnBait{this, "btn_bait"};
    Named<JellButton> m_btnFishBall{this, "btn_fishball"};
    Named<TsuriShopList<TsuriShopRodItem>> m_rods{this, "rod_table_layer"};
    Named<TsuriShopList<TsuriShopBaitItem>> m_baits{this, "bait_table_layer"};
    Named<TsuriShopList<TsuriShopFishBallItem>> m_goods{this, "fishball_table_layer"};
    Named<TsuriSortUI> m_sortUI{this, "tsuri_sort_ui"};
    Named<Label> m_gem{this, "gem"};
    Named<Label> m_coin{this, "coin"};
    Named<Label> m_fishball{this, "fishball"};
    Named<Node> m_fishHelp{this, "sp_fishhelp"};

    int m_selectedId = 0; ///< the list may come anew meanwhile
    Point m_selectedItemPos;
};
