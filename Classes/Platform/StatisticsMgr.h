// Works out from the wallet what the analytics want to know of a change of money: how much of it was paid
// for and how much free, and what is left of each. Gems are spent paid part first; all gains count as free.
//
//     StatisticsMgr::reportUse(PlumvexCaller::MONEY_U_LAND_EXPAND_LandExpand, CURRENCY_GEM, price, code);
//     InventoryMgr::instance()->addCurrency(CURRENCY_GEM, -price);
#pragma once

#include "Base/Singleton.h"
#include "Data/Currency.h"
#include "Data/ObjectPrice.h"
#include "Platform/PlumvexCaller.h"
#include "Platform/PlumvexUserInfo.h"

#include <string>

class MakeItemInterface;
class MakeObjectInterface;

/// One change of a currency. All but gems have only the free part.
struct MoneyVariation
{
    CURRENCY_TYPE kind = CURRENCY_NONE;
    int paidChange = 0;
    int paidAfter = 0;
    int freeChange = 0;
    int freeAfter = 0;
    int shareDataId = 0;

    bool operator==(const MoneyVariation&) const = default;
};

class StatisticsMgr : public Singleton<StatisticsMgr>
{
public:
    using MONEY_TAG = PlumvexCaller::MONEY_TAG;
    static StatisticsMgr* Instance() { return instance(); }

    // --- What the player has (StatisticsUserInfo.cpp) ------------------------------------------------------
    /// Sends it once in a run, and then only when it has changed.
    void plumvex_sendUserInfo();
    /// The player's masteries, residents and counters only while he is on his own farm.
    void setCurrentUserInfo();
    bool checkSendUserInfo() const;
    void sendUserInfo(bool update) const;

    // --- The figures of an event ---------------------------------------------------------------------------
    /// Sends the whole event. Call it before the money is taken.
    static void reportUse(PlumvexCaller::MoneyReason reason, CURRENCY_TYPE currency, int amount,
                          const std::string& detail = {});
    /// The same for a reward, once it is booked. Nothing for one that is no money.
    static void reportGain(PlumvexCaller::MoneyReason reason, const Reward& reward,
                           const std::string& detail = {});
    /// The changes are what is spent, above 0. False, and all figures 0, when the gems do not suffice.
    static bool getUseGem(int amount, MoneyVariation* out);

    /// What is held once delta is added: 0 when the wallet has the reward already. False for a reward of
    /// another type, and for a currency that the service does not know.
    static bool plumvex_MakeTagAndValue(CURRENCY_TYPE type, MONEY_TAG& tag, int& paidAfter, int& freeAfter,
                                        int delta);
    static bool plumvex_MakeTagAndValue(const Reward& reward, MONEY_TAG& tag, int& paidAfter, int& freeAfter,
                                        int delta);
    /// For the counters of the house. One that the player lacks leaves target and freeAfter as they are.
    static bool plumvex_MakeTagAndValue(HOUSE_SHARE_DATA_TYPE type, MONEY_TAG& tag, int id, int& paidAfter,
                                        int& freeAfter, int delta);
    static bool plumvex_MakeTagAndValue(const Reward& reward, int& target, int& paidAfter, int& freeAfter,
                                        int delta);

    // --- From a request to its reply -----------------------------------------------------------------------
    // One change is kept, the last. The handler of the reply reports and clears it.

    /// Before the change; delta is below 0 for a cost.
    void setMoneyVariation(CURRENCY_TYPE type, int delta);
    /// Gems are split as by getUseGem(), whatever is said to be left.
    void setMoneyVariation(CURRENCY_TYPE type, int amount, int after);
    void setMoneyVariation(HOUSE_SHARE_DATA_TYPE type, int id, int delta);
    void setMoneyVariation(HOUSE_SHARE_DATA_TYPE type, int id, int delta, int after);
    MoneyVariation getMoneyVariation() const { return m_variation; }
    /// The id of the counter stays.
    void clearMoneyVariation() { m_variation = {.shareDataId = m_variation.shareDataId}; }

    // --- What a shortfall was paid for ---------------------------------------------------------------------
    // The reasons are texts of PlumvexCaller's. False leaves the texts as they are.

    static bool getObjectCode(MakeObjectInterface* maker, std::string* objectCode, std::string* reason);
    static bool getPurchaseType(MakeItemInterface* maker, std::string* reason);
    /// "101,205,": the items among the prices.
    static bool getPriceItemIds(const PriceList& prices, std::string* out);
    /// "wheat,egg,". Unknown items are left out.
    static bool getPriceItemCode(const PriceList& prices, std::string* out);

private:
    MoneyVariation m_variation;
    PlumvexUserInfo m_userInfo; ///< as it was last sent
    bool m_userInfoSent = false;
};
