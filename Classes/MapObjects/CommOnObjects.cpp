// What the server answers to the actions on objects. Most replies only confirm; after a refusal the farm is
// no longer what the server has, and the session starts anew.
#include "Base/EnvMgr.h"
#include "Base/ScreenLog.h"
#include "Comm/CommReply.h"
#include "Comm/GlobalLock.h"
#include "Farm/Stage.h"
#include "Growing/FruitTree.h"
#include "Map/MapLayer.h"
#include "Progress/AchieveMgr.h"
#include "engine/Json.h"

namespace {

constexpr int kAlreadyHelped = 31005;
constexpr int kObjectIsGone = 30037;

const Json::Value& resultsOf(const Json::Value& reply)
{
    return json::list(reply, "result_list");
}

void confirm(const std::string& action, const Json::Value& reply)
{
    traceReply(("process" + action).c_str(), reply);
    if (Stage::g_stage)
        isAccepted(action.c_str(), reply);
}

/// As confirm(), for the actions whose outcome is also logged.
void confirmAndLog(const std::string& handler, const std::string& action, const Json::Value& reply)
{
    traceReply(("process" + handler).c_str(), reply);
    for (const Json::Value& entry : resultsOf(reply))
        ScreenLog::instance()->trace("%s %s.", action.c_str(),
                                     json::flag(entry, "result") ? "success" : "failure");
    if (Stage::g_stage)
        isAccepted(action.c_str(), reply);
}

MapObject* objectOf(const Json::Value& record)
{
    const MapLayer* map = Stage::g_stage->mapLayer();
    return map ? map->getMapObject(json::integer(record, "client_action_id")) : nullptr;
}

void removeVanishedTree(const std::string& data)
{
    Json::Value record;
    if (!json::parse(data, record))
        return;
    if (auto* tree = dynamic_cast<FruitTree*>(objectOf(record)))
        tree->deleteObjectForced();
}

} // namespace

// --- Placing, storing, clearing ----------------------------------------------------------------------------

void Comm::processObjectMake(Json::Value& value)
{
    confirm("ObjectMake", value);
}

void Comm::processObjectMakeCost(Json::Value& value)
{
    confirm("ObjectMakeCost", value);
}

void Comm::processObjectDecoMake(Json::Value& value)
{
    confirm("ObjectDecoMake", value);
}

void Comm::processObjectDecoMakeCost(Json::Value& value)
{
    confirm("ObjectDecoMakeCost", value);
}

void Comm::processObjectPoll(Json::Value& value)
{
    confirm("ObjectPoll", value);
}

void Comm::processObjectKeep(Json::Value& value)
{
    confirm("ObjectKeep", value);
}

void Comm::processObjectChange(Json::Value& value)
{
    confirm("ObjectChange", value);
}

void Comm::processObjectChangeCost(Json::Value& value)
{
    confirm("ObjectChangeCost", value);
}

void Comm::processObjectDecoChange(Json::Value& value)
{
    confirm("ObjectDecoChange", value);
}

void Comm::processObjectDecoChangeCost(Json::Value& value)
{
    confirm("ObjectDecoChangeCost", value);
}

void Comm::processObjectMove(Json::Value& value)
{
    confirm("ObjectMove", value);
}

void Comm::processObjectDelete(Json::Value& value)
{
    confirmAndLog("ObjectDelete", "ObjectDelete", value);
}

void Comm::processObjectDeleteCost(Json::Value& value)
{
    confirmAndLog("ObjectDeleteCost", "ObjectDeleteCost", value);
}

void Comm::processObjectGet(Json::Value& value)
{
    traceReply("processObjectGet", value);
    // If the player has travelled on meanwhile, the same id means another object here.
    const Json::Value& farm = json::element(json::list(value, "attachment"), 0);
    if (!Stage::g_stage || (!farm.isNull() && json::integer(farm) != EnvMgr::instance()->homeUserId))
        return;
    for (const Json::Value& entry : resultsOf(value)) {
        if (json::flag(entry, "result")) {
            if (MapObject* object = objectOf(entry))
                object->deserialize(entry);
            continue;
        }
        if (json::number(entry, "error_code") == kObjectIsGone)
            removeVanishedTree(json::text(entry, "data"));
        else
            restartSession("ObjectGet failure.", json::text(entry, "message"));
        break;
    }
    if (Stage::g_stage)
        Stage::g_stage->refreshHelp();
}

// --- Buildings ---------------------------------------------------------------------------------------------

void Comm::processObjectBuildCost(Json::Value& value)
{
    confirmAndLog("ObjectBuildCost", "ObjectBuildCost", value);
}

void Comm::processObjectOpen(Json::Value& value)
{
    confirmAndLog("ObjectOpen", "ObjectOpen", value);
}

void Comm::processObjectUnlock(Json::Value& value)
{
    confirmAndLog("ObjectUnlock", "ObjectUnlock", value);
}

void Comm::processObjectUnlockCost(Json::Value& value)
{
    confirmAndLog("ObjectUnlock", "ObjectUnlock", value);
}

void Comm::processObjectSlotExpandCost(Json::Value& value)
{
    confirmAndLog("ObjectSlotExpandCost", "ObjectSlotExpandCost", value);
}

void Comm::processObjectMasteryUpgrade(Json::Value& value)
{
    confirmAndLog("ObjectMasteryUpgrade", "ObjectSlotMasteryUpgrade", value);
}

// --- Help for a withered tree ------------------------------------------------------------------------------

void Comm::processRequestTreeHelp(Json::Value& value)
{
    confirm("RequestTreeHelp", value);
}

void Comm::processObjectTreeLock(Json::Value& value)
{
    traceReply("processObjectTreeLock", value);
    GlobalLock::settle(value, "TREE_LOCK_FAILED");
}

void Comm::processObjectTreeHelp(Json::Value& value)
{
    traceReply("processObjectTreeHelp", value);
    for (const Json::Value& entry : resultsOf(value)) {
        if (json::flag(entry, "result"))
            continue;
        if (json::number(entry, "error_code") == kAlreadyHelped)
            AchieveMgr::instance()->fetchCounts();
        else if (Stage::g_stage)
            restartSession("ObjectTreeHelp failure.", json::text(entry, "message"));
        return;
    }
}

void Comm::processReplyTreeHelp(Json::Value& value)
{
    confirm("ReplyTreeHelp", value);
}
