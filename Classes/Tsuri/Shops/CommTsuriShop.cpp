// Requests and replies of the fishing shop. What the player buys is paid for and his as soon as he asks, at
// the price that he has seen: the answer may come when he has his wallet anew from the server. It refuses a
// price that is no longer right. Then he gets back what he had, and the offers come anew.
#include "Base/STR.h"
#include "Base/ScreenLog.h"
#include "Comm/CommReply.h"
#include "Hud/IconUtil.h"
#include "Inventory/Payment.h"
#include "Platform/StatisticsMgr.h"
#include "Toolkit/MsgBox.h"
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

void showWallet()
{
    if (StageTsuri* stage = StageTsuri::g_stageTsuri)
        if (auto* shop = stage->shown<TsuriShop>())
            shop->refreshHUD();
}

/// A rod comes with a reply of its own.
bool sendPurchase(const char* action, const TsuriShopItem& item, Point itemPosition, Point inventoryPosition)
{
    const bool isRod = item.item_type == TSURI_ITEM_ROD;
    // Only gems and fish coins are reported; a price in another currency is paid without a report.
    const auto report = [&](CURRENCY_TYPE currency, int amount) {
        if (currency == CURRENCY_GEM || currency == CURRENCY_FISH_COIN)
            StatisticsMgr::reportUse(isRod ? PlumvexCaller::MONEY_U_BUY_TSURI_SHOP_ROD_ITEM_BuyTsuriShopRod
                                           : PlumvexCaller::MONEY_U_BUY_TSURI_SHOP_BAIT_ITEM_BuyTsuriShopBait,
                                     currency, amount, std::to_string(item.goods.id));
    };
    // Payment comes before all else: if it fails, no goods are given, no mission counts and
    // nothing is sent.
    if (!payment::pay({item.priceOf()}, report))
        return false;
    // A rod counts as one for the daily mission, and it is not put into the inventory here. Baits
    // are added at once, and the mission counts each bait in the pack: a pack with a goods.value
    // of 10 counts as 10.
    if (isRod) {
        TsuriDailyMissionMgr::instance()->onShopRod(1);
    } else {
        TsuriInventoryMgr::instance()->addBait(static_cast<int>(item.goods.id), item.goods.value, true);
        TsuriDailyMissionMgr::instance()->onShopBait(item.goods.value);
    }

    Json::Value purchase;
    purchase["shop_id"] = item.shop_id;
    purchase["price_value"] = item.price();
    Json::Value attachment;
    // takePurchase() tells a rod from bait by this key, and finds the offer by the shop_id in it.
    // Both functions must keep the same names.
    Json::Value& record = attachment[isRod ? "buy_rod" : "buy_bait"];
    record["shop_id"] = item.shop_id;
    if (isRod) {
        record["item_id"] = Json::Int64{item.goods.id};
        record["itemPos"] = toJson(itemPosition);
        record["inventoryPos"] = toJson(inventoryPosition);
    }
    sendTsuriAction(action, only("buy_info", purchase), attachment);
    // Shown after paying, so that the shop has the lower balance before the answer comes.
    showWallet();
    return true;
}

// An answer may come when the fishing stage is gone; then nothing is shown.
void tellPurchase(const TsuriShopItem& item, int count, const std::string& name, const std::string& text)
{
    if (StageTsuri* stage = StageTsuri::g_stageTsuri)
        stage->showShopMessage(false, IconUtil::getFromType(item.goods.type, item.goods.id, nullptr, false),
                               count, name, text);
}

// Both kinds of purchase end here. A refused one goes to recover() and is not announced.
void takePurchase(const char* handler, const Json::Value& reply)
{
    if (!check(handler, reply))
        return recover();
    // Ends the wait before the early returns below, so that an answer without a purchase or with
    // an unknown offer does not leave the player waiting.
    endWait();
    const Json::Value& attachment = attachmentOf(reply);
    if (attachment.empty())
        return;
    const bool isRod = attachment.isMember("buy_rod");
    const Json::Value& purchase = attachment[isRod ? "buy_rod" : "buy_bait"];
    // Looked up anew by its id: the lists may have been filled again since the request, and a
    // pointer kept from then would no longer hold.
    const TsuriShopItem* item = TsuriMgr::instance()->getShopItem(json::number(purchase, "shop_id"));
    if (!item)
        return logAssert(isRod ? "Unknown Purchase Rod Item." : "Unknown Purchase Bait Item.");
    if (!isRod) { // he has come for it, so it goes on his hook at once
        const int bait = static_cast<int>(item->goods.id);
        // sendPurchase() has added the baits already, so here the bait is only selected, and the
        // server is told of it.
        TsuriInventoryMgr::instance()->selectBait(bait);
        Comm::instance()->tsuriBaitEquip(bait);
    }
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
    // The request wrote the shop_id of the offer under "item_id", so this looks for an offer and
    // not for goods.
    const TsuriShopItem* item = TsuriMgr::instance()->getShopItem(json::number(exchange, "item_id"));
    if (exchange.empty())
        return;
    if (!item)
        return logAssert("Unknown exchange item.");
    // This is how many times the offer was taken, not the number of goods: 3 times a pack of 5 is
    // announced as 15.
    const int count = json::number(exchange, "item_count");
    // Decides both the text and the mark for new mail: "TSURI_BAIT" and "CURRENCY" are for
    // fishing, while "ITEM" or "OBJECT" gets the text for the farm and no mark.
    const bool isForFishing = item->goods.type.starts_with("TSURI_") || item->goods.type == "CURRENCY";
    tellPurchase(*item, count * item->goods.value, "",
                 STR::get(isForFishing ? "JEWEL_EXCHANGE_COMPLETE" : "TSURI_ITEM_GET_TEXT_2"));
    if (StageTsuri* stage = StageTsuri::g_stageTsuri)
        stage->refreshShop(false);
    if (TsuriHUD* hud = TsuriHUD::g_tsuriHUD; hud && isForFishing)
        hud->showMailNew(true);
    TsuriDailyMissionMgr::instance()->checkDailyMissionNew();
}

