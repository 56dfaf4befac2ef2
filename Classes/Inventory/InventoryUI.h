// What the silo or the barn holds, three items to a shelf, and how full it is. A finger that rests on an item
// learns what it is.
#pragma once

#include "Data/Item.h"
#include "Toolkit/ItemList.h"
#include "Toolkit/JellButton.h"
#include "Toolkit/UILayerModal.h"
#include "engine/Label.h"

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

class InventoryUI : public UILayerModal
{
public:
    static Ref<InventoryUI> createFromUIFile(Item::INVENTORY_TYPE type);
    void setType(Item::INVENTORY_TYPE type) { m_type = type; }
    void refresh() override;

    bool pbTouchBegan(Touch* touch) override;
    bool pbTouchEnded(Touch*) override;
    bool pbTouchCancelled(Touch* touch) override { return pbTouchEnded(touch); }

private:
    void onUILoaded() override;
    void onExpandBtn();
    void showShelves();
    void showFilling();
    void press(InventoryIcon& icon, bool isLastOfRow);
    void endPress();

    Named<Label> m_count{this, "label_inventory_count"};
    Named<Panel> m_gauge{this, "gauge"};
    Named<Layer> m_tableLayer{this, "table_layer"};
    Named<JellButton> m_expandBtn{this, "btn_expand"};
    Ref<ItemList<InventoryIcon>> m_shelves;
    Ref<InventoryIcon> m_pressed;
    Item::INVENTORY_TYPE m_type = Item::NO_INVENTORY;
};
