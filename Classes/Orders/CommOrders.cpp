// Requests about the order board, visitors and deliveries.
#include "Base/EnvMgr.h"
#include "Comm/CommSend.h"
#include "MiniEvents/BingoEventMgr.h"

namespace {

// For requests that need no owner: the slots go out as a plain list, without a user id.
bool sendSlots(const std::string& action, const std::vector<int>& slots)
{
    return sendFarmAction(action, listOfAll("slot_list", slots));
}

// Each slot is paired with the user whose farm is on show, who may be a friend. Slots 2 and 5
// become two records with the same user_id.
bool sendSlotsOfShownFarm(const std::string& action, const std::vector<int>& slots)
{
    Json::Value data;
    for (const int slot : slots) {
        Json::Value record;
        record["user_id"] = EnvMgr::instance()->homeUserId;
        record["slot"] = slot;
        data["slot_list"].append(record);
    }
    return sendFarmAction(action, data);
}

} // namespace

bool Comm::getOrders(const std::vector<int>& slots)
{
    // Nothing to ask for counts as success, and no request is sent.
    return slots.empty() || sendSlots("order_get", slots);
}

bool Comm::getDeliveredReward(const std::vector<int>& slots)
{
    return sendSlotsOfShownFarm("order_delivered_reward_get", slots);
}

bool Comm::shipOrders(const std::vector<int>& slots)
{
    return sendSlots("order_deliver", slots);
}

bool Comm::shipOrdersCost(const std::vector<int>& slots)
{
    return sendSlots("order_deliver_cost", slots);
}

bool Comm::rewardOrders(const std::vector<int>& slots)
{
    return sendSlots("order_reward", slots);
}

bool Comm::deleteOrders(const std::vector<int>& slots)
{
    sendSlots("order_delete", slots);
    // Throwing an order away breaks the run this bingo mission counts, so the count starts over.
    // The result of sending is not passed on.
    BingoEventMgr::instance()->resetMissionCount("ORDER_DELIVER_ALL_ORDER_SHEET_COUNT");
    return true;
}

bool Comm::regenerateOrders(const std::vector<std::pair<int, int>>& slots)
{
    // Each pair is a slot and its gem count: {3, 5} becomes a record with slot 3 and gem_count 5.
    Json::Value data;
    for (const auto& [slot, gems] : slots) {
        Json::Value record;
        record["slot"] = slot;
        record["gem_count"] = gems;
        data["order_list"].append(record);
    }
    return sendFarmAction("order_regenerate_cost", data);
}

bool Comm::makeRibbonOrderCost(std::int64_t objectClientActionId, int slot)
{
    Json::Value record;
    record["object_client_action_id"] = objectClientActionId;
    record["slot"] = slot;
    sendFarmAction("order_make_ribon_cost", listOf("order_list", record));
    // Stays raised until processMakeRibbonOrderCost gets the reply and lowers it.
    m_ribbonCostRequested = true;
    return true;
}

bool Comm::getNpcOrders(const std::vector<int>& slots)
{
    // Visitors are asked for by farm, while the requests below that serve or dismiss them send
    // slots alone.
    return sendSlotsOfShownFarm("order_npc_get", slots);
}

bool Comm::shipNpcOrders(const std::vector<int>& slots)
{
    return sendSlots("order_npc_deliver", slots);
}

bool Comm::shipNpcOrdersCost(const std::vector<int>& slots)
{
    return sendSlots("order_npc_deliver_cost", slots);
}

bool Comm::deleteNpcOrders(const std::vector<int>& slots)
{
    return sendSlots("order_npc_delete", slots);
}