void tellRenewal()
{
    // Both requests go out before the stage is looked for: the wallet and the counts were changed
    // when the player asked, and must be put right even if he has left the fishing grounds.
    Comm::instance()->getUserCurrency(); // nothing was paid
    Comm::instance()->fetchAgain();      // nor counted; and the new offers
    StageTsuri* stage = StageTsuri::g_stageTsuri;
    if (!stage)
        return;
    stage->showShopMessage(false, IconUtil::get(CURRENCY_FISH_BALL, false), 0, "",
                           STR::get("TSURI_FISHBALL_SHOP_RESET"));
    // The handler has ended the wait for the purchase already, so a new one is shown here.
    stage->showPacketLoading();
}

/// The shop would stay empty without a word.
void tellMissingOffers()
{
    endWait();
    MsgBox::show(STR::get("REQUEST_REFUSED"));
}

} // namespace

// --- Offers ------------------------------------------------------------------------------------------------

bool Comm::tsuriShopGet()
{
    // First of two steps: when the offers for rods and baits have come, processTsuriShopGet() asks
    // for those of the exchange.
    return sendTsuriAction("tsuri_shop_get");
}

bool Comm::tsuriShopFishballGet()
{
    return sendTsuriAction("tsuri_fishball_shop_get");
}

void Comm::processTsuriShopGet(Json::Value& value)
{
    if (isAskedAgain(value))
        return;
    // The wait is not ended on success, as it goes on until the exchange has answered too. Since
    // the second request is made in here, it depends on the first answer being accepted.
    const auto take = [this](const Json::Value& result) {
        TsuriMgr::instance()->setShopItems(result);
        tsuriShopFishballGet();
    };
    if (!checkEach(__func__, value, {}, take))
        tellMissingOffers();
}

void Comm::processTsuriShopFishballGet(Json::Value& value)
{
    if (isAskedAgain(value))
        return;
    // The offers are stored before the shop is told, because it can only show what TsuriMgr holds.
    // If the shop is no longer open, they are just kept.
    const auto take = [](const Json::Value& result) {
        TsuriMgr::instance()->setShopItemsFishBall(result);
        if (StageTsuri* stage = StageTsuri::g_stageTsuri)
            if (auto* shop = stage->shown<TsuriShop>())
                shop->showNewOffers();
    };
    // Here the wait ends either way, as tellMissingOffers() ends it too.
    checkEach(__func__, value, {}, take) ? endWait() : tellMissingOffers();
}

// --- Purchases ---------------------------------------------------------------------------------------------

bool Comm::tsuriShopBuy(const TsuriShopItem& item, Point itemPosition, Point inventoryPosition)
{
    return sendPurchase("tsuri_shop_buy", item, itemPosition, inventoryPosition);
}

// Differs from tsuriShopBuy() only in the name of the action; the answers of both are taken by
// takePurchase().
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
    // The whole count is paid for in one go: 3 at a price of 50 take 150, or nothing is done at
    // all.
    if (!payment::pay({item.priceOf(count)}))
        return false;
    // Raises the count of what was bought before the server answers, so that
    // getFishBallLeftCount() falls at once. With a limit of 5 and 2 bought, taking 2 more leaves
    // 1.
    TsuriMgr::instance()->getFishBallInfo(item.shop_id).addCurrentCount(count);
    if (item.item_type == TSURI_ITEM_BAIT)
        TsuriDailyMissionMgr::instance()->onShopBait(count);
    showWallet();

    Json::Value purchase;
    purchase["shop_id"] = item.shop_id;
    purchase["fishball_item_count"] = count;
    // The price of the whole count, not of one.
    purchase["price_value"] = item.priceOf(count).value;
    Json::Value exchange;
    exchange["item_id"] = item.shop_id;
    exchange["item_count"] = count;
    exchange["item_type"] = goodsKind;
    sendTsuriAction("tsuri_fishball_shop_buy", only("buy_info", purchase),
                    only("buy_fishball_item", exchange));
    TsuriAchieveMgr::instance()->onFishballUse(1);
    return true;
}

void Comm::processTsuriShopFishBallBuy(Json::Value& value)
{
    traceReply(__func__, value);
    // The wait and the popup end before the answer is looked at, so that this holds for success,
    // renewal and refusal alike.
    endWait();
    closeExchangePopup();
    // Null means that nothing was refused. Of the refusals only kRenewed has a message of its own
    // here; the others go to recover().
    const Json::Value* refused = firstRefused(value);
    if (!refused)
        takeExchange(json::member(attachmentOf(value), "buy_fishball_item"));
    else if (json::number(*refused, "error_code") == kRenewed)
        tellRenewal();
    else
        recover();
}
