// Requests about the roadside stands and their adverts.
#include "Base/EnvMgr.h"
#include "Comm/CommSend.h"
#include "Comm/GlobalLock.h"
#include "Market/RoadsideShopMgr.h"

namespace {

// Names one listing by its action id, farm and slot. The user is the owner of the farm on show and
// not the player, so a visitor's request points at the right stand.
Json::Value listing(std::int64_t clientActionId, int slot)
{
    Json::Value entry;
    entry["client_action_id"] = clientActionId;
    entry["user_id"] = EnvMgr::instance()->homeUserId;
    entry["slot"] = slot;
    return entry;
}

// Adds the time of sale by the server's clock and the sender's name to what listing() gives.
Json::Value purchase(std::int64_t clientActionId, int slot)
{
    Json::Value entry = listing(clientActionId, slot);
    entry["sold_time"] = EnvMgr::instance()->serverNow();
    entry["msg_sender"] = EnvMgr::instance()->senderName;
    return entry;
}

// Sends a single entry as a list, along with data for the reply handler, which can use it to undo
// the change after a refusal.
bool sendChange(const char* name, const Json::Value& entry, const Json::Value& attachment = {})
{
    return sendAttached(name, listOf("item_list", entry), attachment);
}

} // namespace

bool Comm::roadshopGet()
{
    // The farm on show may be another's. processRoadshopGet() compares the reply with the same id,
    // which may have changed by then.
    return sendFarmAction("roadshop_get", listOf("user_list", EnvMgr::instance()->homeUserId));
}

bool Comm::roadshopRegister(std::int64_t clientActionId, int itemPrice, bool isAd, int slot, int itemId,
                            int itemCount, std::int64_t regTime)
{
    Json::Value entry;
    entry["client_action_id"] = clientActionId;
    entry["item_price"] = itemPrice;
    entry["is_ad"] = isAd;
    entry["item_id"] = itemId;
    entry["reg_time"] = regTime;
    entry["slot"] = slot;
    entry["item_count"] = itemCount;
    Json::Value toTakeBack = entry; // the stand may be closed, or another's, when a refusal comes
    // Set on the copy, so it isn't part of the entry itself. takeBackListing() puts this time back
    // if the refused listing was an advert.
    toTakeBack["next_ad_time"] = EnvMgr::instance()->nextAdTime;
    return sendChange("roadshop_register", entry, toTakeBack);
}

bool Comm::roadshopItemLock(std::int64_t clientActionId, int slot)
{
    // beginWait() is an argument, so it has run before the request is sent.
    // processRoadshopItemLock() settles the wait.
    return sendAttached("roadshop_item_lock", listOf("item_list", listing(clientActionId, slot)),
                        GlobalLock::beginWait());
}

bool Comm::roadshopItemUnlock(std::int64_t clientActionId, int slot)
{
    return sendFarmAction("roadshop_item_unlock", listOf("item_list", listing(clientActionId, slot)));
}

bool Comm::roadshopBuy(std::int64_t clientActionId, int slot)
{
    Json::Value toTakeBack;
    // Goods and price are noted now, because confirmPurchase() returns the coins and takes the
    // goods from this note, not from the stand.
    if (const RBox* bought = RoadsideShopMgr::instance()->find(slot)) {
        toTakeBack["item_id"] = bought->itemId;
        toTakeBack["item_count"] = bought->itemCount;
        toTakeBack["item_price"] = bought->itemPrice;
    }
    return sendChange("roadshop_buy", purchase(clientActionId, slot), toTakeBack);
}

bool Comm::roadshopBuyCost(std::int64_t clientActionId, int slot)
{
    // Unlike roadshopBuy(), it sends no note of goods and price.
    return sendChange("roadshop_buy_cost", purchase(clientActionId, slot));
}

bool Comm::roadshopReward(std::int64_t clientActionId, int slot)
{
    return sendChange("roadshop_reward", listing(clientActionId, slot));
}

bool Comm::roadshopDeleteCost(std::int64_t clientActionId, int slot)
{
    return sendChange("roadshop_delete_cost", listing(clientActionId, slot));
}

bool Comm::roadshopAdCreate(std::int64_t clientActionId, int slot, std::int64_t regTime)
{
    Json::Value entry = listing(clientActionId, slot);
    // Replaces the farm's id from listing() with the player's own.
    entry["user_id"] = EnvMgr::instance()->userId;
    entry["reg_time"] = regTime;
    return sendChange("roadshop_ad_create", entry);
}

bool Comm::roadshopAdTimeResetCost()
{
    return sendFarmAction("roadshop_ad_time_reset_cost", aboutPlayer());
}

bool Comm::roadshopSlotExpandCost()
{
    return sendFarmAction("roadshop_slot_expand_cost", listOf("user_list", EnvMgr::instance()->homeUserId));
}

bool Comm::roadshopAdGet()
{
    // The adverts in the reply reach the billboard through processRoadshopAdGet().
    return sendFarmAction("roadshop_ad_get", listOf("ad_type_list", "PHONE"));
}

bool Comm::billboardReset()
{
    // Asks for the same type of adverts under a request of its own; BillboardUI has spent the gems
    // before.
    return sendFarmAction("roadshop_billboard_reset_cost", listOf("ad_type_list", "PHONE"));
}
