// The replies to what is made, finished and gathered. The game has acted before it asked, so most only
// confirm; those of mine and fisher tell what the next tool or bait will bring. Where the game has paid or
// credited and the server has not, only a new session brings the two together again.
#include "Comm/CommReply.h"
#include "Data/DataMgr.h"
#include "Inventory/InventoryMgr.h"
#include "engine/Json.h"

namespace {

// Works on a single entry as well as on the whole reply, since both may hold an item_list;
// processItemCollectionGet() uses it for both.
void noteFinds(const Json::Value& holder)
{
    for (const Json::Value& find : json::list(holder, "item_list"))
        InventoryMgr::instance()->addCollectionMap(json::number(find, "item_id"),
                                                   json::number(find, "item_count"),
                                                   json::integer(find, "server_action_id"));
}

// Files the list of coming fish under the bait's id, where Fisher::nextFinds() looks it up when
// that bait is used.
void predictFish(const Json::Value& entry)
{
    DataMgr::instance()->addPredictFish(json::number(entry, "ing_item_id"), json::list(entry, "result_list"));
}

// The counterpart for tools, filed by tool id and read by Mine::nextFinds().
void predictMine(const Json::Value& entry)
{
    DataMgr::instance()->addPredictMine(json::number(entry, "ing_item_id"), json::list(entry, "result_list"));
}

} // namespace

void Comm::processItemMake(Json::Value& value)
{
    confirm(__func__, value, {"ItemMake failure."});
}

void Comm::processItemMakeCost(Json::Value& value)
{
    confirm(__func__, value, {"ItemMakeCost failure."});
}

void Comm::processItemFinish(Json::Value& value)
{
    // Only traced: unlike the other item replies here, this one is not passed to confirm().
    traceReply(__func__, value);
}

void Comm::processItemFinishCost(Json::Value& value)
{
    confirm(__func__, value, {"ItemFinishCost failure."});
}

void Comm::processItemGather(Json::Value& value)
{
    confirm(__func__, value, {"ItemGather failure."});
}

void Comm::processGetItemInfo(Json::Value& value)
{
    confirm(__func__, value, {"GetItemInfo failure."});
}

// --- What is found while gathering -------------------------------------------------------------------------

void Comm::processItemCollectionGet(Json::Value& value)
{
    // The finds at the top level are noted only once confirmEach() has returned true; those inside
    // the entries are left to the callback.
    if (confirmEach(__func__, value, {}, noteFinds))
        noteFinds(value);
}

void Comm::processItemCollectionAdd(Json::Value& value)
{
    confirm(__func__, value);
}

// --- The fisher --------------------------------------------------------------------------------------------

void Comm::processFishGet(Json::Value& value)
{
    traceReply(__func__, value);
    for (const Json::Value& entry : json::list(value, "result_list")) {
        // A refused entry is skipped before the reset, so it leaves the predictions known so far
        // untouched.
        if (!json::flag(entry, "result"))
            continue;
        // The reset must come before the loop below, or it would take the baits just read with it.
        DataMgr::instance()->resetPredictFish();
        for (const Json::Value& bait : json::list(entry, "predict_fish_list"))
            predictFish(bait);
    }
}

void Comm::processFishMake(Json::Value& value)
{
    // An accepted cast brings the next prediction for its bait, in the same form as an entry of
    // predict_fish_list, so the same reader serves both.
    confirmEach(__func__, value, {}, predictFish);
}

void Comm::processFishFinish(Json::Value& value)
{
    // The result of check() is not used, so a refusal does not lead to restartAfterRefusal() here,
    // as it does for the finish bought with gems and for gathering.
    check(__func__, value, {"FishFinish failed"});
}

void Comm::processFishFinishCost(Json::Value& value)
{
    if (!check(__func__, value, {"FishFinishCost failed"}))
        restartAfterRefusal(value, "FishFinishCost failure.");
}

void Comm::processFishGather(Json::Value& value)
{
    if (!check(__func__, value, {"FishGather failed"}))
        restartAfterRefusal(value, "FishGather failure.");
}

// --- Mines -------------------------------------------------------------------------------------------------

void Comm::processMineGet(Json::Value& value)
{
    // Comes before everything else, so such a reply is neither traced nor allowed to reset the
    // predictions.
    if (isAskedAgain(value))
        return;
    traceReply(__func__, value);
    for (const Json::Value& entry : json::list(value, "result_list")) {
        if (!json::flag(entry, "result"))
            continue;
        DataMgr::instance()->resetPredictMine();
        // Each tool carries a result of its own here, besides that of the entry around it; a tool
        // without it adds no prediction.
        for (const Json::Value& tool : json::list(entry, "predict_mine_list"))
            if (json::flag(tool, "result"))
                predictMine(tool);
    }
}

void Comm::processMineMake(Json::Value& value)
{
    // The label is written out instead of __func__ because it names the Cost reply too. The
    // entries go through predictMine(), so a confirmed dig also tells what the tool brings next.
    if (!checkEach("processMineMake(Cost)", value, {}, predictMine))
        restartAfterRefusal(value, "MineMake failure.");
}

void Comm::processMineFinish(Json::Value& value)
{
    if (!check("processMineFinish(Cost)", value))
        restartAfterRefusal(value, "MineFinish failure.");
}
