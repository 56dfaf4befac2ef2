// One slot of a stand. The owner fills it, looks after its listing and collects the coins; a visitor buys
// from it; the box after the last sells one more slot.
#pragma once

#include "Toolkit/JellButton.h"
#include "engine/Label.h"
#include "engine/Layer.h"
#include "engine/Named.h"
#include "engine/Picture.h"

class Item;
class RoadsideShopUI;
struct RBox;

class BoxIcon : public Layer
{
public:
    /// From 1. The screen owns the box.
    void setSlot(RoadsideShopUI* screen, int slot);
    void refresh();
    void highlight() { m_emptyBtn->highlight(); }

private:
    void onUILoaded() override;
    void showLook(const char* sequence);
    void showBuyer(const RBox& listing);
    void showGoods(const RBox& listing, const Item& item);

    void onEmpty();
    void onSale();
    void onSold();
    void onLockedGem();
    /// Says why not, where the player can do something about it.
    bool mayBuy(const RBox& listing);
    void lockItem(const RBox& listing);
    bool buy(RBox& listing);

    Named<Picture> m_saleIcon{this, "sale_icon"};
    Named<Label> m_salePrice{this, "sale_price"};
    Named<Label> m_saleCount{this, "sale_count"};
    Named<JellButton> m_emptyBtn{this, "btn_empty"};
    Named<JellButton> m_soldBtn{this, "btn_sold"};
    Named<JellButton> m_lockedGemBtn{this, "btn_locked_gem"};
    Named<Picture> m_soldPortrait{this, "sold_portrait"};
    Named<Label> m_soldName{this, "sold_name"};
    Named<Label> m_soldPrice{this, "sold_price"};
    Named<Picture> m_otherSoldIcon{this, "other_sold_icon"};
    Named<Label> m_gemCount{this, "gem_count"};
    Named<Label> m_unlockLevel{this, "unlock_level"};
    RoadsideShopUI* m_screen = nullptr;
    int m_slot = 0;
};
