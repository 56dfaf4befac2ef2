// Offers for gems what a screen of fishing lacks: fish coins, a repair tool or a boost. What is bought counts
// as if it had always been there. The screen goes on with what it was about, and it is that screen which
// tells the server.
//
//     if (const PriceList missing = payment::missing({price}); !missing.empty())
//         return BuyTsuriItemUI::offer(this, missing.front()); // itemPurchased() follows
#pragma once

#include "GemShop/ShortfallUI.h"

class BuyTsuriItemUI : public ShortfallUI
{
public:
    /// Missing gems cannot be bought: the player is told so instead.
    static void offer(UILayerModal* requester, const Price& missing);

    static Ref<BuyTsuriItemUI> createFromUIFile();
    void setBuyingInfo(UILayerModal* requester, const Price& missing);
    void onExit() override;
    void onBg() override {} ///< only its buttons close it

private:
    void onBuy() override;
    void doBuy();

    Ref<UILayerModal> m_requester;
    Price m_missing;
};
