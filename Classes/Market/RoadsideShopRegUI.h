// Fills an empty slot of the own stand: the player takes an item from the shelves of barn or silo, and says
// how many, for how much, and whether with an advert.
#pragma once

#include "Base/Singleton.h"
#include "Inventory/ItemShelves.h"
#include "Market/ListingUI.h"
#include "Market/Offer.h"

using RoadsideShopRegItem = InventoryIcon;

class RoadsideShopRegUI : public ListingUI
{
public:
    static Ref<RoadsideShopRegUI> createFromUIFile();

    bool open() override;
    void refresh() override;
    void onItemSelected(RoadsideShopRegItem* cell);
    /// With askFirst, the last seeds of a crop go only after a question.
    void registerItem(int itemId, bool askFirst);

    bool pbTouchBegan(Touch* touch) override;
    bool pbTouchEnded(Touch*) override;
    bool pbTouchCancelled(Touch* touch) override { return pbTouchEnded(touch); }

private:
    void onUILoaded() override;
    void showTab(Item::INVENTORY_TYPE store);
    void showOffer();
    void askBeforeListing(Item* item);
    ItemShelves* shownShelves() const { return m_mode == Item::BARN ? m_barn : m_silo; }

    /// The tab outlasts the screen.
    static inline auto& m_mode = classWide(Item::BARN);

    Named<Layer> m_table{this, "table"};
    Named<Picture> m_selectedIcon{this, "selected_icon"};
    Named<Label> m_hint{this, "hint"};
    Named<Label> m_count{this, "label_count"};
    Named<Label> m_price{this, "label_coin"};
    Named<JellButton> m_countAdd{this, "count_add"};
    Named<JellButton> m_countSub{this, "count_sub"};
    Named<JellButton> m_coinAdd{this, "coin_add"};
    Named<JellButton> m_coinSub{this, "coin_sub"};
    Named<JellButton> m_siloTab{this, "silo_tab_btn"};
    Named<JellButton> m_barnTab{this, "barn_tab_btn"};
    Named<JellButton> m_registerBtn{this, "btn_register"};
    Ref<ItemShelves> m_barn;
    Ref<ItemShelves> m_silo;
    Offer m_offer;
};
