// The actions of the secret shop.
#include "Comm/CommSend.h"
#include "Shops/SecretShopMgr.h"

namespace {

// The event and product come from the shop manager, not from the caller, so both must be set there
// beforehand. The record is taken by value because they are written into it. The purchase is noted
// in the manager at once, without waiting for an answer.
bool sendPurchase(const char* name, Json::Value record, const Json::Value& attachment)
{
    SecretShopMgr* shop = SecretShopMgr::instance();
    record["event_id"] = shop->eventId;
    record["id"] = shop->productId;
    sendAttached(name, listOf("secret_shop_buy_list", std::move(record)), attachment, false);
    shop->setBuyItemList(shop->productId);
    return true;
}

} // namespace

bool Comm::secretShopBuy(const Json::Value& record)
{
    return sendPurchase("secret_shop_buy", record, {});
}

bool Comm::secretShopBuyCost(const Json::Value& record)
{
    // Unlike secretShopBuy(), which attaches nothing, this one sends along which product of the
    // secret shop the cost belongs to.
    Json::Value attachment;
    attachment["is_secretshop"] = true;
    attachment["shop_id"] = SecretShopMgr::instance()->productId;
    return sendPurchase("secret_shop_buy_cost", record, attachment);
}
