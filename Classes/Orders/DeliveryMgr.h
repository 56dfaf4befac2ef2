// The errand boy, who is hired for a while and fetches goods for coins. The server decides all times, counts
// and prices, and sends its record after each step; this keeps the last one and leads the figure on the farm.
#pragma once

#include "Base/Singleton.h"
#include "Data/Item.h"
#include "Orders/DeliveryNPC.h"
#include "Orders/DeliveryTent.h"

#include <json/value.h>

#include <cstdint>
#include <string>
#include <utility>
#include <vector>

class DeliveryMgr : public Singleton<DeliveryMgr>
{
public:
    /// HIRING, BUYING and REFUSING wait for the next record. RESTING stays when the rest is over.
    enum State : int
    {
        NOT_HIRED,
        HIRING,
        READY,
        SEARCHING,
        OFFERING,
        RESTING,
        BUYING,
        REFUSING
    };
    /// Each with how many the player has.
    using Items = std::vector<std::pair<Item*, int>>;

    /// The first record after a farm was built also puts him and his tent there.
    void setDelivery(const Json::Value& record);
    void clear();
    /// What he can fetch at the player's level, the scarcest first.
    void refreshItemList();

    bool isEmployed() const;
    bool isReadyToWork() const;
    bool isBusy() const;
    bool hasFreeEmploy() const;
    int getRemainEmployTime() const;
    int getRemainCoolTime() const;
    std::string getPriceTypeStr() const { return m_priceType; }
    /// By what an event multiplies his finds.
    static float rewardUpRate();
    static int employGems(bool premium);

    void onTentTouched();
    void showDeliveryEmployUI();
    void showDeliverySelectUI();
    void showDeliveryItemBuyUI();

    /// The caller has taken the gems.
    void deliveryEmploy(bool free, bool premium);
    void deliverySelect(int itemId);
    void deliveryItemBuy(bool withGems);
    void deliveryItemCancel();
    void deliveryEnded();
    /// For a screen that needs him: true when his time is up, and the player has been told.
    bool endIfTimeIsUp();

    /// The server has said no to a step: wallet and record are fetched anew.
    void onRefused();
    void onPurchaseRefused();

    Items m_siloItems;
    Items m_barnItems;
    int m_itemId = 0; ///< of his offer; none unless above 0
    int m_itemCount = 0;
    int m_itemPrice = 0;
    std::string m_priceType;
    int m_residentId = 0;
    std::int64_t m_nextSelectTime = 0;
    std::int64_t m_startTime = 0;
    std::int64_t m_endTime = 0;
    Weak<DeliveryNPC> m_npc;
    Weak<DeliveryTent> m_tent;
    State m_state = NOT_HIRED;
    int m_employFreeCount = 0; ///< used up
    bool m_isPremium = false;

private:
    void read(const Json::Value& record);
    void putOnMap(MapLayer& map);
    void followRecord();
    void resumeHire();
    /// Enters the state, and has the figure show it if there is one.
    void enter(State state, void (DeliveryNPC::*show)());
    void showPurchase(Item* item);

    ItemCount m_lastPurchase{};
};
