// Requests and replies of the fishing shop. The price that is shown is the one that is asked, and the one
// that is taken once the server agrees. It refuses a price that is no longer right; then the offers come
// anew.
#include "Base/STR.h"
#include "Base/ScreenLog.h"
#include "Comm/CommReply.h"
#include "Hud/IconUtil.h"
#include "Inventory/Payment.h"
#include "Platform/StatisticsMgr.h"
#include "Tsuri/Core/CommTsuri.h"
#include "Tsuri/Core/StageTsuri.h"
#include "Tsuri/Core/TsuriInventoryMgr.h"
#include "Tsuri/Core/TsuriMgr.h"
#include "Tsuri/Progress/TsuriAchieveMgr.h"
#include "Tsuri/Progress/TsuriDailyMissionMgr.h"
#include "Tsuri/Progress/TsuriHUD.h"
#include "Tsuri/Shops/TsuriShop.h"
#include "Tsuri/Shops/TsuriShopPopups.h"

namespace {

/// The exchange was renewed while the player looked at the old one.
constexpr int kRenewed = 200508;

Json::Value toJson(Point point)
{
    Json::Value value;
    value["x"] = point.x;
    value["y"] = point.y;
    return value;
}

bool sendPurchase(const char* action, const TsuriShopItem& item, Point itemPosition, Point inventoryPosition)
{
    Json::Value purchase;
    purchase["shop_id"] = item.shop_id;
    purchase["price_value"] = item.price();
    Json::Value attachment;
    if (item.item_type == TSURI_ITEM_BAIT) {
        attachment["buy_bait"] = purchase;
    } else if (item.item_type == TSURI_ITEM_ROD) {
        Json::Value& rod = attachment["buy_rod"] = purchase;
        rod["item_id"] = Json::Int64{item.goods.id};
        rod["itemPos"] = toJson(itemPosition);
        rod["inventoryPos"] = toJson(inventoryPosition);
    }
    return sendTsuriAction(action, only("buy_info", purchase), attachment);
}

void showWallet()
{
    if (StageTsuri* stage = StageTsuri::g_stageTsuri)
        if (auto* shop = stage->shown<TsuriShop>())
            shop->refreshHUD();
}

void pay(const TsuriShopItem& item, int amount)
{
    TsuriInventoryMgr::instance()->addCurrency(static_cast<CURRENCY_TYPE>(item.price_default.id), -amount, 0,
                                               false);
    showWallet();
}

void tellPurchase(const TsuriShopItem& item, int count, const std::string& name, const std::string& text)
{
    if (StageTsuri* stage = StageTsuri::g_stageTsuri)
        stage->showShopMessage(false, IconUtil::getFromType(item.goods.type, item.goods.id, nullptr, false),
                               count, name, text);
}

/// The player has come for it: it goes on his hook at once.
void takeBait(const TsuriShopGoods& goods)
{
    const int bait = static_cast<int>(goods.id);
    TsuriInventoryMgr::instance()->addBait(bait, goods.value, true);
    TsuriInventoryMgr::instance()->selectBait(bait);
    Comm::instance()->tsuriBaitEquip(bait);
    TsuriDailyMissionMgr::instance()->onShopBait(goods.value);
}

/// A rod comes with a reply of its own.
void takePurchase(const char* handler, const Json::Value& reply)
{
    if (!check(handler, reply))
        return recover();
    const Json::Value& attachment = attachmentOf(reply);
    const bool isRod = attachment.isMember("buy_rod");
    const Json::Value& purchase = json::member(attachment, isRod ? "buy_rod" : "buy_bait");
    const TsuriShopItem* item = TsuriMgr::instance()->getShopItem(json::number(purchase, "shop_id"));
    endWait();
    if (purchase.empty())
        return;
    if (!item)
        return logAssert(isRod ? "Unknown Purchase Rod Item." : "Unknown Purchase Bait Item.");

    if (isRod)
        TsuriDailyMissionMgr::instance()->onShopRod(1);
    else
        takeBait(item->goods);
    const int price = json::number(purchase, "price_value");
    const auto currency = static_cast<CURRENCY_TYPE>(item->price_default.id);
    if (currency == CURRENCY_GEM || currency == CURRENCY_FISH_COIN)
        StatisticsMgr::reportUse(isRod ? PlumvexCaller::MONEY_U_BUY_TSURI_SHOP_ROD_ITEM_BuyTsuriShopRod
                                       : PlumvexCaller::MONEY_U_BUY_TSURI_SHOP_BAIT_ITEM_BuyTsuriShopBait,
                                 currency, price, std::to_string(item->goods.id));
    pay(*item, price);
    tellPurchase(*item, item->goods.value, STR::getTsuri(item->goods.id),
                 isRod ? "" : STR::get("TSURI_BUY_EQUIP_BAIT"));
}

// --- The exchange ------------------------------------------------------------------------------------------

void closeExchangePopup()
{
    if (StageTsuri* stage = StageTsuri::g_stageTsuri)
        if (auto* popup = stage->shown<TsuriShopFishBallPopup>())
            popup->close();
}

/// The goods wait in the mailbox: that of the farm, where they belong there.
void takeExchange(const Json::Value& exchange)
{
    const TsuriShopItem* item = TsuriMgr::instance()->getShopItem(json::number(exchange, "item_id"));
    if (exchange.empty())
        return;
    if (!item)
        return logAssert("Unknown exchange item.");
    const int count = json::number(exchange, "item_count");
    tellPurchase(*item, count * item->goods.value, "", STR::get("JEWEL_EXCHANGE_COMPLETE"));
    TsuriMgr::instance()->getFishBallInfo(item->shop_id).addCurrentCount(count);
    pay(*item, json::number(exchange, "price_value"));
    if (StageTsuri* stage = StageTsuri::g_stageTsuri)
        stage->refreshShop(false);

    TsuriDailyMissionMgr* missions = TsuriDailyMissionMgr::instance();
    if (item->item_type == TSURI_ITEM_BAIT)
        missions->onShopBait(count);
    const bool isForFishing = item->goods.type.starts_with("TSURI_") || item->goods.type == "CURRENCY";
    if (TsuriHUD* hud = TsuriHUD::g_tsuriHUD; hud && isForFishing)
        hud->showMailNew(true);
    missions->checkDailyMissionNew();
}

void tellRenewal()
{
    StageTsuri* stage = StageTsuri::g_stageTsuri;
    if (!stage)
        return;
    stage->showShopMessage(false, IconUtil::get(CURRENCY_FISH_BALL, false), 0, "",
                           STR::get("TSURI_FISHBALL_SHOP_RESET"));
    stage->showPacketLoading();
    Comm::instance()->tsuriShopFishballGet();
}

} // namespace

