// Exchanges goods for a currency that buys nothing else: the player chooses how many he takes. It stays until
// the server has answered. Each shop says what it offers, and sends the order.
#pragma once

#include "Shops/EventShop.h"

#include <optional>

class ExchangePopup : public UILayerModal
{
public:
    /// It keeps the number, for the list may come anew meanwhile.
    void setItem(int shopId);
    bool open() override;

protected:
    /// How its file calls the numbers of the currency: the price of one, and what the player has before and
    /// after.
    struct Names
    {
        const char* price;
        const char* before;
        const char* after;
    };
    explicit ExchangePopup(const Names& names);
    void onUILoaded() override;
    /// With one price, for one. Nothing when the shop does not have it any more.
    virtual std::optional<EventShopOffer> offerOf(int shopId) const = 0;
    virtual void order(int shopId, int count) = 0;

private:
    void setCount(int count);
    void purchase();

    Named<Picture> m_image{this, "spr_item"};
    Named<Node> m_resident{this, "resident"};
    Named<Label> m_pack{this, "lbl_pack"};
    Named<Label> m_itemName{this, "lbl_item_name"};
    Named<Label> m_bought{this, "lbl_count"};
    Named<Label> m_count{this, "lbl_buycount"};
    Named<JellButton> m_add{this, "count_add"};
    Named<JellButton> m_sub{this, "count_sub"};
    Named<Label> m_price;
    Named<Label> m_before;
    Named<Label> m_after;
    int m_shopId = 0;
    int m_chosen = 1;
};
