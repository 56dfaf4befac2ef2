// Replies about the roadside stands. The screens have changed wallet and stand already, so most only confirm.
#include "Base/EnvMgr.h"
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
#include "engine/Json.h"

#include <algorithm>

namespace {

constexpr int kAlreadySold = 50004;
constexpr int kOutOfReach = 50010;
constexpr int kListedTooMuch = 50021;

const Json::Value& attachmentOf(const Json::Value& reply)
{
    return json::element(json::list(reply, "attachment"), 0);
}

void confirm(const char* handler, const Json::Value& reply)
{
    traceReply(handler, reply);
    isAccepted(handler, reply);
}

/// True for a refusal with one of these codes; any other starts the session anew.
bool isTurnedDown(const char* handler, const Json::Value& reply, std::initializer_list<int> codes)
{
    traceReply(handler, reply);
    for (const Json::Value& entry : json::list(reply, "result_list")) {
        if (json::flag(entry, "result"))
            continue;
        if (std::ranges::count(codes, json::number(entry, "error_code")) > 0)
            return true;
        restartSession(std::string(handler) + " failure.", json::text(entry, "message"));
        break;
    }
    return false;
}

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
    if (isStandOpen())
        Comm::instance()->roadshopGet();
}

void takeBackListing(const Json::Value& sent)
{
    EnvMgr* env = EnvMgr::instance();
    RoadsideShopMgr* market = RoadsideShopMgr::instance();
    const RBox refused = RBox::fromJson(sent);
    if (env->clientActionId - 1 == refused.clientActionId)
        --env->clientActionId;
    if (json::flag(sent, "is_ad") &&
        env->nextAdTime == refused.regTime + DataMgr::factors().roadShopAdWaitTime)
        env->nextAdTime = readTime(sent, "next_ad_time");

    const RBox* shown = env->isOwnHome() ? market->find(refused.slot) : nullptr;
    if (shown && shown->clientActionId == refused.clientActionId)
        market->removeItemToRoadshopSlot(refused.slot);
    else
        InventoryMgr::instance()->increaseCount(refused.itemId, refused.itemCount);
}

void confirmPurchase(const char* handler, const Json::Value& reply)
{
    if (!isTurnedDown(handler, reply, {kAlreadySold, kOutOfReach}))
        return;
    if (const RBox lost = RBox::fromJson(attachmentOf(reply)); lost.itemId != 0) {
        InventoryMgr* wallet = InventoryMgr::instance();
        wallet->addCurrency(CURRENCY_COIN, lost.itemPrice);
        wallet->decreaseCount(lost.itemId, std::min(lost.itemCount, wallet->getCount(lost.itemId)));
    }
    if (Stage::g_stage)
        Stage::g_stage->refreshHUD(false);
    AchieveMgr::instance()->fetchCounts();
    GlobalLock::tellOfRefusal("ROADSHOP_LOCK_FAILED");
    fetchOpenStand();
}

} // namespace

void Comm::processRoadshopGet(Json::Value& value)
{
    traceReply("processRoadshopGet", value);
    RoadsideShopMgr* market = RoadsideShopMgr::instance();
    if (const Json::Value& asked = attachmentOf(value);
        !asked.isNull() && json::number(asked, "changes") != market->changes)
        return fetchOpenStand(); // it would undo a collection or a sale
    for (const Json::Value& stand : json::list(value, "roadshop_list")) {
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
    traceReply("processRoadshopItemGet", value);
    const Json::Value& entry = json::element(json::list(value, "result_list"), 0);
    EnvMgr* env = EnvMgr::instance();
    if (json::integer(entry, "user_id") != env->homeUserId)
        return logAssert("user_id mismatch in RoadshopItemGet");
    RoadsideShopMgr* market = RoadsideShopMgr::instance();
    const RBox listing = RBox::fromJson(entry);
    const RBox* before = market->find(listing.slot);
    if (env->isOwnHome() && listing.soldTime > 0 && (!before || before->soldTime != listing.soldTime))
        ++env->roadshopSoldCount; // all that can be known while the stand is closed
    market->put(listing);
    refreshStand(false);
}

void Comm::processRoadshopRegister(Json::Value& value)
{
    if (!isTurnedDown("processRoadshopRegister", value, {kListedTooMuch}))
        return;
    GlobalLock::tellOfRefusal("ROADSHOP_SELL_MAX");
    for (const Json::Value& sent : json::list(value, "attachment"))
        takeBackListing(sent);
    AchieveMgr::instance()->fetchCounts();
}

void Comm::processRoadshopItemLock(Json::Value& value)
{
    traceReply("processRoadshopItemLock", value);
    if (GlobalLock::settle(value, "ROADSHOP_LOCK_FAILED"))
        fetchOpenStand();
}

void Comm::processRoadshopItemUnlock(Json::Value& value)
{
    traceReply("processRoadshopItemUnlock", value);
    for (const Json::Value& entry : json::list(value, "result_list"))
        if (json::flag(entry, "result") && GlobalLock::g_lockState != GlobalLock::WAITING)
            GlobalLock::g_lockState = GlobalLock::IDLE;
}

void Comm::processRoadshopBuy(Json::Value& value)
{
    confirmPurchase("processRoadshopBuy", value);
}

void Comm::processRoadshopBuyCost(Json::Value& value)
{
    confirmPurchase("processRoadshopBuyCost", value);
}

void Comm::processRoadshopReward(Json::Value& value)
{
    confirm("processRoadshopReward", value);
}

void Comm::processRoadshopDeleteCost(Json::Value& value)
{
    confirm("processRoadshopDeleteCost", value);
}

void Comm::processRoadshopAdCreate(Json::Value& value)
{
    confirm("processRoadshopAdCreate", value);
}

void Comm::processRoadshopAdTimeResetCost(Json::Value& value)
{
    confirm("processRoadshopAdTimeResetCost", value);
}

void Comm::processRoadshopSlotExpandCost(Json::Value& value)
{
    confirm("processRoadshopSlotExpandCost", value);
}

void Comm::processRoadshopAdGet(Json::Value& value)
{
    traceReply("processRoadshopAdGet", value);
    if (!isAccepted("processRoadshopAdGet", value))
        return;
    for (const Json::Value& result : json::list(value, "result_list")) {
        RoadsideShopMgr::instance()->setBillboard(result);
        RoadsideShopMgr::instance()->setRefreshTime(readTime(result, "refresh_time"));
    }
    if (Stage::g_stage)
        Stage::g_stage->refreshBillboardUI(true, false);
}
