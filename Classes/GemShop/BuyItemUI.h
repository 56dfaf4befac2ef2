// Offers for gems the items, or the money, that an action lacks. What is bought goes into the stores, and the
// requester then acts as if it had always been there; it is he who tells the server.
//
// Create it, add it to the scene, fill it, then open it. On the farm, Stage::openBuyItemUI() does that.
#pragma once

#include "GemShop/ShortfallUI.h"

class BuyItemUI : public ShortfallUI
{
public:
    /// What the requester is asked to do once the shortfall is paid.
    enum MODE : int
    {
        NO_MODE = 0,
        MAKE_ITEM = 1,     ///< makeItem(item, true, false)
        DELETE_OBJECT = 2, ///< deleteObject(true)
        PURCHASE_ITEM = 3  ///< itemPurchased()
    };

    static Ref<BuyItemUI> createFromUIFile();

    void setBuyingInfo(MODE mode, MakeItemInterface* target, const PriceList& missing);
    /// The recipe asks for so many percent more of each ingredient.
    void setBuyingInfoAsMake(MakeItemInterface* target, Item* item, int extraPercent);

    void onExit() override;
    bool pbTouchBegan(Touch* touch) override;
    bool pbTouchEnded(Touch* touch) override;
    bool pbTouchCancelled(Touch* touch) override { return pbTouchEnded(touch); }
    void onTouchLost() override;
    void onLeaving() override;

private:
    void chooseMessage();
    void setNecessaryGem();
    void onBuy() override;
    /// The building of an event takes no orders after it, and the gems would be lost.
    bool isStillWanted() const;
    /// For what friends may act on at the same moment. False when nothing needs a lock.
    bool requestLock() const;
    void doBuy();
    void addShortfall() const;
    void reportGemUse() const;
    void resumeRequester();

    MODE m_mode = NO_MODE;
    MakeItemInterface* m_target = nullptr;
    Ref<RefCounted> m_heldTarget;
    Item* m_makingItem = nullptr;
    PriceList m_prices;
};
