// What a customer wants and what he pays for it, as the server has made it up. The orders of the board are
// shipped by the truck; those of visitors are in OrderNpc.h.
#pragma once

#include "Base/Singleton.h"
#include "Data/Currency.h"
#include "Data/ObjectPrice.h"
#include "Data/Reward.h"

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

struct OrderItem
{
    int m_itemId = 0;
    std::string m_itemCode;
    int m_itemCount = 0;
};

/// A count of goods or of a reward: never below 0, and small enough to be added up and raised by events.
int readOrderAmount(const Json::Value& record, const char* key);
/// The "rewards" of an order, a train or a box, each with its bonus flag.
std::vector<Reward> readOrderRewards(const Json::Value& record);
/// Orders call experience "ETC" 1.
bool isExpReward(const Reward& reward);
bool isCurrencyReward(const Reward& reward, int currency);
/// Parts for the laboratory are given only while orders bring them.
bool isStillGiven(const Reward& reward);

/// What the orders of the board and of visitors have in common.
class CustomerOrder
{
public:
    enum Status : int
    {
        NOT_AVAILABLE = 0, ///< there is none, or it is still to come
        SHORT = 1,
        READY = 2
    };

    bool exists() const { return m_serverActionId > 0; }
    Status getStatus() const;
    /// Takes all the goods and answers READY, or takes none.
    Status decreaseInventory() const;
    /// The goods as a price, for Inventory/Payment.h, where two entries of one item add up.
    PriceList prices() const;
    /// Over all its entries.
    int countOf(int itemId) const;

    int m_slot = 0;
    std::int64_t m_serverActionId = 0;
    std::vector<Reward> m_rewards;
    std::int64_t m_regTime = 0; ///< from when it can be filled
    std::int64_t m_delTime = 0;
    std::string m_status;
    int m_npc = 0;
    std::string m_from; ///< names the customer's art; empty for one who is unknown
    std::vector<OrderItem> m_items;

protected:
    void forget();
    /// All but the slot and the rewards.
    void read(const Json::Value& record);
};

class Order : public CustomerOrder
{
public:
    void reset();
    /// The caller has reset it, and sets the slot.
    void setFromJson(const Json::Value& record);
    /// Raises the bonus of that kind. False when there is none.
    bool addToBonusRewardCount(std::string_view type, std::int64_t id, int value);

    /// Whether its time has come, and it is not being deleted.
    bool isAvailable() const;

    int getTotalCoin(bool withBonus) const;
    int getTotalExp(bool withBonus) const;
    int getTotalCoupon(bool withBonus) const;
    int getTotalRibbon(bool withBonus) const;
    /// 0 unless an item-mix event runs.
    int getEventCurrency(bool withBonus) const;
    bool haveMarbleReward() const;
    bool haveRibbonReward() const;
    bool haveEventCurrencyReward() const;
    /// The kind of object that the ribbons are for, or −1.
    std::int64_t getRibbonRewardTargetId() const;

    bool m_isFresh = true;     ///< the board has not shown it arrive yet
    bool m_isDeleting = false; ///< outlasts reset(): the wait for its successor is rounded
    bool m_isShipping = false;
    bool m_isRefetchRequested = false;

    /// From a shipment until the truck is back.
    static inline bool& m_delivering = classWide(false);

private:
    void roundWaitingTime();
};
