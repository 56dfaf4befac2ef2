// Requests about the order board, visitors, the train and deliveries.
#include "Base/EnvMgr.h"
#include "Comm/CommSend.h"

bool Comm::getOrders(const std::vector<int>& slots)
{
    return slots.empty() || sendFarmAction("order_get", listOfAll("slot_list", slots));
}

bool Comm::getNpcOrders(const std::vector<int>& slots)
{
    Json::Value data;
    for (const int slot : slots) {
        Json::Value record;
        record["user_id"] = EnvMgr::instance()->homeUserId;
        record["slot"] = slot;
        data["slot_list"].append(record);
    }
    return sendFarmAction("order_npc_get", data);
}

bool Comm::getOrderMass(const std::vector<std::int64_t>& userIds)
{
    return sendFarmAction("order_mass_get", listOfAll("user_list", userIds));
}

bool Comm::deliveryGet()
{
    return sendFarmAction("delivery_get");
}
