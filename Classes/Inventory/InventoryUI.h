// What the silo or the barn holds, three items to a shelf, and how full it is. A finger that rests on an item
// learns what it is.
#pragma once

#include "Data/Item.h"
#include "Inventory/ItemShelves.h"
#include "Toolkit/JellButton.h"
#include "Toolkit/UILayerModal.h"
#include "engine/Label.h"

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
    void showFilling();

    Named<Label> m_count{this, "label_inventory_count"};
    Named<Panel> m_gauge{this, "gauge"};
    Named<Layer> m_tableLayer{this, "table_layer"};
    Named<JellButton> m_expandBtn{this, "btn_expand"};
    Ref<ItemShelves> m_shelves;
    Item::INVENTORY_TYPE m_type = Item::NO_INVENTORY;
};
