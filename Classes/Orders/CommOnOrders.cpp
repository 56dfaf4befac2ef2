// Replies about the order board and visitors. The game has acted when it asks: most of them only confirm.
#include "Base/STR.h"
#include "Base/ScreenLog.h"
#include "Comm/CommReply.h"
#include "Events/EventMgr.h"
#include "Events/OrderEvents.h"
#include "Farm/Stage.h"
#include "Inventory/InventoryMgr.h"
#include "Orders/OrderMgr.h"
#include "Orders/Truck.h"
#include "Orders/orderRequests.h"
#include "Platform/AdjustCaller.h"
#include "Progress/AchieveMgr.h"
#include "Toolkit/MsgBox.h"
#include "engine/Json.h"

namespace {

constexpr int kSlotClosed = 40004;
constexpr int kLastDeliveredSlot = 10;
constexpr int kBoxZ = 11;

// Order objects are reused, so the reset comes first; otherwise a field the entry lacks could keep
// the value of the order before. The slot is set before setFromJson, which therefore finds it in
// place.
void read(Order& order, const Json::Value& entry)
{
    order.reset();
    order.m_slot = json::number(entry, "slot");
    order.setFromJson(entry);
}

// The server's own words are shown if "message" is a string, else a general text. Without a stage
// nothing is shown.
void tellPlayer(const Json::Value& refusal)
{
    const Json::Value& message = json::member(refusal, "message");
    if (Stage::g_stage)
        Stage::g_stage->showMessage(
            message.isString() ? message.asString() : STR::get("ORDER_GENERATION_FAILURE"), 0, 0);
}

/// The session goes on, with what the server has in place of what the game took for done.
void recoverFrom(const Json::Value& refusal)
{
    tellPlayer(refusal);
    OrderMgr::instance()->forgetDeeds();
    // A refused deed may already have changed gems, level, achievement counts and the board here,
    // so each of them is asked for again.
    Comm::instance()->getUserCurrency();
    Comm::instance()->getUserStatus();
    AchieveMgr::instance()->fetchCounts();
    requestBoardOrders(InventoryMgr::instance()->getLevel());
}

// The result of firstRefused is used without a null test, which relies on check returning false
// only for a reply that holds a refused entry.
void confirmOrRecover(const char* handler, const Json::Value& reply, const char* complaint)
{
    if (!check(handler, reply, {complaint}))
        recoverFrom(*firstRefused(reply));
}

// The truck is reset only if OrderMgr did have a shipment to take back, so a repeated call leaves
// it alone.
void takeBackShipment()
{
    if (OrderMgr::instance()->takeBackShipment() && Stage::g_stage && Stage::g_stage->truck())
        Stage::g_stage->truck()->reset(); // he can ship the next at once
}

// Both ways of shipping end here. Granted entries confirm the shipment and report the truck count;
// a refusal undoes the shipment and then recovers.
void confirmShipment(const char* handler, const Json::Value& reply, const char* complaint)
{
    const auto take = [](const Json::Value& entry) {
        OrderMgr::instance()->confirmShipment();
        AdjustCaller::instance()->sendTruckClear(json::number(entry, "cumulation_order_count"));
    };
    // An empty list gives take no entry to work on, so the confirmation happens here, and no truck
    // count is reported.
    if (json::list(reply, "result_list").empty()) // it was granted before, and is told only once
        OrderMgr::instance()->confirmShipment();
    if (checkEach(handler, reply, {complaint}, take))
        return;
    // The shipment is undone locally before recoverFrom forgets the deeds and asks for the
    // server's state.
    takeBackShipment();
    recoverFrom(*firstRefused(reply));
}

// Places a visitor in his slot, or only updates him if he already stands there.
void takeVisitor(const Json::Value& entry)
{
    const int slot = json::number(entry, "slot");
    OrderNpc* order = OrderMgr::instance()->npcOrder(slot);
    if (!order)
        return void(ScreenLog::instance()->trace("NPC Order slot is invalid."));
    const std::int64_t serverActionId = json::integer(entry, "server_action_id");
    // The same visitor means an actor on the stage and an equal action id. With an actor of id 5
    // standing, an entry of id 5 only refreshes the order; one of id 6 is logged as a duplication,
    // and then the slot is cleared and given to the newcomer.
    const bool isHere = order->m_npcActor && order->m_serverActionId == serverActionId;
    if (order->m_npcActor && !isHere)
        logError("NPC slot " + std::to_string(slot - OrderMgr::kFirstNpcSlot) + " duplication.");
    if (!isHere) // the start may ask twice, and he need not come again
        order->reset();
    order->setFromJson(entry);
}

} // namespace

