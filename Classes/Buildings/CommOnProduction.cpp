// The replies to what is made, finished and gathered. The game has acted before it asked, so most only
// confirm; those of mine and fisher tell what the next tool or bait will bring. Where the game has paid or
// credited and the server has not, only a new session brings the two together again.
#include "Base/ScreenLog.h"
#include "Comm/CommReply.h"
#include "Data/DataMgr.h"
#include "Inventory/InventoryMgr.h"
#include "engine/Json.h"

namespace {

const Json::Value& resultsOf(const Json::Value& reply)
{
    return json::list(reply, "result_list");
}

bool isGood(const Json::Value& entry)
{
    return json::flag(entry, "result");
}

void logRefusals(const Json::Value& reply, const char* text)
{
    for (const Json::Value& entry : resultsOf(reply))
        if (!isGood(entry))
            logAssert(text);
}

void noteFinds(const Json::Value& holder)
{
    for (const Json::Value& find : json::list(holder, "item_list"))
        InventoryMgr::instance()->addCollectionMap(json::number(find, "item_id"),
                                                   json::number(find, "item_count"),
                                                   json::integer(find, "server_action_id"));
}

void predictFish(const Json::Value& entry)
{
    DataMgr::instance()->addPredictFish(json::number(entry, "ing_item_id"), resultsOf(entry));
}

void predictMine(const Json::Value& entry)
{
    DataMgr::instance()->addPredictMine(json::number(entry, "ing_item_id"), resultsOf(entry));
}

} // namespace

void Comm::processItemMake(Json::Value& value)
{
    traceReply("processItemMake", value);
    isAccepted("ItemMake", value);
}

void Comm::processItemMakeCost(Json::Value& value)
{
    traceReply("processItemMakeCost", value);
    isAccepted("ItemMakeCost", value);
}

void Comm::processItemFinish(Json::Value& value)
{
    traceReply("processItemFinish", value);
}

void Comm::processItemFinishCost(Json::Value& value)
{
    traceReply("processItemFinishCost", value);
    isAccepted("ItemFinishCost", value);
}

void Comm::processItemGather(Json::Value& value)
{
    traceReply("processItemGather", value);
    isAccepted("ItemGather", value);
}

void Comm::processGetItemInfo(Json::Value& value)
{
    traceReply("processGetItemInfo", value);
    isAccepted("GetItemInfo", value);
}

// --- What is found while gathering -------------------------------------------------------------------------

void Comm::processItemCollectionGet(Json::Value& value)
{
    traceReply("processItemCollectionGet", value);
    for (const Json::Value& entry : resultsOf(value)) {
        if (!isGood(entry))
            return restartSession("processItemCollectionGet failure.", json::text(entry, "message"));
        noteFinds(entry);
    }
    noteFinds(value);
}

void Comm::processItemCollectionAdd(Json::Value& value)
{
    traceReply("processItemCollectionAdd", value);
    isAccepted("processItemCollectionAdd", value);
}

// --- The fisher --------------------------------------------------------------------------------------------

void Comm::processFishGet(Json::Value& value)
{
    traceReply("processFishGet", value);
    for (const Json::Value& entry : resultsOf(value)) {
        if (!isGood(entry))
            continue;
        DataMgr::instance()->resetPredictFish();
        for (const Json::Value& bait : json::list(entry, "predict_fish_list"))
            predictFish(bait);
    }
}

void Comm::processFishMake(Json::Value& value)
{
    traceReply("processFishMake", value);
    for (const Json::Value& entry : resultsOf(value)) {
        if (!isGood(entry))
            return restartSession("processFishMake failure.", json::text(entry, "message"));
        predictFish(entry);
    }
}

void Comm::processFishFinish(Json::Value& value)
{
    traceReply("processFishFinish", value);
    logRefusals(value, "FishFinish failed");
}

void Comm::processFishFinishCost(Json::Value& value)
{
    traceReply("processFishFinishCost", value);
    logRefusals(value, "FishFinishCost failed");
    isAccepted("FishFinishCost", value);
}

void Comm::processFishGather(Json::Value& value)
{
    traceReply("processFishGather", value);
    logRefusals(value, "FishGather failed");
    isAccepted("FishGather", value);
}

// --- Mines -------------------------------------------------------------------------------------------------

void Comm::processMineGet(Json::Value& value)
{
    traceReply("processMineGet", value);
    for (const Json::Value& entry : resultsOf(value)) {
        if (!isGood(entry))
            continue;
        DataMgr::instance()->resetPredictMine();
        for (const Json::Value& tool : json::list(entry, "predict_mine_list"))
            if (isGood(tool))
                predictMine(tool);
    }
}

void Comm::processMineMake(Json::Value& value)
{
    traceReply("processMineMake(Cost)", value);
    for (const Json::Value& entry : resultsOf(value))
        if (isGood(entry))
            predictMine(entry);
    logRefusals(value, "processMineMake(Cost) failed");
    isAccepted("MineMake", value);
}

void Comm::processMineFinish(Json::Value& value)
{
    traceReply("processMineFinish(Cost)", value);
    logRefusals(value, "processMineFinish(Cost) failed");
    isAccepted("MineFinish", value);
}
