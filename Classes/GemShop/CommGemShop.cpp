// The gem shop's list, and the game server's part in a purchase.
#include "Base/ScreenLog.h"
#include "Comm/CommReply.h"
#include "Comm/CommSend.h"
#include "GemShop/GemShopMgr.h"
#include "GemShop/purchase.h"

namespace {

constexpr const char* kStore = "GOOGLE";
/// The order travels back with its reply under this name, which no log shows.
constexpr const char* kOrder = "receipt";

/// The keys that both kinds of purchase have are added to those of the kind.
template <class Describe>
bool announce(const char* action, Describe describe)
{
    const auto& item = GemShopMgr::instance()->m_purchaseInfo.m_item;
    if (!item) {
        purchase::giveUp();
        return false;
    }
    ScreenLog::instance()->trace("BILLING_STEP_2 price to gameserver %s : %s", item->price_type.c_str(),
                                 item->price.c_str());
    Json::Value entry;
    entry["price_type"] = item->price_type;
    entry["price"] = item->price;
    entry["country_code"] = EnvMgr::instance()->countryCode;
    describe(*item, entry);
    return sendFarmAction(action, listOf("billing_list", entry));
}

} // namespace

bool Comm::gemshopGet()
{
    Json::Value shop;
    shop["app_store_code"] = kStore;
    shop["country_code"] = EnvMgr::instance()->countryCode;
    return sendFarmAction("gemshop_get", listOf("gemshop_list", shop));
}

bool Comm::billingPurchase()
{
    return announce("billing_purchase",
                    [](const GemShopItem& item, Json::Value& entry) { entry["gem_id"] = item.gem_id; });
}

bool Comm::billingPurchasePackage()
{
    return announce("billing_package_purchase", [](const GemShopItem& item, Json::Value& entry) {
        entry["app_store_code"] = kStore;
        entry["event_id"] = item.m_packageEventId;
        entry["package_target_product_id"] = item.m_targetProductId;
    });
}

bool Comm::billingConfirm(const std::string& orderId)
{
    Json::Value body;
    body["name"] = "billing_confirm";
    body["data"]["billing_list"][0]["order_id"] = orderId;
    body["attachment"][kOrder] = orderId;
    request(zunoDefaults::ZUNOCURL_ACTION_URL(), body, false);
    return true;
}

// --- Replies -----------------------------------------------------------------------------------------------

void Comm::processGemshopGet(Json::Value& value)
{
    traceReply(__func__, value);
    GemShopMgr* shop = GemShopMgr::instance();
    for (const Json::Value& result : json::list(value, "result_list")) {
        if (!json::flag(result, "result"))
            return restartSession("GemshopGet failure.", json::text(result, "message"));
        shop->clearGemInfo();
        for (const Json::Value& item : json::list(result, "item_list"))
            shop->insertGemInfo(item);
    }
    shop->checkPackageItem();
    shop->askForPrices();
}

void Comm::processBillingPurchase(Json::Value& value)
{
    traceReply(__func__, value);
    // One product was asked for: however many results there are, the player pays once.
    if (json::flag(json::element(json::list(value, "result_list"), 0), "result"))
        purchase::pay();
    else
        purchase::fail();
}

void Comm::processBillingConfirm(Json::Value& value)
{
    traceReply(__func__, value);
    const std::string order = json::text(json::element(json::list(value, "attachment"), 0), kOrder);
    if (order.empty()) // the same result a second time
        return;
    for (const Json::Value& result : json::list(value, "result_list")) {
        if (json::flag(result, "result")) {
            purchase::onConfirmed(order, json::text(result, "product_id"));
            userTargetGroupGet(); // some offers are for a first purchase
            continue;
        }
        // The store keeps the order for the next login. Refused there too, it must not restart for ever.
        if (GemShopMgr::instance()->m_paidOrders.erase(order) == 0) {
            logError("processBillingConfirm failure.");
            return purchase::fail();
        }
        purchase::giveUp();
        return restartSession("processBillingConfirm failure.", json::text(value, "message"));
    }
}
