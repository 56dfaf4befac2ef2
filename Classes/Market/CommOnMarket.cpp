// Replies about the roadside stands. The screens have changed wallet and stand already, so most only confirm.
#include "Base/EnvMgr.h"
#include "Base/STR.h"
#include "Base/ScreenLog.h"
#include "Base/readTime.h"
#include "Comm/CommReply.h"
#include "Comm/GlobalLock.h"
#include "Data/DataMgr.h"
#include "Farm/Stage.h"
#include "Inventory/InventoryMgr.h"
#include "Market/RoadsideShopMgr.h"
#include "Market/RoadsideShopUI.h"
#include "Progress/AchieveMgr.h"
#include "Toolkit/MsgBox.h"
#include "engine/Json.h"

#include <algorithm>

namespace {

constexpr int kAlreadySold = 50004;
constexpr int kOutOfReach = 50010;
constexpr int kListedTooMuch = 50021;
constexpr const char* kStands = "roadshop_list";

// A reply may come while there is no stage, and is then not shown. The flag is true after a whole
// stand has come and false after a single listing.
void refreshStand(bool loaded)
{
    if (Stage::g_stage)
        Stage::g_stage->refreshRoadsideShop(loaded);
}

bool isStandOpen()
{
    return Stage::g_stage && Stage::g_stage->shown<RoadsideShopUI>();
}

void fetchOpenStand()
{
    // A closed stand isn't fetched, as nobody would see the result.
    if (isStandOpen())
        Comm::instance()->roadshopGet();
}

/// It would wait for its goods for ever.
void leaveStand()
{
    if (!isStandOpen())
        return;
    Stage::g_stage->shown<RoadsideShopUI>()->close();
    MsgBox::show(STR::get("REQUEST_REFUSED"));
}

// Undoes a refused listing from the note that roadshopRegister() sent along: first the action id,
// then the advert time, then the goods.
void takeBackListing(const Json::Value& sent)
{
    EnvMgr* env = EnvMgr::instance();
    RoadsideShopMgr* market = RoadsideShopMgr::instance();
    const RBox refused = RBox::fromJson(sent);
    // The id is given back only if it was the last one used. With 41 refused, a counter of 42
    // returns to 41, while one of 43 stays, because 42 is taken by then.
    if (env->clientActionId - 1 == refused.clientActionId)
        --env->clientActionId;
    // The time is put back only while it is still the one this advert led to. Registered at 1000
    // with a wait of 300, that is 1300; any other value was set by something else and stays.
    if (json::flag(sent, "is_ad") &&
        env->nextAdTime == refused.regTime + DataMgr::factors().roadShopAdWaitTime)
        env->nextAdTime = readTime(sent, "next_ad_time");

    const RBox* shown = env->isOwnHome() ? market->find(refused.slot) : nullptr;
    // The slot may hold a newer listing by now, so the action ids must match before it is emptied.
    // Otherwise the goods go straight to the inventory.
    if (shown && shown->clientActionId == refused.clientActionId)
        market->removeItemToRoadshopSlot(refused.slot);
    else
        InventoryMgr::instance()->increaseCount(refused.itemId, refused.itemCount);
}

void confirmPurchase(const char* handler, const Json::Value& reply)
{
    if (!refusalOf(handler, reply, {kAlreadySold, kOutOfReach}))
        return;
    // The deal is undone only if the note names an item; the steps after it are taken for either
    // kind of purchase.
    if (const RBox lost = RBox::fromJson(attachmentOf(reply)); lost.itemId != 0) {
        InventoryMgr* wallet = InventoryMgr::instance();
        wallet->addCurrency(CURRENCY_COIN, lost.itemPrice);
        // Some of the goods may be used up already: of 5 bought with 3 left, 3 are taken, so the
        // count doesn't fall below 0.
        wallet->decreaseCount(lost.itemId, std::min(lost.itemCount, wallet->getCount(lost.itemId)));
    }
    if (Stage::g_stage)
        Stage::g_stage->refreshHUD(false);
    // BoxIcon::buy() may have counted this purchase, so the counts are fetched again.
    AchieveMgr::instance()->fetchCounts();
    GlobalLock::tellOfRefusal("ROADSHOP_LOCK_FAILED");
    fetchOpenStand();
}

} // namespace

