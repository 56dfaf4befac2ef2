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
#include "Inventory/award.h"
#include "MiniEvents/BingoEvent.h"
#include "MiniEvents/BingoEventMgr.h"
#include "Orders/DeliveryMgr.h"
#include "Orders/MassOrderBonusShowUI.h"
#include "Orders/OrderMgr.h"
#include "Platform/AdjustCaller.h"
#include "Progress/AchieveMgr.h"
#include "engine/Json.h"

#include <algorithm>

namespace {

constexpr int kBoxIsFilled = 42002;
constexpr int kBoxIsOutOfReach = 42008;
constexpr const char* kTrains = "order_mass_list";
constexpr const char* kInDeadline = "ORDER_MASS_DELIVER_IN_DEADLINE_COUNT";

/// Without a word to the server, for which it has gone already.
void seeOffUnheard(OrderMgr& orders)
{
    // Needs a stage: takeTrain tests g_stage before it calls this.
    Stage::g_stage->closeMassOrderUI();
    if (!EnvMgr::instance()->isOwnHome())
        return orders.deleteOrderMass();
    // On the player's own farm the time limit is pulled to now and checkOrderMass deals with the
    // train; on another farm the order is deleted at once.
    orders.m_orderMass.m_limitTime = EnvMgr::instance()->serverNow();
    orders.checkOrderMass();
}

// Takes over the record of a train. With train 7 standing, a record of id 7 updates it in place,
// while one of id 8 first sends the old train off.
void takeTrain(const Json::Value& record)
{
    OrderMass& order = OrderMgr::instance()->m_orderMass;
    // Or the next train's boxes would be seen on the one that stands there.
    if (order.m_train && order.m_serverActionId != json::integer(record, "server_action_id") &&
        Stage::g_stage)
        seeOffUnheard(*OrderMgr::instance());
    order.setFromJson(record);
    // The boxes are cleared before they are read; the other way round, the reset would undo what
    // readBoxes had just filled in.
    order.resetItems();
    order.readBoxes(record);
}

// Fetches the train of the farm on show again, since the boxes seen here no longer match the
// server's.
void tellOfLostBox()
{
    GlobalLock::tellOfRefusal("TRAIN_LOCK_FAILED");
    Comm::instance()->getOrderMass({EnvMgr::instance()->homeUserId});
}

// Shared by the three ways to fill a box. It goes on only if refusalOf, given the two codes for a
// box that is lost to the player, returns true.
void confirmFilling(const char* handler, const Json::Value& reply, const Failure& failure)
{
    if (!refusalOf(handler, reply, {kBoxIsFilled, kBoxIsOutOfReach}, failure))
        return;
    tellOfLostBox();
    // He has paid for the box and was rewarded, but only here.
    if (const Json::Value& taken = attachmentOf(reply); !taken.isNull())
        InventoryMgr::instance()->increaseCount(json::number(taken, "item_id"),
                                                json::number(taken, "item_count"));
    // What the filling changed in gems, level and achievement counts is replaced by the server's
    // figures.
    Comm::instance()->getUserCurrency();
    Comm::instance()->getUserStatus();
    AchieveMgr::instance()->fetchCounts();
}

// Decides whether a train was sent off in time for the bingo mission. With a limit of 600 seconds,
// 600 elapsed seconds still set the count to 1, while 601 reset it and fetch the event again.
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
bool takeBonus(const Json::Value& record)
{
    for (const char* key : {"type", "id", "value"})
        if (json::member(record, key).isNull())
            return logError("MassOrderBonus's reward info is missing."), false;
    // All three keys are known to be present by now, so the reward is read from a complete record.
    Reward reward = Reward::read(record);
    if (reward.type == "RESIDENT")
        reward.type = "RESIDENT_MAIL"; // he moves in from the mailbox
    // Nothing to hand out, yet no error: true lets the rewards that follow be taken as well.
    if (reward.type == "ETC" && reward.id == 0)
        return true;
    // The price is worked out before the award, so a kind the bonus screen can't show is refused
    // before anything is given.
    const Price price = MassOrderBonusShowUI::asPrice(reward);
    if (price.kind == Price::Other)
        return logError("MassOrderBonus's reward type is missing. (" + reward.type + ")"), false;
    award(reward,
          {.reason = PlumvexCaller::MONEY_G_EVENT_REWARD_EventReward, .limit = payment::Limit::Rises});
    // Without a stage the reward is still given; only the screen is left out.
    if (Stage* stage = Stage::g_stage)
        stage->openMassOrderBonusShowUI(price);
    return true;
}

} // namespace

// --- The train ---------------------------------------------------------------------------------------------

