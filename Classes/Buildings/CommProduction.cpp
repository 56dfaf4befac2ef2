// The life of queue entries: made, finished, gathered. Those of mines and fishers leave at once, the others
// with the next batch.
#include "Base/EnvMgr.h"
#include "Comm/CommSend.h"

namespace {

// The building comes first and the queue entry second. Both are plain 64-bit numbers, so the
// compiler will not notice if a caller swaps them.
Json::Value entryRecord(std::int64_t mapObjectId, std::int64_t entryId)
{
    Json::Value record;
    record["client_action_id"] = entryId;
    record["map_object_client_action_id"] = mapObjectId;
    return record;
}

// One record for each id, all with the same building: building 3 with entries 7 and 8 gives two
// records, both with map_object_client_action_id 3. Without ids, data is returned with no
// item_list in it.
Json::Value finished(std::int64_t mapObjectId, const std::vector<std::int64_t>& entryIds)
{
    Json::Value data;
    for (const std::int64_t entryId : entryIds)
        data["item_list"].append(entryRecord(mapObjectId, entryId));
    return data;
}

// The end time and the price are the caller's; nothing is worked out here, so they must be those
// the player was shown or charged by.
Json::Value finishedForGems(std::int64_t mapObjectId, std::int64_t entryId, std::int64_t endTime, int gems)
{
    Json::Value record = entryRecord(mapObjectId, entryId);
    record["end_time"] = endTime;
    record["finish_gem"] = gems;
    return listOf("item_list", record);
}

Json::Value gatheredRecord(std::int64_t mapObjectId, std::int64_t entryId)
{
    Json::Value record = entryRecord(mapObjectId, entryId);
    // The time is taken when the record is built, not when the batch leaves, so waiting in the
    // batch does not shift it.
    record["gather_time"] = EnvMgr::instance()->serverNow();
    return record;
}

// Like finished(), but with a gather time in each record; an empty list of ids again leaves
// item_list out.
Json::Value gathered(std::int64_t mapObjectId, const std::vector<std::int64_t>& entryIds)
{
    Json::Value data;
    for (const std::int64_t entryId : entryIds)
        data["item_list"].append(gatheredRecord(mapObjectId, entryId));
    return data;
}

} // namespace

bool Comm::itemMake(const Json::Value& entry)
{
    // Goes through the list form, so that a single entry and several share one request name and
    // one way of sending.
    return itemMakeList(listOf("item_list", entry));
}

bool Comm::itemMakeList(const Json::Value& data)
{
    // The false holds this back for the next batch. itemFinish() and itemGather() pass it too,
    // while the two gem requests for items leave the argument at its default, as mines and fishers
    // do.
    return sendFarmAction("item_make", data, false);
}

bool Comm::itemMakeCost(const Json::Value& entry)
{
    return sendFarmAction("item_make_cost", listOf("item_list", entry));
}

bool Comm::itemFinish(std::int64_t mapObjectId, const std::vector<std::int64_t>& entryIds)
{
    return sendFarmAction("item_finish", finished(mapObjectId, entryIds), false);
}

bool Comm::itemFinishCost(std::int64_t mapObjectId, std::int64_t entryId, std::int64_t endTime, int finishGem)
{
    return sendFarmAction("item_finish_cost", finishedForGems(mapObjectId, entryId, endTime, finishGem));
}

// Each pair is building, then entry. Unlike mineGather() and fishGather(), one call can thus
// gather from several buildings.
bool Comm::itemGather(const std::vector<std::pair<std::int64_t, std::int64_t>>& entries)
{
    Json::Value data;
    for (const auto& [mapObjectId, entryId] : entries)
        data["item_list"].append(gatheredRecord(mapObjectId, entryId));
    return sendFarmAction("item_gather", data, false);
}

// Mine hands this, mineMakeCost(), mineFinish() and mineGather() to ToolBuilding as member
// pointers, and Fisher does the same with the fish versions. A changed signature must therefore
// change for both.
bool Comm::mineMake(const Json::Value& entry)
{
    return sendFarmAction("mine_make", listOf("item_list", entry));
}

bool Comm::mineMakeCost(const Json::Value& entry)
{
    return sendFarmAction("mine_make_cost", listOf("item_list", entry));
}

bool Comm::mineFinish(std::int64_t mapObjectId, const std::vector<std::int64_t>& entryIds)
{
    return sendFarmAction("mine_finish", finished(mapObjectId, entryIds));
}

bool Comm::mineFinishCost(std::int64_t mapObjectId, std::int64_t entryId, std::int64_t endTime, int finishGem)
{
    return sendFarmAction("mine_finish_cost", finishedForGems(mapObjectId, entryId, endTime, finishGem));
}

bool Comm::mineGather(std::int64_t mapObjectId, const std::vector<std::int64_t>& entryIds)
{
    return sendFarmAction("mine_gather", gathered(mapObjectId, entryIds));
}

// Carries no data. Fisher::onFindsUnknown() sends it when a bait has no prediction, and
// processFishGet() reads the answer.
bool Comm::fishGet()
{
    return sendFarmAction("fish_get");
}

bool Comm::fishMake(const Json::Value& entry)
{
    return sendFarmAction("fish_make", listOf("item_list", entry));
}

bool Comm::fishMakeCost(const Json::Value& entry)
{
    return sendFarmAction("fish_make_cost", listOf("item_list", entry));
}

bool Comm::fishFinish(std::int64_t mapObjectId, const std::vector<std::int64_t>& entryIds)
{
    return sendFarmAction("fish_finish", finished(mapObjectId, entryIds));
}

bool Comm::fishFinishCost(std::int64_t mapObjectId, std::int64_t entryId, std::int64_t endTime, int finishGem)
{
    return sendFarmAction("fish_finish_cost", finishedForGems(mapObjectId, entryId, endTime, finishGem));
}

bool Comm::fishGather(std::int64_t mapObjectId, const std::vector<std::int64_t>& entryIds)
{
    return sendFarmAction("fish_gather", gathered(mapObjectId, entryIds));
}