// --- Offers ------------------------------------------------------------------------------------------------

bool Comm::tsuriShopGet()
{
    return sendTsuriAction("tsuri_shop_get");
}

bool Comm::tsuriShopFishballGet()
{
    return sendTsuriAction("tsuri_fishball_shop_get");
}

void Comm::processTsuriShopGet(Json::Value& value)
{
    const auto take = [this](const Json::Value& result) {
        TsuriMgr::instance()->setShopItems(result);
        tsuriShopFishballGet();
    };
    if (!checkEach(__func__, value, {}, take))
        endWait();
}

void Comm::processTsuriShopFishballGet(Json::Value& value)
{
    checkEach(__func__, value, {}, [](const Json::Value& result) {
        TsuriMgr::instance()->setShopItemsFishBall(result);
        if (StageTsuri* stage = StageTsuri::g_stageTsuri)
            if (auto* shop = stage->shown<TsuriShop>())
                shop->showNewOffers();
    });
    endWait();
}

// --- Purchases ---------------------------------------------------------------------------------------------

bool Comm::tsuriShopBuy(const TsuriShopItem& item, Point itemPosition, Point inventoryPosition)
{
    return sendPurchase("tsuri_shop_buy", item, itemPosition, inventoryPosition);
}

bool Comm::tsuriShopBuyCost(const TsuriShopItem& item, Point itemPosition, Point inventoryPosition)
{
    return sendPurchase("tsuri_shop_buy_cost", item, itemPosition, inventoryPosition);
}

void Comm::processTsuriShopBuy(Json::Value& value)
{
    takePurchase(__func__, value);
}

void Comm::processTsuriShopBuyCost(Json::Value& value)
{
    takePurchase(__func__, value);
}

bool Comm::tsuriShopFishballBuy(const TsuriShopItem& item, int count, int goodsKind)
{
    Json::Value purchase;
    purchase["shop_id"] = item.shop_id;
    purchase["fishball_item_count"] = count;
    purchase["price_value"] = item.priceOf(count).value;
    Json::Value exchange;
    exchange["item_id"] = item.shop_id;
    exchange["item_count"] = count;
    exchange["item_type"] = goodsKind;
    exchange["price_value"] = purchase["price_value"];
    sendTsuriAction("tsuri_fishball_shop_buy", only("buy_info", purchase),
                    only("buy_fishball_item", exchange));
    TsuriAchieveMgr::instance()->onFishballUse(1);
    return true;
}

void Comm::processTsuriShopFishBallBuy(Json::Value& value)
{
    traceReply(__func__, value);
    endWait();
    closeExchangePopup();
    const Json::Value* refused = firstRefused(value);
    if (!refused)
        takeExchange(json::member(attachmentOf(value), "buy_fishball_item"));
    else if (json::number(*refused, "error_code") == kRenewed)
        tellRenewal();
    else
        recover();
}
