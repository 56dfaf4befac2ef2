// Requests about the errand boy. DeliveryMgr has changed its own state before it sends them.
#include "Comm/CommSend.h"

namespace {

// The moment is taken from EnvMgr's server time as the request is built.
Json::Value doneNow()
{
    Json::Value data;
    data["action_time"] = EnvMgr::instance()->serverNow();
    return data;
}

} // namespace

bool Comm::deliveryGet()
{
    return sendFarmAction("delivery_get");
}

bool Comm::deliveryEmploy(bool free, bool premium)
{
    // Free wins over premium: with both flags true, delivery_employ_free is sent.
    return sendFarmAction(free      ? "delivery_employ_free"
                          : premium ? "delivery_employ_premium"
                                    : "delivery_employ");
}

bool Comm::deliverySelect(int itemId)
{
    Json::Value data;
    // Time and item id travel together under "item", whereas buying and cancelling put the time at
    // the top level of the data.
    data["item"] = doneNow();
    data["item"]["item_id"] = itemId;
    return sendFarmAction("delivery_select", data);
}

bool Comm::deliveryBuy(bool cost)
{
    return sendFarmAction(cost ? "delivery_buy_cost" : "delivery_buy", doneNow());
}

bool Comm::deliveryCancel()
{
    return sendFarmAction("delivery_cancel", doneNow());
}
