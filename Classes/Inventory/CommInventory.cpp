// Silo and barn, and what is found while gathering.
#include "Comm/CommReply.h"
#include "Comm/CommSend.h"

namespace {

// Both requests carry the same list of one entry: the store's name and the grade that it is to
// reach, not the one it has.
Json::Value expansion(const std::string& type, int grade)
{
    Json::Value store;
    store["type"] = type;
    store["grade"] = grade;
    return listOf("inventory_list", store);
}

} // namespace

bool Comm::inventoryExpand(const std::string& type, int grade)
{
    return sendFarmAction("inventory_expand", expansion(type, grade));
}

bool Comm::inventoryExpandCost(const std::string& type, int grade)
{
    return sendFarmAction("inventory_expand_cost", expansion(type, grade));
}

void Comm::processInventoryExpand(Json::Value& value)
{
    // The name of this method goes along through __func__, so renaming it changes what confirm is
    // given.
    confirm(__func__, value, {"InventoryExpand failure."});
}

void Comm::processInventoryExpandCost(Json::Value& value)
{
    confirm(__func__, value, {"InventoryExpandCost failure."});
}

bool Comm::itemCollectionAdd(std::int64_t serverActionId)
{
    // The id of the action is sent alone, without the item or its count.
    Json::Value found;
    found["server_action_id"] = serverActionId;
    return sendFarmAction("item_collection_add", listOf("item_list", found));
}
