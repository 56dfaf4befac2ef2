// What the gem shops of all three modes sell, and the one purchase that is under way.
#pragma once

#include "Base/Singleton.h"
#include "engine/Log.h"

#include <optional>
#include <string>
#include <vector>

// PENDING gem shop: the other fields of a row
struct GemShopItem
{
    std::string product_id;
    // These three are empty until the store has answered.
    std::string price = {};
    std::string price_type = {};
    std::string m_displayPrice = {};
    int m_targetProductId = 0; ///< 0 unless it is a target package
};

struct GemPurchaseInfo
{
    std::optional<GemShopItem> m_item; ///< a copy: replies rebuild the rows
    std::string m_extra;
    bool m_pending = false;
};

class GemShopMgr : public Singleton<GemShopMgr>
{
public:
    void clearGemInfo() { m_shopItems.clear(); }
    /// Drops the packages whose event is over or sold out.
    void checkPackageItem() { PENDING("gem shop: GemShopMgr::checkPackageItem"); }
    void updateGemShopItemPrice(const std::string& productId, const std::string& price,
                                const std::string& priceType, const std::string& displayPrice)
    {
        for (GemShopItem& item : m_shopItems) {
            if (item.product_id != productId)
                continue;
            item.price_type = priceType;
            item.price = price;
            item.m_displayPrice = displayPrice;
        }
        // PENDING gem shop: the steps of a step-up package get the price too
    }

    std::vector<GemShopItem> m_shopItems; ///< in the order of the shop
    GemPurchaseInfo m_purchaseInfo;
};
