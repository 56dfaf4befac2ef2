// What the player has done to the objects of a farm. The map has changed already; the server is told after.
#include "Comm/CommSend.h"
#include "Comm/GlobalLock.h"
#include "Inventory/InventoryMgr.h"
#include "Platform/PlumvexCaller.h"

namespace {

// The key under which every record travels. A single record is put there by listOf(), and the
// deletions append theirs to the same key.
constexpr const char* kList = "object_list";

using Members = std::initializer_list<std::pair<const char*, Json::Value>>;

// Moments in a record come from the server's clock as EnvMgr keeps it, so that they can be
// compared with its own.
std::int64_t now()
{
    return EnvMgr::instance()->serverNow();
}

// Begins with the id by which the replies find the object again, then copies the members in order.
// recordOf(7, {{"grade", 2}}) gives client_action_id 7 and grade 2. A member named
// client_action_id would overwrite the id.
Json::Value recordOf(std::int64_t clientActionId, Members members = {})
{
    Json::Value record;
    record["client_action_id"] = clientActionId;
    for (const auto& [key, value] : members)
        record[key] = value;
    return record;
}

// Wraps one record into a list of one before it goes out. Anything that already is a list, such as
// removals(), has to go to sendFarmAction() directly, or it would be wrapped twice.
bool send(const char* name, const Json::Value& record, bool flush = true)
{
    return sendFarmAction(name, listOf(kList, record), flush);
}

// Stamps the moment of the call, so it must be built when the object is taken away and not ahead
// of time.
Json::Value removal(std::int64_t clientActionId, int objectId)
{
    return recordOf(clientActionId, {{"object_id", objectId}, {"del_time", now()}});
}

// Gives each object a record of its own, all under one key and thus in one message. For an empty
// vector the result stays a null value without the key.
Json::Value removals(const std::vector<std::pair<std::int64_t, int>>& objects)
{
    Json::Value data;
    for (const auto& [clientActionId, objectId] : objects)
        data[kList].append(removal(clientActionId, objectId));
    return data;
}

Json::Value exchange(std::int64_t clientActionId, int objectId, int newObjectId)
{
    // An exchange is the removal of the old object with the new one added to the same record.
    Json::Value record = removal(clientActionId, objectId);
    record["new_object_id"] = newObjectId;
    // Copied rather than asked for again, for a second call of now() could give a later moment and
    // leave a gap between the old object and the new.
    record["reg_time"] = record["del_time"];
    return record;
}

// Names the owner of the farm on the screen, who need not be the player. Used where the object may
// stand on a friend's farm.
Json::Value onShownFarm(std::int64_t clientActionId)
{
    return recordOf(clientActionId, {{"user_id", EnvMgr::instance()->homeUserId}});
}

// Calls the given reason with the player's own level and the homeMid of the farm on the screen, so
// it has to run before the player travels on.
void report(const PlumvexCaller::SocialReason& reason)
{
    reason(InventoryMgr::instance()->getLevel(), EnvMgr::instance()->homeMid);
}

} // namespace

// --- Placing, storing, clearing ----------------------------------------------------------------------------

bool Comm::objectMake(const Json::Value& record)
{
    // Passes false for flush, as objectDecoMake() does; the other actions that go through send()
    // keep the default of true.
    return send("object_make", record, false);
}

bool Comm::objectMakeCost(const Json::Value& record)
{
    return send("object_make_cost", record);
}

bool Comm::objectDecoMake(const Json::Value& record)
{
    return send("object_deco_make", record, false);
}

bool Comm::objectDecoMakeCost(const Json::Value& record)
{
    return send("object_deco_make_cost", record);
}

bool Comm::objectPoll(const Json::Value& record)
{
    return send("object_poll", record);
}

bool Comm::objectKeep(std::int64_t clientActionId, int objectId)
{
    // Sends the same fields as a deletion. Only the name of the action tells the server that the
    // object is kept.
    return send("object_keep", removal(clientActionId, objectId));
}

bool Comm::objectChange(std::int64_t clientActionId, int objectId, int newObjectId)
{
    return send("object_change", exchange(clientActionId, objectId, newObjectId));
}

