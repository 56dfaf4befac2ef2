// Tells the player that the silo or the barn has no room left, and offers to expand it. There is one at a
// time.
#pragma once

#include "Base/Singleton.h"
#include "Data/Item.h"
#include "Toolkit/JellButton.h"
#include "Toolkit/UILayerModal.h"
#include "engine/Label.h"

class InventoryFullNoticeUI : public UILayerModal
{
public:
    /// Opens it on the farm, unless one is there already.
    static void showOnStage(Item::INVENTORY_TYPE type);
    /// Null while another is there.
    static Ref<InventoryFullNoticeUI> createFromUIFile(Item::INVENTORY_TYPE type);

    void refresh() override;
    bool close() override;

private:
    void onUILoaded() override;
    void onExpand();

    static inline auto& s_current = classWide<Weak<InventoryFullNoticeUI>>();

    Named<Label> m_title{this, "title"};
    Named<Label> m_message{this, "message"};
    Named<JellButton> m_expandBtn{this, "btn_expand"};
    Item::INVENTORY_TYPE m_type = Item::NO_INVENTORY;
};
