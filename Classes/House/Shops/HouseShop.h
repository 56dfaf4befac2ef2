// The shop of the house, in two tabs: what furnishes a room, and goods in exchange for room coins. It charges
// nothing for furniture: that goes into the room, where the player pays when he sets it down. A floor or a
// wall he sees in the room before he decides.
#pragma once

#include "House/Rooms/HouseRecords.h"
#include "House/Shops/HouseShopLists.h"
#include "Toolkit/JellButton.h"
#include "Toolkit/UILayerModal.h"

class HouseShop : public UILayerModal
{
public:
    static Ref<HouseShop> createFromUIFile();

    bool open() override;
    bool close() override;
    void onLeaving() override;

    /// For a changed list, and for changed counts.
    void reloadAllTableData();
    void refreshAllTableData();
    void refresh() override { refreshAllTableData(); }
    /// The server has told what there is for room coins.
    void onHouseShopRoomCoinGet();
    void refreshRoomCoin();
    void shopRoomCoinPopupClose();

    // --- The way into the room (HouseShopPlacing.cpp) ------------------------------------------------------
    /// Closes the shop.
    void placeItem(int objectId);

    // --- The tutorial --------------------------------------------------------------------------------------
    /// Points at this thing, or without one at this place of the list. A tap on any other then runs the
    /// guide.
    void activateIndicator(int objectId, int index);
    void deactivateIndicator() { m_tableLayer->deactivateIndicator(); }
    bool isIndicatorActivated() const { return m_tableLayer->isIndicatorActivated(); }
    void showIndicatorGuide();

    bool dimsForChildren() const override { return false; }
    /// Only its button closes it.
    bool isBoardTouched(Touch*) override { return true; }
    bool keepsMoneyInUse() const override { return true; }

private:
    void onUILoaded() override;
    void showTab(HOUSE_SHOP_TYPE tab, const char* sequence);
    void scrollToNewItem();
    void refreshNewMark();
    void choose(int objectId);
    void chooseForRoomCoins(int shopId);

    Named<JellButton> m_shopTab{this, "shop_tab"};
    Named<JellButton> m_roomCoinTab{this, "roomcoin_shop_tab"};
    Named<HouseShopTableLayer> m_tableLayer{this, "table_layer"};
    Named<HouseShopRoomCoinLayer> m_roomCoinLayer{this, "roomcoin_table_layer"};
    Named<Node> m_roomCoinHelp{this, "sp_roomcoinhelp"};
    Named<Label> m_roomCoinCount{this, "roomcoin_count"};
    Named<NewMark> m_shopNew{this, "shop_new"};
    Named<NewMark> m_coinNew{this, "coin_new"};

    HOUSE_SHOP_TYPE m_tab = HOUSE_SHOP_DECO;
};

/// How things are placed, and what a room loses that is too full.
class HouseShopHelpPopup : public UILayerModal
{
public:
    static Ref<HouseShopHelpPopup> createFromUIFile();

private:
    void onUILoaded() override;
};
