/*
 * Takes one entry of a production queue through its states. allocate() registers it,
 * setStartTime() fixes its end, and isCompleted() compares that end with the server's clock. No
 * timer runs here, so an entry turns finished by time only when somebody asks. Changes through
 * setStatus() also reach the tutorials; direct assignments of status do not.
 */
#include "MapObjects/ObjectItem.h"

#include "Base/EnvMgr.h"
#include "Base/ScreenLog.h"
#include "Base/readTime.h"
#include "Data/DataMgr.h"
#include "Tutorial/TutorialMgr.h"
#include "engine/Json.h"

#include <algorithm>

void ObjectItem::initialize(std::int64_t mapObjectId, Item* made)
{
    mapObjectClientActionId = mapObjectId;
    item = made;
    status = UNALLOCATED;
}

void ObjectItem::allocate(Item* made)
{
    // Remembered so that deallocate() drops only an item given here; one set by initialize()
    // stays.
    if (made) {
        item = made;
        m_itemSetByAllocate = true;
    }
    clientActionId = EnvMgr::instance()->clientActionId++;
    regTime = EnvMgr::instance()->serverNow();
    status = REGISTERED;
}

void ObjectItem::setStartTime(std::int64_t start)
{
    if (startTime != 0)
        return;
    const std::int64_t makeTime = item ? item->makeTime : 0;
    // The saving is rounded up to a whole second: 10 percent of 55 seconds is (550 + 99) / 100 =
    // 6, so the entry takes 49 seconds.
    const std::int64_t saved = (timeDecreaseRate * makeTime + 99) / 100;
    startTime = start;
    endTime = start + makeTime - saved;
}

bool ObjectItem::isCompleted()
{
    if (!item || startTime == 0)
        return false;
    // The test of status keeps the tutorial trigger from firing again on later calls.
    if (status != FINISHED && EnvMgr::instance()->serverNow() >= getEndTime())
        setStatus(FINISHED);
    return status == FINISHED;
}

int ObjectItem::stepReached(int secondsAgo) const
{
    if (!item)
        return 0;
    // Each step is taken off the elapsed time until that turns negative. With steps of 10, 20 and
    // 30 seconds and 30 seconds elapsed, 20 and 0 are left after the first two and the third gives
    // -30, so 2 steps are reached.
    std::int64_t left = EnvMgr::instance()->serverNow() - secondsAgo - startTime;
    int step = 0;
    for (const auto& [name, seconds] : item->stepTimes) {
        if ((left -= seconds) < 0)
            break;
        ++step;
    }
    return step;
}

void ObjectItem::setStatus(ITEM_STATUS now)
{
    status = now;
    if (item)
        ObjectItemEventMgr::checkEventTrigger(item->id, status);
}

void ObjectItem::finishNow()
{
    if (status == FINISHED)
        return;
    // An end that is already past is kept; only a later one is brought forward.
    endTime = std::min(endTime, EnvMgr::instance()->serverNow());
    setStatus(FINISHED);
}

void ObjectItem::deallocate()
{
    clientActionId = regTime = startTime = 0;
    if (m_itemSetByAllocate)
        item = nullptr;
    m_itemSetByAllocate = false;
    status = UNALLOCATED;
}

void ObjectItem::serialize(Json::Value& record) const
{
    record["map_object_client_action_id"] = mapObjectClientActionId;
    record["client_action_id"] = clientActionId;
    if (item)
        record["item_id"] = item->id;
    record["reg_time"] = regTime;
    record["start_time"] = startTime;
    if (status == UNALLOCATED)
        return logAssert("Unallocated item status in serialize.");
    record["status"] = status == FINISHED ? "FINISHED" : "REGISTERED";
}

void ObjectItem::deserialize(const Json::Value& record)
{
    mapObjectClientActionId = json::integer(record, "map_object_client_action_id");
    clientActionId = json::integer(record, "client_action_id");
    item = DataMgr::instance()->getItem(json::number(record, "item_id"));
    regTime = readTime(record, "reg_time");
    startTime = readTime(record, "start_time");
    endTime = readTime(record, "end_time");

    const std::string text = json::text(record, "status");
    // Only the finished case goes through setStatus(), so loading such an entry also runs the
    // tutorial check, which needs the item read above.
    if (text == "REGISTERED")
        status = REGISTERED;
    else if (text == "FINISHED")
        setStatus(FINISHED);
    else
        logAssert("Unallocated item status in deserialize.");
}

std::int64_t MapObjectItem::getEndTime() const
{
    // The use time counts in full from the start, so timeDecreaseRate does not shorten it.
    return usesUseTime && item ? startTime + item->useTime : endTime;
}

void ObjectItemEventMgr::checkEventTrigger(int itemId, ObjectItem::ITEM_STATUS status)
{
    if (status == ObjectItem::FINISHED)
        TutorialMgr::checkTutorialConditions({.itemId = itemId, .itemReadyCount = 1});
}
