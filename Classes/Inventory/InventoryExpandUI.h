// Raises the silo or the barn by one grade. It shows the materials that this takes, and offers those that are
// missing for gems.
#pragma once

#include "Data/Item.h"
#include "Data/ObjectPrice.h"
#include "Toolkit/JellButton.h"
#include "Toolkit/UILayerModal.h"
#include "engine/Label.h"

#include <cstdint>

class InventoryExpandUI : public UILayerModal
{
public:
    static Ref<InventoryExpandUI> createFromUIFile(Item::INVENTORY_TYPE type);
    void setType(Item::INVENTORY_TYPE type);
    /// A store at its last grade closes the dialog again.
    void refresh() override;
    void itemPurchased() override { inventoryExpand(true); }

    bool pbTouchBegan(Touch* touch) override;
    bool pbTouchEnded(Touch*) override;
    bool pbTouchCancelled(Touch* touch) override { return pbTouchEnded(touch); }

private:
    static constexpr int kSlots = 3;

    void onUILoaded() override;
    void onExpandOkBtn();
    void onExpandOkCostBtn();
    void showMaterial(int slot, const Price& material);
    /// Works out what is missing, and its price. True when nothing is.
    bool checkExpandOk();
    void setNecessaryGem();
    void inventoryExpand(bool paidWithGems);

    Named<Label> m_description{this, "str_description"};
    Named<Label> m_fromCount{this, "label_from_count"};
    Named<Label> m_toCount{this, "label_to_count"};
    Numbered<Picture, kSlots> m_icons{this, "icon_item{n}"};
    Numbered<Label, kSlots> m_counts{this, "label_item{n}"};
    Numbered<Picture, kSlots> m_checks{this, "sprite_check_{n}"};
    Named<Label> m_gemCount{this, "count_gem"};
    Named<JellButton> m_okButton{this, "btn_expand_ok"};
    Named<JellButton> m_gemButton{this, "btn_expand_cost"};

    Item::INVENTORY_TYPE m_type = Item::NO_INVENTORY;
    PriceList m_materials;
    PriceList m_missing;
    std::int64_t m_gems = 0; ///< 0 also when gems cannot buy what is missing
    bool m_isDone = false;
};
