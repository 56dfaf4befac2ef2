// Replies about the train, its bonus and the errand boy. The game has acted when it sent most of these
// requests, so their replies only confirm, or recover.
#include "Base/EnvMgr.h"
#include "Base/ScreenLog.h"
#include "Comm/CommReply.h"
#include "Comm/GlobalLock.h"
#include "Data/DataMgr.h"
#include "Events/EventMgr.h"
#include "Farm/Stage.h"
#include "Inventory/InventoryMgr.h"
#include "MiniEvents/BingoEvent.h"
#include "MiniEvents/BingoEventMgr.h"
#include "Orders/DeliveryMgr.h"
#include "Orders/OrderMgr.h"
#include "Platform/AdjustCaller.h"
#include "Progress/AchieveMgr.h"
#include "engine/Json.h"

#include <map>

namespace {

constexpr int kBoxIsFilled = 42002;
constexpr int kBoxIsOutOfReach = 42008;
constexpr const char* kTrains = "order_mass_list";
constexpr const char* kInDeadline = "ORDER_MASS_DELIVER_IN_DEADLINE_COUNT";

const std::map<std::string, int> kBonusKinds = {
    {"CURRENCY", 1},      {"ITEM", 2},          {"OBJECT", 4},         {"RESIDENT", 7},
    {"RESIDENT_MAIL", 8}, {"HOUSE_OBJECT", 10}, {"HOUSE_RESIDENT", 11}};

const Json::Value& resultsOf(const Json::Value& reply)
{
    return json::list(reply, "result_list");
}

/// Null when all are good.
const Json::Value* firstRefused(const Json::Value& entries)
{
    for (const Json::Value& entry : entries)
        if (!json::flag(entry, "result"))
            return &entry;
    return nullptr;
}

void confirm(const std::string& request, const Json::Value& reply)
{
    traceReply(("process" + request).c_str(), reply);
    isAccepted(request.c_str(), reply);
}

void assertAccepted(const char* handler, const Json::Value& reply)
{
    traceReply(handler, reply);
    for (const Json::Value& entry : resultsOf(reply))
        if (!json::flag(entry, "result"))
            logAssert((std::string(handler) + " failed").c_str());
}

/// Without a word to the server, for which it has gone already.
void seeOffUnheard(OrderMgr& orders)
{
    Stage::g_stage->closeMassOrderUI();
    if (!EnvMgr::instance()->isOwnHome())
        return orders.deleteOrderMass();
    orders.m_orderMass.m_limitTime = EnvMgr::instance()->serverNow();
    orders.checkOrderMass();
}

void takeTrain(const Json::Value& record)
{
    OrderMass& order = OrderMgr::instance()->m_orderMass;
    // Or the next train's boxes would be seen on the one that stands there.
    if (order.m_train && order.m_serverActionId != json::integer(record, "server_action_id") &&
        Stage::g_stage)
        seeOffUnheard(*OrderMgr::instance());
    order.setFromJson(record);
    order.resetItems();
    order.readBoxes(record);
}

void tellOfLostBox()
{
    GlobalLock::tellOfRefusal("TRAIN_LOCK_FAILED");
    Comm::instance()->getOrderMass({EnvMgr::instance()->homeUserId});
}

void confirmFilling(const std::string& request, const Json::Value& reply)
{
    traceReply(("process" + request).c_str(), reply);
    const Json::Value* refused = firstRefused(resultsOf(reply));
    if (!refused)
        return;
    if (const int code = json::number(*refused, "error_code");
        code != kBoxIsFilled && code != kBoxIsOutOfReach)
        return restartSession(request + " failure.", json::text(*refused, "message"));

    tellOfLostBox();
    // He has paid for the box and was rewarded, but only here.
    if (const Json::Value& taken = json::element(json::list(reply, "attachment"), 0); !taken.isNull())
        InventoryMgr::instance()->increaseCount(json::number(taken, "item_id"),
                                                json::number(taken, "item_count"));
    Comm::instance()->getUserCurrency();
    Comm::instance()->getUserStatus();
    AchieveMgr::instance()->fetchCounts();
}

void countForBingo()
{
    const BingoEvent* event = EventMgr::instance()->getValidBingoEvent();
    if (!event)
        return;
    BingoEventMgr* bingo = BingoEventMgr::instance();
    const std::int64_t elapsed = EnvMgr::instance()->serverNow() - bingo->getMissionStartTime(kInDeadline);
    if (elapsed <= DataMgr::factors().eventBingoInDeadlineTimeSec)
        return bingo->setMissionCount(kInDeadline, 1);
    bingo->resetMissionCount(kInDeadline);
    Comm::instance()->userEventGet(event->eventId);
}

/// False for one that makes no sense.
bool showBonus(const Json::Value& reward)
{
    for (const char* key : {"type", "id", "value"})
        if (json::member(reward, key).isNull())
            return logError("MassOrderBonus's reward info is missing."), false;
    const std::string type = json::text(reward, "type");
    const int id = json::number(reward, "id");
    if (type == "ETC" && id == 0)
        return true;
    const auto kind = kBonusKinds.find(type);
    if (kind == kBonusKinds.end())
        return logError("MassOrderBonus's reward type is missing. (" + type + ")"), false;
    if (Stage* stage = Stage::g_stage)
        stage->openMassOrderBonusShowUI({Price::Kind{kind->second}, id, json::number(reward, "value")});
    return true;
}

} // namespace

