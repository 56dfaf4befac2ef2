// What the gem shops of all three modes sell: the server's gem products, and a row for each package that the
// player may buy now. It also holds the one purchase that is under way (see purchase.h).
#pragma once

#include "Base/Singleton.h"

#include <json/value.h>

#include <cstdint>
#include <map>
#include <optional>
#include <set>
#include <string>
#include <tuple>
#include <vector>

class GemPackageEvent;

struct GemShopItem
{
    int gem_id = 0; ///< 0 for a package
    std::string product_id = {};
    // These three are empty until the store has answered.
    std::string price = {};
    std::string price_type = {};
    std::string m_displayPrice = {};
    int org_gem = 0;
    int free_gem = 0;
    int paid_gem = 0;
    int order_seq = 0;
    std::string timeline = {}; ///< the sequence that gives the row its look
    std::string bonus_desc = {};
    bool is_event = false; ///< sold only while the gem bonus runs
    std::string tag_category = {};
    int m_packageEventId = 0;
    int m_targetProductId = 0; ///< 0 unless it is a target package
    bool m_isStepUp = false;

    bool isPackage() const { return m_packageEventId >= 1; }
    std::int64_t gems() const { return std::int64_t{free_gem} + paid_gem; }
    /// Null for plain gems, and when the event is gone.
    GemPackageEvent* package() const;
    bool operator==(const GemShopItem&) const = default;
};

struct GemPurchaseInfo
{
    /// Where the store tells the game server of the payment.
    std::string getServiceURL() const;

    std::optional<GemShopItem> m_item; ///< a copy: replies rebuild the rows
    std::string m_extra;
    bool m_pending = false;
};

class GemShopMgr : public Singleton<GemShopMgr>
{
public:
    // --- The rows; a pointer to one holds until the list changes -------------------------------------------
    void clearGemInfo();
    void insertGemInfo(const Json::Value& item);
    int getSlotCount() const { return static_cast<int>(m_shopItems.size()); }
    /// Slots count from 1.
    const GemShopItem* getGemShopItemFromSlot(int slot) const;
    const GemShopItem* getGemShopItemFromProductId(const std::string& productId) const;

    // --- Packages ------------------------------------------------------------------------------------------
    /// From a guest, who has not got their pictures.
    static bool arePackagesWithheld();
    /// Lists those that can be bought now, and drops the others.
    void checkPackageItem();
    void checkGemPackage(GemPackageEvent* event);
    /// Step-up rows take over their present step.
    void updateStepUpPackage();
    std::vector<std::string> getStepupPackageProductIds() const;
    /// A bought ticket is valid for a day per reward.
    void updatePurchasedPackageEvent(int eventId);
    /// True in the last second of the player's window, and once more after it.
    bool noticesEndOf(const GemPackageEvent& package);

    // --- The store's prices --------------------------------------------------------------------------------
    /// For all rows and steps. They arrive in updateGemShopItemPrice().
    void askForPrices() const;
    void updateGemShopItemPrice(const std::string& productId, const std::string& price,
                                const std::string& priceType, const std::string& displayPrice);
    /// From the store's last answer. False, and empty texts, when the product was not in it.
    bool getGemShopInfo(const std::string& productId, std::string& price, std::string& priceType,
                        std::string& displayPrice) const;

    std::vector<GemShopItem> m_shopItems; ///< in the order of the shop
    GemPurchaseInfo m_purchaseInfo;
    /// What was paid and waits for the server's word, by its order. It outlasts a change of farms.
    std::map<std::string, GemShopItem> m_paidOrders;

private:
    void sort();
    void list(const GemPackageEvent& package, int targetId);

    std::set<int> m_askedEvents;
    std::set<std::tuple<int, std::int64_t, bool>> m_noticedEnds;
};
