// Requests about the train.
#include "Comm/CommSend.h"
#include "Comm/GlobalLock.h"
#include "Comm/SslComm.h"
#include "Inventory/InventoryMgr.h"
#include "MiniEvents/BingoEventMgr.h"
#include "Orders/OrderMgr.h"
#include "Platform/PlumvexCaller.h"

namespace {

constexpr const char* kBoxes = "slot_list";

// Names a box by train and slot without a user id, which is enough for asking for help and for
// answering.
Json::Value ownBox(std::int64_t serverActionId, int slot)
{
    Json::Value box;
    box["server_action_id"] = serverActionId;
    box["slot"] = slot;
    return box;
}

Json::Value boxOf(std::int64_t userId, std::int64_t serverActionId, int slot)
{
    Json::Value box = ownBox(serverActionId, slot);
    box["user_id"] = userId;
    return box;
}

// The box is taken by value, so the sender's name goes into a copy and the caller's box stays as
// it was.
Json::Value withSender(Json::Value box)
{
    box["msg_sender"] = EnvMgr::instance()->senderName;
    return box;
}

void report(const PlumvexCaller::SocialReason& reason)
{
    reason(InventoryMgr::instance()->getLevel(), EnvMgr::instance()->homeMid);
}

// Builds the request by hand because the attachment has to stand beside name and data, not inside
// the data. The handlers of the reply get it back: confirmFilling through attachmentOf, the lock
// through GlobalLock::settle.
bool send(const char* name, Json::Value box, Json::Value attachment)
{
    Json::Value body;
    body["name"] = name;
    body["data"] = listOf(kBoxes, std::move(box));
    // A null attachment is left out altogether, and confirmFilling then has nothing to give back.
    if (!attachment.isNull())
        body["attachment"] = std::move(attachment);
    Comm::instance()->request(zunoDefaults::ZUNOCURL_ACTION_URL(), body, true);
    return true;
}

/// Goes back into the store if somebody else was quicker.
Json::Value takenFromStock(int slot)
{
    Json::Value taken;
    // Without such a box, or with an empty one, the value stays null and the request goes out
    // without an attachment.
    if (const OrderMassItem* box = OrderMgr::instance()->m_orderMass.box(slot); box && box->exists()) {
        taken["item_id"] = box->m_itemId;
        // Bought pieces did not come from the store, so they don't go back there. A box of 12 with
        // 5 bought returns 7.
        taken["item_count"] = box->m_itemCount - box->m_boughtCount;
    }
    return taken;
}

// Sends first and reports afterwards. Help for a friend is reported only if the train belongs to
// another user, so filling one's own box reports nothing.
bool fill(const char* name, std::int64_t userId, std::int64_t serverActionId, int slot,
          Json::Value taken = {})
{
    send(name, withSender(boxOf(userId, serverActionId, slot)), std::move(taken));
    if (userId != EnvMgr::instance()->userId)
        report(PlumvexCaller::SOCIAL_HelpAFriend_MassOrder);
    return true;
}

} // namespace

bool Comm::getOrderMass(const std::vector<std::int64_t>& userIds)
{
    return sendFarmAction("order_mass_get", listOfAll("user_list", userIds));
}

bool Comm::lockOrderMassItem(std::int64_t userId, std::int64_t serverActionId, int slot)
{
    // The value from beginWait travels with the request, and processLockOrderMassItem settles the
    // wait with the reply.
    return send("order_mass_item_deliver_lock", boxOf(userId, serverActionId, slot), GlobalLock::beginWait());
}

bool Comm::deliverOrderMassItem(std::int64_t userId, std::int64_t serverActionId, int slot)
{
    // The goods are looked up by slot alone in the train held here, so that must be the train
    // which userId and serverActionId name.
    return fill("order_mass_item_deliver", userId, serverActionId, slot, takenFromStock(slot));
}

bool Comm::deliverOrderMassItemCost(std::int64_t userId, std::int64_t serverActionId, int slot)
{
    return fill("order_mass_item_deliver_cost", userId, serverActionId, slot, takenFromStock(slot));
}

bool Comm::deliverOrderMassItemCoupon(std::int64_t userId, std::int64_t serverActionId, int slot)
{
    // Passes no goods, as a coupon pays for the box and nothing leaves the store.
    return fill("order_mass_item_deliver_coupon", userId, serverActionId, slot);
}

bool Comm::deliverOrderMass()
{
    return sendFarmAction("order_mass_deliver");
}

bool Comm::deleteOrderMass()
{
    sendFarmAction("order_mass_delete");
    // A train sent away unfilled breaks the sequence of deliveries, so this bingo count starts
    // again.
    BingoEventMgr::instance()->resetMissionCount("ORDER_MASS_DELIVER_SEQUENT_COUNT");
    return true;
}

bool Comm::regenerateOrderMass(int gemCount)
{
    return sendFarmAction("order_mass_regenerate_cost", listOf("gem_count_list", gemCount));
}

bool Comm::requestOrderMassItemHelp(std::int64_t serverActionId, int slot)
{
    sendFarmAction("order_mass_item_help_request", listOf(kBoxes, ownBox(serverActionId, slot)));
    report(PlumvexCaller::SOCIAL_GetHelpByFriend_MassOrder);
    // Called after the request for help has been sent and reported.
    SslComm::instance()->followTrainHelp();
    return true;
}

bool Comm::replyOrderMassItemHelp(std::int64_t serverActionId, int slot)
{
    // The answer carries the sender's name but no user id; train and slot say which box is meant.
    return sendFarmAction("order_mass_item_help_reply",
                          listOf(kBoxes, withSender(ownBox(serverActionId, slot))));
}
