// The sizes that a room of the house can have, card beside card: the one in which the player lives, those
// that he owns besides, and what the others cost.
#pragma once

#include "Toolkit/ItemList.h"
#include "Toolkit/UILayerModal.h"

struct HouseRoomInfo;

/// One size. The card is used again for others, so show() sets or hides all that it has.
class HouseExpandShopTableItem : public Layer
{
public:
    void show(const HouseRoomInfo& room);

private:
    void onUILoaded() override;
    void onPurchased() const;

    Named<Label> m_size{this, "size"};
    Named<Picture> m_picture{this, "product_image"};
    Named<Node> m_installedNode{this, "installed_node"};
    Named<Node> m_lockNode{this, "lock_node"};
    Named<Label> m_unlockLevel{this, "unlock_level"};
    Named<Node> m_stockNode{this, "stock_node"};
    Named<Node> m_priceNode{this, "price_node"};
    Named<Picture> m_priceIcon{this, "sprite_price_1"};
    Named<Label> m_price{this, "price_1"};
    int m_houseId = 0;
    int m_expandId = 0;
};

class HouseExpandShop : public UILayerModal
{
public:
    static Ref<HouseExpandShop> createFromUIFile();

    /// Also asks the store what gems cost: whoever lacks them finds the shop ready.
    bool open() override;
    void refresh() override;

    /// Only its button closes it.
    bool isBoardTouched(Touch*) override { return true; }
    bool dimsForChildren() const override { return false; }
    bool keepsMoneyInUse() const override { return true; }

private:
    void onUILoaded() override;

    Named<Node> m_tableBoxes{this, "table_boxes"};
    Ref<ItemList<HouseExpandShopTableItem>> m_sizes;
};