void Comm::processRoadshopGet(Json::Value& value)
{
    traceReply(__func__, value);
    if (isAskedAgain(value, kStands))
        return;
    if (firstRefused(value, kStands))
        return leaveStand();
    RoadsideShopMgr* market = RoadsideShopMgr::instance();
    for (const Json::Value& stand : json::list(value, kStands)) {
        // A late reply can belong to a farm the player has left, and must not fill the stand of
        // this one.
        if (json::integer(stand, "user_id") != EnvMgr::instance()->homeUserId)
            return logAssert("user_id mismatch in RoadshopGet");
        market->setStand(stand);
    }
    refreshStand(true);
    if (!isStandOpen())
        market->clearStand(); // nothing would keep it fresh
}

void Comm::processRoadshopItemGet(Json::Value& value)
{
    traceReply(__func__, value);
    const Json::Value& entry = json::element(json::list(value, "result_list"), 0);
    EnvMgr* env = EnvMgr::instance();
    if (json::integer(entry, "user_id") != env->homeUserId)
        return logAssert("user_id mismatch in RoadshopItemGet");
    RoadsideShopMgr* market = RoadsideShopMgr::instance();
    const RBox listing = RBox::fromJson(entry);
    const RBox* before = market->find(listing.slot);
    // Compared before put() replaces the slot. A sale that is reported twice finds its own
    // soldTime the second time and is counted once.
    if (env->isOwnHome() && listing.soldTime > 0 && (!before || before->soldTime != listing.soldTime))
        ++env->roadshopSoldCount; // all that can be known while the stand is closed
    market->put(listing);
    refreshStand(false);
}

void Comm::processRoadshopRegister(Json::Value& value)
{
    // An accepted listing needs no more work, as it stands in its slot already.
    if (!refusalOf(__func__, value, {kListedTooMuch}))
        return;
    GlobalLock::tellOfRefusal("ROADSHOP_SELL_MAX");
    for (const Json::Value& sent : json::list(value, "attachment"))
        takeBackListing(sent);
    AchieveMgr::instance()->fetchCounts();
}

void Comm::processRoadshopItemLock(Json::Value& value)
{
    traceReply(__func__, value);
    if (GlobalLock::settle(value, "ROADSHOP_LOCK_FAILED"))
        fetchOpenStand();
}

void Comm::processRoadshopItemUnlock(Json::Value& value)
{
    traceReply(__func__, value);
    // A wait may belong to a newer lock request, so a late reply to an unlock leaves it alone.
    // Other states become idle.
    for (const Json::Value& entry : json::list(value, "result_list"))
        if (json::flag(entry, "result") && GlobalLock::g_lockState != GlobalLock::WAITING)
            GlobalLock::g_lockState = GlobalLock::IDLE;
}

void Comm::processRoadshopBuy(Json::Value& value)
{
    confirmPurchase(__func__, value);
}

void Comm::processRoadshopBuyCost(Json::Value& value)
{
    // roadshopBuyCost() sent no goods or price along, so there is nothing here to give back.
    confirmPurchase(__func__, value);
}

void Comm::processRoadshopReward(Json::Value& value)
{
    confirm(__func__, value);
}

void Comm::processRoadshopDeleteCost(Json::Value& value)
{
    confirm(__func__, value);
}

void Comm::processRoadshopAdCreate(Json::Value& value)
{
    confirm(__func__, value);
}

void Comm::processRoadshopAdTimeResetCost(Json::Value& value)
{
    confirm(__func__, value);
}

void Comm::processRoadshopSlotExpandCost(Json::Value& value)
{
    confirm(__func__, value);
}

void Comm::processRoadshopAdGet(Json::Value& value)
{
    // Run on the results by confirmEach(), and stores the adverts together with the time of their
    // next refresh.
    const auto take = [](const Json::Value& result) {
        RoadsideShopMgr::instance()->setBillboard(result);
        RoadsideShopMgr::instance()->setRefreshTime(readTime(result, "refresh_time"));
    };
    // The screen is refreshed once, after the results are stored. Billboard passes false as the
    // first flag for adverts it had already.
    if (confirmEach(__func__, value, {}, take) && Stage::g_stage)
        Stage::g_stage->refreshBillboardUI(true, false);
}