void Comm::processGetOrderMass(Json::Value& value)
{
    traceReply(__func__, value);
    for (const Json::Value& entry : json::list(value, kTrains)) {
        const bool isGood = json::flag(entry, "result");
        // A good entry with id 0 says that there is no train. On a friend's farm this ends
        // quietly; on the player's own farm it restarts the session, as a failed entry does on any
        // farm.
        if (isGood && json::integer(entry, "server_action_id") != 0) {
            takeTrain(entry);
            continue;
        }
        if (!isGood || EnvMgr::instance()->isOwnHome()) // a friend may well have no train
            restartSession("GetOrderMass failure.", json::text(entry, "message"));
        // Leaves the whole method, so later entries are not read and the stage is not refreshed.
        return;
    }
    // One refresh after all entries, and also for an empty list.
    if (Stage* stage = Stage::g_stage) {
        stage->onGetMassOrders();
        stage->refreshMassOrderUI();
    }
}

void Comm::processDeliverOrderMass(Json::Value& value)
{
    // Runs for granted entries: the clear count is reported and the bingo deadline is judged when
    // the reply arrives, not when the train is sent.
    confirmEach(__func__, value, {"DeliverOrderMass failure."}, [](const Json::Value& entry) {
        AdjustCaller::instance()->sendTrainClear(json::number(entry, "train_clear_count"));
        countForBingo();
    });
}

void Comm::processDeleteOrderMass(Json::Value& value)
{
    confirm(__func__, value, {"DeleteOrderMass failure."});
}

void Comm::processRegenerateOrderMass(Json::Value& value)
{
    // This reply lists its entries under the trains' key, so the list is named here too.
    confirm(__func__, value, {.text = "RegenerateOrderMass failure.", .list = kTrains});
}

void Comm::proc_order_mass_regenerate_after_ad(Json::Value& value)
{
    // The name is written out because __func__ would put "proc_" in front of it.
    confirm("order_mass_regenerate_after_ad", value, {.detail = kErrorName});
}

void Comm::processGetMassOrderBonus(Json::Value& value)
{
    confirmEach(__func__, value, {"GetMassOrderBonus failure."}, [](const Json::Value& entry) {
        const Json::Value& rewards = json::list(entry, "reward_list");
        // all_of stops at the first reward that takeBonus turns down: of three rewards with a bad
        // second one, the first has been given and the third is not. The verdict goes back to
        // confirmEach.
        return std::all_of(rewards.begin(), rewards.end(), takeBonus);
    });
    if (Stage* stage = Stage::g_stage)
        stage->refreshMassOrderBonus(); // even an empty box can be touched again
}

// --- Its boxes ---------------------------------------------------------------------------------------------

void Comm::processLockOrderMassItem(Json::Value& value)
{
    traceReply(__func__, value);
    // The lock was asked for with the attachment from GlobalLock::beginWait. If settle returns
    // true, the train is fetched again so that its boxes are up to date.
    if (GlobalLock::settle(value, "TRAIN_LOCK_FAILED"))
        getOrderMass({EnvMgr::instance()->homeUserId});
}

void Comm::processDeliverOrderMassItem(Json::Value& value)
{
    confirmFilling(__func__, value, {"DeliverOrderMassItem failure."});
}

void Comm::processDeliverOrderMassItemCost(Json::Value& value)
{
    confirmFilling(__func__, value, {"DeliverOrderMassItemCost failure."});
}

void Comm::processDeliverOrderMassItemCoupon(Json::Value& value)
{
    // A coupon request carries no attachment, so on a lost box confirmFilling puts no goods back
    // into the store.
    confirmFilling(__func__, value, {"DeliverOrderMassItemCoupon failure."});
}

void Comm::processRequestOrderMassItemHelp(Json::Value& value)
{
    confirm(__func__, value, {"RequestOrderMassItemHelp failure."});
}

void Comm::processReplyOrderMassItemHelp(Json::Value& value)
{
    confirm(__func__, value, {"ReplyOrderMassItemHelp failure."});
}

// --- Deliveries --------------------------------------------------------------------------------------------

void Comm::processDeliveryGet(Json::Value& value)
{
    // The records go to DeliveryMgr first; isAskedAgain then sees the reply whatever checkEach
    // returned.
    checkEach(__func__, value, {},
              [](const Json::Value& record) { DeliveryMgr::instance()->setDelivery(record); });
    isAskedAgain(value);
}

void Comm::processDeliveryEmploy(Json::Value& value)
{
    // A granted hire needs nothing more, as DeliveryMgr has moved on already; only a refusal makes
    // it turn back.
    if (!check(__func__, value))
        DeliveryMgr::instance()->onRefused();
}

void Comm::processDeliverySelect(Json::Value& value)
{
    if (!check(__func__, value))
        DeliveryMgr::instance()->onRefused();
}

void Comm::processDeliveryBuy(Json::Value& value)
{
    // A refused purchase has its own way back, apart from the onRefused that hiring, selecting and
    // cancelling share.
    if (!check(__func__, value))
        DeliveryMgr::instance()->onPurchaseRefused();
}

void Comm::processDeliveryCancel(Json::Value& value)
{
    if (!check(__func__, value))
        DeliveryMgr::instance()->onRefused();
}
