// Items on shelves, three to each. A finger that rests on one learns from a balloon what it is; the screen
// hands its touches on for that.
#pragma once

#include "Data/Item.h"
#include "Toolkit/ItemList.h"
#include "engine/Label.h"
#include "engine/Picture.h"

/// One item on a shelf.
class InventoryIcon : public Layer
{
public:
    void setInfo(int itemId, int count);
    /// 0 while it shows none.
    int itemId() const { return m_itemId; }
    /// In the world.
    Rect imageArea() const;

    bool isSelected(Point world) const { return m_itemId != 0 && m_image->hit(world); }
    void touchBegan();
    void touchEnded();

private:
    Named<Node> m_top{this, "node_top"};
    Named<Picture> m_image{this, "image"};
    Named<Label> m_count{this, "count"};
    int m_itemId = 0;
};

class ItemShelves : public ItemList<InventoryIcon>
{
public:
    /// The balloon stands on the screen.
    ItemShelves(Node* holder, Node* screen);

    /// The most plentiful first.
    void showStore(Item::INVENTORY_TYPE store);
    /// In this order, also those of which there are none.
    void showStock(const std::vector<ItemCount>& stock);
    void press(Point world);
    void endPress();

private:
    Node* m_screen;
    Ref<InventoryIcon> m_pressed;
};