bool Comm::objectChangeCost(std::int64_t clientActionId, int objectId, int newObjectId)
{
    return send("object_change_cost", exchange(clientActionId, objectId, newObjectId));
}

bool Comm::objectDecoChange(const Json::Value& record)
{
    // An empty record sends nothing and gives false, since the test comes before send().
    return !record.empty() && send("object_deco_change", record);
}

bool Comm::objectDecoChangeCost(const Json::Value& record)
{
    return !record.empty() && send("object_deco_change_cost", record);
}

bool Comm::objectMove(const Json::Value& record)
{
    return send("object_move", record);
}

bool Comm::objectDelete(const std::vector<std::pair<std::int64_t, int>>& objects)
{
    // Bypasses send(), because removals() has built the list already.
    return sendFarmAction("object_delete", removals(objects));
}

bool Comm::objectDeleteCost(const std::vector<std::pair<std::int64_t, int>>& objects)
{
    return sendFarmAction("object_delete_cost", removals(objects));
}

bool Comm::objectGet(std::int64_t clientActionId)
{
    // The farm's id goes out twice: in the record for the server, and as the attachment that
    // processObjectGet() compares with the farm shown when the reply arrives.
    return sendAttached("object_get", listOf(kList, onShownFarm(clientActionId)),
                        EnvMgr::instance()->homeUserId);
}

// --- Buildings ---------------------------------------------------------------------------------------------

bool Comm::objectBuildCost(std::int64_t clientActionId, int buildGem)
{
    // Paying makes the building ready at once, hence the present moment as openable_time.
    return send("object_build_cost",
                recordOf(clientActionId, {{"openable_time", now()}, {"build_gem", buildGem}}));
}

bool Comm::objectOpen(std::int64_t clientActionId)
{
    return send("object_open", recordOf(clientActionId, {{"opened_time", now()}}));
}

bool Comm::objectUnlock(std::int64_t clientActionId)
{
    return send("object_unlock", recordOf(clientActionId, {{"unlock_time", now()}}));
}

bool Comm::objectUnlockCost(std::int64_t clientActionId)
{
    return send("object_unlock_cost", recordOf(clientActionId, {{"unlock_time", now()}}));
}

bool Comm::objectSlotExpandCost(std::int64_t clientActionId)
{
    return send("object_slot_expand_cost", recordOf(clientActionId));
}

bool Comm::objectMasteryUpgrade(std::int64_t clientActionId, int grade)
{
    return send("object_mastery_upgrade", recordOf(clientActionId, {{"grade", grade}}));
}

// --- Help for a withered tree ------------------------------------------------------------------------------

bool Comm::requestTreeHelp(std::int64_t clientActionId)
{
    send("object_tree_help_request", recordOf(clientActionId));
    report(PlumvexCaller::SOCIAL_GetHelpByFriend_Tree);
    return true;
}

// Builds the message by hand because its attachment has to be what GlobalLock::beginWait()
// returns. processObjectTreeLock() hands the reply to GlobalLock::settle(), which ends the wait.
bool Comm::objectTreeLock(std::int64_t clientActionId)
{
    Json::Value body;
    body["name"] = "object_tree_lock";
    body["data"] = listOf(kList, onShownFarm(clientActionId));
    body["attachment"] = GlobalLock::beginWait();
    request(zunoDefaults::ZUNOCURL_ACTION_URL(), body, true);
    return true;
}

bool Comm::objectTreeHelp(std::int64_t clientActionId)
{
    Json::Value record = onShownFarm(clientActionId);
    record["msg_sender"] = EnvMgr::instance()->senderName;
    send("object_tree_help", record);
    // Help on the player's own farm is sent as well, but not reported as help for a friend.
    if (!EnvMgr::instance()->isOwnHome())
        report(PlumvexCaller::SOCIAL_HelpAFriend_Tree);
    return true;
}

bool Comm::replyTreeHelp(std::int64_t clientActionId)
{
    return send("object_tree_help_reply",
                recordOf(clientActionId, {{"msg_sender", EnvMgr::instance()->senderName}}));
}
