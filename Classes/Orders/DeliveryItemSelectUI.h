// The player chooses what the errand boy shall look for, from all that barn and silo could hold at his level.
#pragma once

#include "Base/Singleton.h"
#include "Inventory/ItemShelves.h"
#include "Toolkit/JellButton.h"
#include "Toolkit/UILayerModal.h"

// A modal screen over two shelves, one for each store, where m_mode picks the one that is drawn
// and pressed. Ended, cancelled and lost touches all run through pbTouchEnded(), so that no shelf
// stays pressed.
class DeliveryItemSelectUI : public UILayerModal
{
public:
    static Ref<DeliveryItemSelectUI> createFromUIFile();

    bool open() override;
    void refresh() override;

    bool pbTouchBegan(Touch* touch) override;
    bool pbTouchEnded(Touch*) override;
    bool pbTouchCancelled(Touch* touch) override { return pbTouchEnded(touch); }
    void onTouchLost() override { pbTouchEnded(nullptr); }

private:
    void onUILoaded() override;
    void showTab(Item::INVENTORY_TYPE store);
    void showRemainTime();
    void select(int itemId);
    void onOk();
    // Null until onUILoaded() has made both shelves, so nothing may use it earlier.
    ItemShelves* shownShelves() const { return m_mode == Item::BARN ? m_barn : m_silo; }

    /// The tab outlasts the screen.
    static inline auto& m_mode = classWide(Item::BARN);

    Named<Layer> m_table{this, "table"};
    Named<Picture> m_selectedIcon{this, "selected_icon"};
    Named<Label> m_itemName{this, "item_name"};
    Named<Label> m_hint{this, "hint"};
    Named<Label> m_remainTime{this, "remain_time"};
    Named<JellButton> m_siloTab{this, "silo_tab_btn"};
    Named<JellButton> m_barnTab{this, "barn_tab_btn"};
    Named<JellButton> m_registerBtn{this, "btn_register"};
    Named<Node> m_normalTitle{this, "nod_normal_title"};
    Named<Node> m_premiumTitle{this, "nod_premium_title"};
    Ref<ItemShelves> m_barn;
    Ref<ItemShelves> m_silo;
    // Stays 0 until select() accepts an item, and keeps its value when an id has no item data.
    int m_selectedId = 0;
};