// --- The train ---------------------------------------------------------------------------------------------

void Comm::processGetOrderMass(Json::Value& value)
{
    traceReply("processGetOrderMass", value);
    for (const Json::Value& entry : json::list(value, kTrains)) {
        const bool isGood = json::flag(entry, "result");
        if (isGood && json::integer(entry, "server_action_id") != 0) {
            takeTrain(entry);
            continue;
        }
        if (!isGood || EnvMgr::instance()->isOwnHome()) // a friend may well have no train
            restartSession("GetOrderMass failure.", json::text(entry, "message"));
        return;
    }
    if (Stage* stage = Stage::g_stage) {
        stage->onGetMassOrders();
        stage->refreshMassOrderUI();
    }
}

void Comm::processDeliverOrderMass(Json::Value& value)
{
    traceReply("processDeliverOrderMass", value);
    for (const Json::Value& entry : resultsOf(value)) {
        if (!json::flag(entry, "result")) {
            restartSession("DeliverOrderMass failure.", json::text(entry, "message"));
            continue;
        }
        AdjustCaller::instance()->sendTrainClear(json::number(entry, "train_clear_count"));
        countForBingo();
    }
}

void Comm::processDeleteOrderMass(Json::Value& value)
{
    confirm("DeleteOrderMass", value);
}

void Comm::processRegenerateOrderMass(Json::Value& value)
{
    traceReply("processRegenerateOrderMass", value);
    if (const Json::Value* refused = firstRefused(json::list(value, kTrains)))
        restartSession("RegenerateOrderMass failure.", json::text(*refused, "message"));
}

void Comm::proc_order_mass_regenerate_after_ad(Json::Value& value)
{
    traceReply("order_mass_regenerate_after_ad", value);
    if (const Json::Value* refused = firstRefused(resultsOf(value)))
        restartSession("order_mass_regenerate_after_ad failure.", json::text(*refused, "error_name"));
}

void Comm::processGetMassOrderBonus(Json::Value& value)
{
    traceReply("processGetMassOrderBonus", value);
    for (const Json::Value& entry : resultsOf(value)) {
        if (!json::flag(entry, "result"))
            return restartSession("GetMassOrderBonus failure.", json::text(entry, "message"));
        for (const Json::Value& reward : json::list(entry, "reward_list"))
            if (!showBonus(reward))
                return;
    }
}

// --- Its boxes ---------------------------------------------------------------------------------------------

void Comm::processLockOrderMassItem(Json::Value& value)
{
    traceReply("processLockOrderMassItem", value);
    if (GlobalLock::settle(value, "TRAIN_LOCK_FAILED"))
        getOrderMass({EnvMgr::instance()->homeUserId});
}

void Comm::processDeliverOrderMassItem(Json::Value& value)
{
    confirmFilling("DeliverOrderMassItem", value);
}

void Comm::processDeliverOrderMassItemCost(Json::Value& value)
{
    confirmFilling("DeliverOrderMassItemCost", value);
}

void Comm::processDeliverOrderMassItemCoupon(Json::Value& value)
{
    confirmFilling("DeliverOrderMassItemCoupon", value);
}

void Comm::processRequestOrderMassItemHelp(Json::Value& value)
{
    confirm("RequestOrderMassItemHelp", value);
}

void Comm::processReplyOrderMassItemHelp(Json::Value& value)
{
    confirm("ReplyOrderMassItemHelp", value);
}

// --- Deliveries --------------------------------------------------------------------------------------------

void Comm::processOrderEveryDeliver(Json::Value& value)
{
    assertAccepted("processOrderEveryDeliver", value);
}

void Comm::processDeliveryGet(Json::Value& value)
{
    assertAccepted("processDeliveryGet", value);
    if (isAskedAgain(__func__, value, &Comm::deliveryGet))
        return;
    for (const Json::Value& entry : resultsOf(value))
        if (json::flag(entry, "result"))
            DeliveryMgr::instance()->setDelivery(entry);
}

void Comm::processDeliveryEmploy(Json::Value& value)
{
    assertAccepted("processDeliveryEmploy", value);
    if (firstRefused(resultsOf(value)))
        DeliveryMgr::instance()->onRefused();
}

void Comm::processDeliverySelect(Json::Value& value)
{
    assertAccepted("processDeliverySelect", value);
    if (firstRefused(resultsOf(value)))
        DeliveryMgr::instance()->onRefused();
}

void Comm::processDeliveryBuy(Json::Value& value)
{
    assertAccepted("processDeliveryBuy", value);
    if (firstRefused(resultsOf(value)))
        DeliveryMgr::instance()->onPurchaseRefused();
}

void Comm::processDeliveryCancel(Json::Value& value)
{
    assertAccepted("processDeliveryCancel", value);
    if (firstRefused(resultsOf(value)))
        DeliveryMgr::instance()->onRefused();
}
