// What the errand boy has found, and its price. The player buys it, turns it down, or lets him wait.
#pragma once

#include "Data/Item.h"
#include "Orders/DeliveryDialog.h"

class DeliveryItemBuyUI : public DeliveryDialog
{
public:
    static Ref<DeliveryItemBuyUI> createFromUIFile();

    /// False for an offer of an unknown item.
    bool open() override;
    void itemPurchased() override { buy(true); }

private:
    void onUILoaded() override;
    void showOffer(const Item& item);
    bool closeIfTimeIsUp();
    void onOkBtn();
    void onNoBtn();
    void buy(bool withGems);

    Named<Label> m_comment{this, "comment"};
    Named<Picture> m_targetIcon{this, "target_icon"};
    Named<Label> m_symbol{this, "symbol"};
    Named<Label> m_targetCount{this, "target_count"};
    Named<Label> m_price{this, "price"};
    Named<Node> m_premium{this, "nod_premium"};
    Named<DeliveryBuyCharacterUI> m_leftNpc{this, "left_npc"};
    Named<DeliveryBuyCharacterUI> m_rightNpc{this, "right_npc"};
};
