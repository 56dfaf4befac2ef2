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

// The code that processObjectTreeHelp() names to refusalOf() apart from its failure text.
constexpr int kAlreadyHelped = 31005;
// The one refusal of ObjectGet that does not restart the session: processObjectGet() takes the
// tree off the map instead.
constexpr int kObjectIsGone = 30037;

// Builds both texts from one name: "ObjectOpen" gives "ObjectOpen failure." and "ObjectOpen
// success." The callback holds the name by reference, so it may run only while confirmEach() is
// still at work.
void confirmAndLog(const char* handler, const Json::Value& reply, const std::string& action)
{
    confirmEach(handler, reply, {action + " failure."},
                [&](const Json::Value&) { ScreenLog::instance()->trace("%s success.", action.c_str()); });
}

// Finds the object by its client action id, and gives null when there is no map or no such object.
// The stage itself is not tested here, so the caller must have made sure of it.
MapObject* objectOf(const Json::Value& record)
{
    const MapLayer* map = Stage::g_stage->mapLayer();
    return map ? map->getMapObject(json::integer(record, "client_action_id")) : nullptr;
}

// The data is JSON written as text inside the reply and needs parsing of its own. Text that does
// not parse, an unknown id or an object other than a fruit tree leaves the map as it is.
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
    // __func__ has to be taken here, in the handler: inside confirm() it would give the name of
    // confirm() instead of processObjectMake.
    confirm(__func__, value, {"ObjectMake failure."});
}

void Comm::processObjectMakeCost(Json::Value& value)
{
    confirm(__func__, value, {"ObjectMakeCost failure."});
}

void Comm::processObjectDecoMake(Json::Value& value)
{
    confirm(__func__, value, {"ObjectDecoMake failure."});
}

void Comm::processObjectDecoMakeCost(Json::Value& value)
{
    confirm(__func__, value, {"ObjectDecoMakeCost failure."});
}

void Comm::processObjectPoll(Json::Value& value)
{
    confirm(__func__, value, {"ObjectPoll failure."});
}

void Comm::processObjectKeep(Json::Value& value)
{
    confirm(__func__, value, {"ObjectKeep failure."});
}

void Comm::processObjectChange(Json::Value& value)
{
    confirm(__func__, value, {"ObjectChange failure."});
}

void Comm::processObjectChangeCost(Json::Value& value)
{
    confirm(__func__, value, {"ObjectChangeCost failure."});
}

void Comm::processObjectDecoChange(Json::Value& value)
{
    confirm(__func__, value, {"ObjectDecoChange failure."});
}

void Comm::processObjectDecoChangeCost(Json::Value& value)
{
    confirm(__func__, value, {"ObjectDecoChangeCost failure."});
}

void Comm::processObjectMove(Json::Value& value)
{
    confirm(__func__, value, {"ObjectMove failure."});
}

void Comm::processObjectDelete(Json::Value& value)
{
    confirmAndLog(__func__, value, "ObjectDelete");
}

void Comm::processObjectDeleteCost(Json::Value& value)
{
    confirmAndLog(__func__, value, "ObjectDeleteCost");
}

// Brings the objects on the map up to date from the entries of the reply, in their order. The
// first refusal ends the loop: of a success, a refusal and another success, only the first is
// applied.
void Comm::processObjectGet(Json::Value& value)
{
    traceReply(__func__, value);
    // If the player has travelled on meanwhile, the same id means another object here.
    const Json::Value& farm = attachmentOf(value);
    // A reply without an attachment counts as one for the farm now shown. The stage is tested
    // first because objectOf() relies on it.
    if (!Stage::g_stage || (!farm.isNull() && json::integer(farm) != EnvMgr::instance()->homeUserId))
        return;
    for (const Json::Value& entry : json::list(value, "result_list")) {
        if (json::flag(entry, "result")) {
            // The object may have left the map since the request, and its entry is then passed
            // over.
            if (MapObject* object = objectOf(entry))
                object->deserialize(entry);
            continue;
        }
        // A vanished tree can be put right on the spot by removing it. After any other refusal the
        // map can no longer be relied on, so the session restarts with the server's message.
        if (json::number(entry, "error_code") == kObjectIsGone)
            removeVanishedTree(json::text(entry, "data"));
        else
            restartSession("ObjectGet failure.", json::text(entry, "message"));
        // Later entries are left alone, since a restart may already be under way.
        break;
    }
    // Asked a second time, because a restart within the loop need not leave the stage standing.
    if (Stage::g_stage)
        Stage::g_stage->refreshHelp();
}

// --- Buildings ---------------------------------------------------------------------------------------------

void Comm::processObjectBuildCost(Json::Value& value)
{
    confirmAndLog(__func__, value, "ObjectBuildCost");
}

void Comm::processObjectOpen(Json::Value& value)
{
    confirmAndLog(__func__, value, "ObjectOpen");
}

void Comm::processObjectUnlock(Json::Value& value)
{
    confirmAndLog(__func__, value, "ObjectUnlock");
}

void Comm::processObjectUnlockCost(Json::Value& value)
{
    confirmAndLog(__func__, value, "ObjectUnlock");
}

void Comm::processObjectSlotExpandCost(Json::Value& value)
{
    confirmAndLog(__func__, value, "ObjectSlotExpandCost");
}

void Comm::processObjectMasteryUpgrade(Json::Value& value)
{
    confirmAndLog(__func__, value, "ObjectSlotMasteryUpgrade");
}

// --- Help for a withered tree ------------------------------------------------------------------------------

void Comm::processRequestTreeHelp(Json::Value& value)
{
    confirm(__func__, value, {"RequestTreeHelp failure."});
}

void Comm::processObjectTreeLock(Json::Value& value)
{
    traceReply(__func__, value);
    // Ends the wait that objectTreeLock() began. The text names the failure for GlobalLock, which
    // judges the reply here in place of confirm().
    GlobalLock::settle(value, "TREE_LOCK_FAILED");
}

void Comm::processObjectTreeHelp(Json::Value& value)
{
    // The achievement counts are fetched anew only if refusalOf() gives a true value; otherwise
    // nothing more happens here.
    if (refusalOf(__func__, value, {kAlreadyHelped}, {"ObjectTreeHelp failure."}))
        AchieveMgr::instance()->fetchCounts();
}

void Comm::processReplyTreeHelp(Json::Value& value)
{
    confirm(__func__, value, {"ReplyTreeHelp failure."});
}
