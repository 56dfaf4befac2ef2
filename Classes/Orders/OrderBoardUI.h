// The board with the nine orders that the truck delivers. Its panel shows the selected one, to be shipped or
// deleted; or the time until that slot's next order, which gems bring at once.
#pragma once

#include "Data/ObjectPrice.h"
#include "Orders/OrderItemUI.h"
#include "Orders/OrderUI.h"
#include "Toolkit/UILayerModal.h"

#include <array>

class ItemInfo;
class Order;

class OrderBoardUI : public UILayerModal
{
public:
    static constexpr int kSlots = 9;

    static Ref<OrderBoardUI> createFromUIFile();
    /// With which it opens next.
    static void setSelectedSlot(int slot);

    bool open() override;
    bool close() override;
    /// The cards and the countdown. Every change of stock comes here.
    void refresh() override;
    bool isBoardTouched(Touch* touch) override;

    /// Shows the order of the slot, or else the wait for it.
    void onOrderClicked(int slot);
    void onBlankClicked(int slot);
    Order& selectedOrder() const;
    void highlightOrders();
    /// The goods count from 1.
    void onItemPushed(int index);
    void onItemReleased(int index);

    /// With checkRare, it asks before the last of a crop goes.
    void ship(bool checkRare);
    void itemPurchased() override;
    void enableShip(bool enabled);
    /// The next orders of these slots have arrived.
    void enableExpress(const std::vector<int>& slots);

private:
    void onUILoaded() override;
    void onOpened();
    void updateFrame();
    void showArrival(int slot);
    void showCountdown();
    void select(int slot);
    void showDetail(const Order& order);
    void showShipButton(bool enabled);
    void refreshByEvent(bool refreshNow);

    bool expectSelectedOrder() const;
    bool askAboutRareItems(const Order& order);
    void offerShortfall(const Order& order);
    /// What was bought is not among the goods that a refusal gives back.
    void dispatch(int slot, const PriceList& bought);
    void onDelete();
    void refreshOrderToBlank();
    void onExpress();

    Numbered<OrderUI, kSlots> m_cards{this, "order_ui_{n}"};
    Numbered<OrderItemUI, 6> m_itemButtons{this, "order_item_ui_{n}"};
    Named<OrderCharacterUI> m_character{this, "order_character"};
    Named<Label> m_from{this, "label_order_from"};
    Named<Label> m_coin{this, "label_order_coin"};
    Named<Label> m_exp{this, "label_order_exp"};
    Named<Label> m_marble{this, "label_order_marble"};
    Named<Label> m_ribbon{this, "label_order_ribbon"};
    Named<Label> m_eventAmount{this, "label_order_eventCurrency"};
    Named<Picture> m_eventIcon{this, "eventCurrency_icon"};
    Named<Label> m_remain{this, "label_order_blank_remain"};
    Named<JellButton> m_deleteButton{this, "menu_delete"};
    Named<JellButton> m_shipButton{this, "menu_ship"};
    Named<Label> m_shipCaption{this, "lbl_ship"};
    Named<JellButton> m_expressButton{this, "menu_express"};
    Named<Label> m_expressGem{this, "label_express_gem"};
    Weak<ItemInfo> m_itemInfo;

    int m_selectedSlot = 1;
    int m_blankSlot = -1;
    int m_purchaseSlot = -1;
    PriceList m_purchase;
    std::array<bool, kSlots> m_expressAllowed{}; ///< not from a request until its order arrives
    int m_tickCount = 0;
};