// Entries are judged one by one, so a bad one is skipped and the others still reach the board.
void Comm::processGetOrders(Json::Value& value)
{
    traceReply(__func__, value);
    OrderMgr* orders = OrderMgr::instance();
    std::vector<int> filled;
    for (const Json::Value& entry : json::list(value, "order_list")) {
        const int slot = json::number(entry, "slot");
        if (!json::flag(entry, "result")) {
            // A closed slot is an expected answer and passes without a log entry; other error
            // codes are logged.
            if (json::number(entry, "error_code") != kSlotClosed)
                logAssert("order_get failure.");
        } else if (!OrderMgr::isBoardSlot(slot)) {
            // The slot comes from the reply, so it is tested before it is used to look up a board
            // order.
            logAssert("order index error.");
        } else {
            read(orders->boardOrder(slot), entry);
            filled.push_back(slot);
        }
    }
    // The board gets a pointer to a local list, valid only during this call.
    if (Stage::g_stage)
        Stage::g_stage->refreshOrderBoard(&filled);
}

void Comm::processGetDeliveredOrders(Json::Value& value)
{
    traceReply(__func__, value);
    OrderMgr* orders = OrderMgr::instance();
    bool hasOne = false;
    for (const Json::Value& entry : json::list(value, "order_list")) {
        const int slot = json::number(entry, "slot");
        // Slots 1 to 10 pass, 0 and 11 do not. An order claimed here already is skipped too, or a
        // late reply would bring its reward back.
        if (!json::flag(entry, "result") || slot < 1 || slot > kLastDeliveredSlot ||
            orders->wasClaimed(json::integer(entry, "server_action_id")))
            continue;
        // exchange returns the old value: false for the first order, true from the second on. A
        // second one is logged and still read, into the same delivered order as the first.
        if (std::exchange(hasOne, true))
            logAssert("Not expected(not implemented) result.");
        read(orders->deliveredOrder(), entry);
    }
    if (Stage::g_stage)
        Stage::g_stage->refreshOrderBoard();
}

void Comm::processShipOrders(Json::Value& value)
{
    confirmShipment(__func__, value, "order_deliver failure.");
}

void Comm::processShipOrdersCost(Json::Value& value)
{
    confirmShipment(__func__, value, "order_deliver_cost failure.");
}

void Comm::processRewardOrders(Json::Value& value)
{
    if (check(__func__, value, {"order_reward failure."}))
        return;
    // The claim is taken back before recoverFrom forgets the deeds; a granted reply changes
    // nothing here.
    OrderMgr::instance()->takeBackClaim();
    recoverFrom(*firstRefused(value));
}

void Comm::processDeleteOrders(Json::Value& value)
{
    confirmOrRecover(__func__, value, "order_delete failure.");
}

void Comm::processRegenerateOrders(Json::Value& value)
{
    traceReply(__func__, value);
    // Only a refusal has an effect here; granted entries are merely traced.
    if (const Json::Value* refused = firstRefused(value))
        recoverFrom(*refused);
}

void Comm::processMakeRibbonOrderCost(Json::Value& value)
{
    traceReply(__func__, value);
    // Cleared before the stage is tested, so the flag that makeRibbonOrderCost raised falls even
    // if the player has left the stage.
    m_ribbonCostRequested = false;
    Stage* stage = Stage::g_stage;
    if (!stage)
        return;
    for (const Json::Value& entry : json::list(value, "result_list")) {
        if (!json::flag(entry, "result")) {
            // The first refusal ends the loop, but the board is still refreshed below.
            recoverFrom(entry);
            break;
        }
        if (const auto box = MsgBox::createWithFormat(STR::get("MASTERY_ORDER_TAKE_COMPLETE"))) {
            box->setSelector([stage] { stage->openOrderBoardUIAndMapCenter(); });
            stage->addChild(box, kBoxZ);
        }
    }
    stage->refreshOrderBoard();
}

void Comm::processGetNpcOrders(Json::Value& value)
{
    // Visitors arrive under "order_list", so the list has to be named. The stage hears of them
    // only if confirmEach returns true.
    if (confirmEach(__func__, value, {.text = "GetNpcOrders failure.", .list = "order_list"}, takeVisitor) &&
        Stage::g_stage)
        Stage::g_stage->onGetNpcOrders();
}

void Comm::processShipNpcOrders(Json::Value& value)
{
    // The visitors' deeds go through confirm and, unlike those of the board, never through
    // recoverFrom.
    confirm(__func__, value, {"ShipNpcOrders failure."});
}

void Comm::processShipNpcOrdersCost(Json::Value& value)
{
    confirm(__func__, value, {"ShipNpcOrdersCost failure."});
}

void Comm::processDeleteNpcOrders(Json::Value& value)
{
    confirm(__func__, value, {"DeleteNpcOrders failure."});
}
