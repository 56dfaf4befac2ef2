// Requests of what comes with timed events: coupons, bingo, their shops and mystery objects.
#include "Comm/CommSend.h"
#include "EventBuilding/EventBuildingEvent.h"
#include "Events/EventMgr.h"
#include "Shops/LimitedShopEvent.h"

namespace {

/// {"list": [{"event_id": …, "key": value}]}, with the next batch.
bool sendForEvent(const std::string& name, const char* list, int eventId, const char* key, int value,
                  const Json::Value& attachment = {})
{
    Json::Value entry;
    entry["event_id"] = eventId;
    entry[key] = value;
    // The attachment is not part of the entry. It is kept for the handler of the reply, which
    // reads it with attachmentOf.
    return sendAttached(name, listOf(list, std::move(entry)), attachment, false);
}

// Takes the event as the caller's lookup returned it. Null means that none is running: nothing is
// sent and the answer is false.
bool sendWhileRunning(const EventInfo* event, const char* name, const char* list, const char* key, int value)
{
    return event && sendForEvent(name, list, event->eventId, key, value);
}

// With cost set the claim goes out under a name of its own: "mystery_pay_object_reward_get"
// becomes "mystery_pay_object_reward_get_cost". The body is the same either way.
bool sendMysteryClaim(const std::string& name, bool cost, int eventId, int key)
{
    return sendForEvent(cost ? name + "_cost" : name, "event_id_list", eventId, "key", key);
}

} // namespace

bool Comm::couponSend(const std::string& code, int eventId)
{
    // The running event only opens the way; the id that is sent is the caller's.
    if (!EventMgr::instance()->getValidCouponEvent())
        return false;
    Json::Value attachment;
    attachment["event_id"] = eventId;
    Json::Value data;
    // The event id goes to the server in the body and to processCouponSend in the attachment,
    // which needs it to ask for the event's state. The copy is made before the user id and the
    // code are added, so these stay out of the attachment.
    data["data"] = attachment;
    data["data"]["user_id"] = EnvMgr::instance()->userId;
    data["data"]["coupon_num"] = code;
    return sendAttached("user_coupon_register", data, attachment);
}

// --- Bingo -------------------------------------------------------------------------------------------------

bool Comm::bingoMissionReward(const std::vector<int>& missionIds)
{
    // Nothing to claim counts as success, and no request is sent.
    return missionIds.empty() ||
           sendFarmAction("bingo_mission_reward", listOfAll("mission_list", missionIds));
}

bool Comm::bingoMissionLineReward(const std::vector<std::string>& lines)
{
    // As with the missions, an empty list gives true without a request.
    return lines.empty() || sendFarmAction("bingo_line_reward", listOfAll("line_list", lines));
}

bool Comm::bingoMissionTotalReward()
{
    return sendFarmAction("bingo_total_reward");
}

// --- Shops -------------------------------------------------------------------------------------------------

bool Comm::limitedShopBuy(int shopId)
{
    const LimitedShopEvent* shop = EventMgr::instance()->getValidLimitedShopEvent();
    Json::Value attachment; // the reply does not say what has been bought
    // processLimitedShopBuy finds the item by this id and so learns whether event money has to be
    // credited.
    attachment["shop_id"] = shopId;
    // The test of shop comes first and also guards the reading of its eventId; with no shop
    // running the answer is false.
    return shop && sendForEvent("limited_shop_buy", "limited_shop_buy_list", shop->eventId, "shop_id", shopId,
                                attachment);
}

bool Comm::limitedShopMissionReward(int missionId)
{
    // Despite the name of the list, its entry carries both ids, such as {"event_id": 7,
    // "mission_id": 3}.
    return sendWhileRunning(EventMgr::instance()->getValidLimitedShopEvent(), "limited_shop_mission_reward",
                            "event_id_list", "mission_id", missionId);
}

bool Comm::eventBuildingShopBuy(int shopId)
{
    return sendWhileRunning(EventMgr::instance()->getValidEventBuildingEvent(), "event_building_shop_buy",
                            "event_building_shop_product_list", "shop_id", shopId);
}

// Expects the flag as it stands after the change: the shopkeeper sets ShopOpened on the event
// first and then passes it here.
bool Comm::eventBuildingShopNotice(int noticeFlag)
{
    return sendWhileRunning(EventMgr::instance()->getValidEventBuildingEvent(), "event_building_shop_notice",
                            "event_building_shop_notice_list", "shop_notice_flag", noticeFlag);
}

// --- Mystery objects ---------------------------------------------------------------------------------------

bool Comm::mysteryObjectRewardGet(int eventId, int key)
{
    // The event id comes from the caller and is not checked against the running events, unlike in
    // the shop requests above. This holds for all four mystery claims.
    return sendMysteryClaim("mystery_object_reward_get", false, eventId, key);
}

bool Comm::mysteryObjectOthersRewardGet(int eventId, int key)
{
    return sendMysteryClaim("mystery_object_others_reward_get", false, eventId, key);
}

bool Comm::mysteryPayObjectRewardGet(bool cost, int eventId, int key)
{
    return sendMysteryClaim("mystery_pay_object_reward_get", cost, eventId, key);
}

bool Comm::mysteryPayObjectOthersRewardGet(bool cost, int eventId, int key)
{
    return sendMysteryClaim("mystery_pay_object_others_reward_get", cost, eventId, key);
}

bool Comm::getItemInfo(const Json::Value& record)
{
    // The record goes out as it is, as the one element of the list.
    return sendFarmAction("item_info_get", listOf("item_list", record), false);
}
