// What a map object makes. Its kind decides when; here are the steps that all kinds share.
#include "MapObjects/MapObject.h"

#include "Base/EnvMgr.h"
#include "Base/ScreenLog.h"
#include "Comm/Comm.h"
#include "Data/DataMgr.h"
#include "Data/MasteryTemplate.h"
#include "Data/Object.h"
#include "Farm/Stage.h"
#include "Inventory/InventoryMgr.h"
#include "Progress/AchieveMgr.h"

#include <algorithm>

namespace {

constexpr float kCollectionDelay = 0.5f; // after the product

/// The first that is not completed.
MapObjectItem* workingEntry(std::vector<MapObjectItem>& queue)
{
    const auto entry = std::ranges::find_if_not(queue, &MapObjectItem::isCompleted);
    return entry == queue.end() ? nullptr : &*entry;
}

} // namespace

int MapObject::getUsingSlotCount()
{
    // Completed products waiting to be gathered take no slot: three entries, one of them
    // completed, use two.
    return static_cast<int>(std::ssize(m_queue) -
                            std::ranges::count_if(m_queue, &MapObjectItem::isCompleted));
}

Item* MapObject::getMakingItem()
{
    const MapObjectItem* entry = workingEntry(m_queue);
    return entry ? entry->item : nullptr;
}

Item* MapObject::getCompletedItem()
{
    const auto entry = std::ranges::find_if(m_queue, &MapObjectItem::isCompleted);
    return entry == m_queue.end() ? nullptr : entry->item;
}

std::int64_t MapObject::getRemainTime()
{
    const MapObjectItem* entry = workingEntry(m_queue);
    if (!entry)
        return 0;
    // The entry is not completed, so time should be left; zero or less is traced and answered as
    // 0.
    const std::int64_t remaining = entry->endTime - EnvMgr::instance()->serverNow();
    if (remaining > 0)
        return remaining;
    ScreenLog::instance()->trace("MapObjectItem's remainTime : %lld", static_cast<long long>(remaining));
    return 0;
}

int MapObject::getFlashGem()
{
    if (m_queue.empty()) {
        logAssert("No working item");
        return 0;
    }
    const MapObjectItem* entry = workingEntry(m_queue);
    if (!entry || !entry->item) {
        ScreenLog::instance()->trace("No working item");
        return 0;
    }
    const std::int64_t full = entry->item->flashGem;
    const std::int64_t duration = entry->usesUseTime ? entry->item->useTime : entry->item->makeTime;
    // An entry that has not started yet costs the full price.
    const std::int64_t elapsed =
        entry->startTime == 0 ? 0 : EnvMgr::instance()->serverNow() - entry->startTime;
    // The price falls with the time passed, and the whole-number division favours the higher
    // price. With 10 gems and a duration of 100, 35 passed give 10 − 350 / 100 = 7, and 95 give 1.
    // A duration of 0 must not reach the division.
    const std::int64_t price = duration == 0 ? full : full - full * elapsed / duration;
    if (price > full)
        logAssert("Invalid flash gem.");
    else if (price < 1) // mastery has shortened the make time under a running entry
        logError("mapObject flash gem count error.");
    // Finishing costs at least one gem: at the very end the formula gives 0, which is raised to 1.
    return static_cast<int>(std::max<std::int64_t>(std::min(price, full), 1));
}

void MapObject::sendItemMake(Item* item, bool withGems)
{
    if (!item)
        return logAssert("item is NULL!");
    // What has been completed so far is reported before the new order goes out.
    sendItemFinish();

    MapObjectItem entry;
    entry.initialize(m_clientActionId, item);
    entry.timeDecreaseRate = m_timeDecreaseRate;
    entry.allocate(nullptr);
    // It starts at once if nothing else is in work; otherwise it is queued without a start time
    // from here. The test must come before push_back(), or the entry would find itself.
    if (!workingEntry(m_queue))
        entry.setStartTime(entry.regTime);
    m_queue.push_back(entry);

    Json::Value record;
    entry.serialize(record);
    if (withGems)
        Comm::instance()->itemMakeCost(record);
    else
        Comm::instance()->itemMake(record);
}

void MapObject::sendItemFinish()
{
    std::vector<std::int64_t> finished;
    // The flag is set while collecting, so each entry is reported once however often this is
    // called.
    for (MapObjectItem& entry : m_queue)
        if (entry.isCompleted() && !std::exchange(entry.finishReported, true))
            finished.push_back(entry.clientActionId);
    if (!finished.empty())
        Comm::instance()->itemFinish(m_clientActionId, finished);
}

void MapObject::sendItemGather(float delay)
{
    if (m_queue.empty())
        return logAssert("No working item");
    // Takes the front entry as it is; whether it is completed is for the caller to know. Its id
    // must be read before the entry is erased.
    const MapObjectItem gathered = m_queue.front();
    AchieveMgr::instance()->onGatherItem(m_object, gathered.item);
    Comm::instance()->itemGather({{m_clientActionId, gathered.clientActionId}});
    m_queue.erase(m_queue.begin());
    gatherCollectionItem(delay + kCollectionDelay);
}

void MapObject::gatherCollectionItem(float delay)
{
    // An item id of 0 or less counts as no find.
    const auto found = InventoryMgr::instance()->getCollectionItem();
    if (!found || found->itemId <= 0)
        return;
    // The find is named to the server by its time, and it is counted even without a stage, which
    // is needed just to show it.
    Comm::instance()->itemCollectionAdd(found->time);
    InventoryMgr::instance()->increaseCount(found->itemId, found->count);
    if (Stage::g_stage)
        Stage::g_stage->showOutput(this, DataMgr::instance()->getItem(found->itemId), delay, true);
}

void MapObject::applyMasteryUpgrade()
{
    DataMgr* data = DataMgr::instance();
    // Without a record or mastery steps the make times stay as they are.
    if (const MasteryTemplate* steps = m_object ? data->getMasteryTemplate(m_object->masteryId) : nullptr)
        data->resetMakeTimeOnMastery(m_object->id, steps->getMakeTimeBonus(m_object->masteryGrade));
}

void MapObject::resetMasteryUpgrade()
{
    if (!m_object)
        return;
    m_object->masteryGrade = 0;
    // Grade and make times belong to the kind, so this touches every copy; finishPlacement() calls
    // it when there is just one.
    DataMgr::instance()->resetMakeTime(m_object->id);
}
