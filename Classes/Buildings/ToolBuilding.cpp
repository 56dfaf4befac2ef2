/*
 * Runs a queue in which each tool is followed by the finds it brings. makeItem() checks room,
 * finds and stock and takes the tool; sendItemMake() then queues tool and finds and tells the
 * server. sendItemFinish() reports finished tools, and gatherItem() reaches past a finished tool
 * to the find behind it. Subclasses supply the finds for each tool, which are forgotten once they
 * are sent.
 */
#include "Buildings/ToolBuilding.h"

#include "Base/EnvMgr.h"
#include "Base/ScreenLog.h"
#include "Base/SoundMgr.h"
#include "Comm/Comm.h"
#include "Data/DataMgr.h"
#include "Data/Object.h"
#include "Farm/Stage.h"
#include "Inventory/InventoryMgr.h"
#include "Progress/AchieveMgr.h"

#include <algorithm>

namespace {

constexpr float kCollectionDelay = 0.5f; // after the find

} // namespace

bool ToolBuilding::isTool(const MapObjectItem& entry) const
{
    return entry.item && std::ranges::count(m_traits.tools, entry.item->id) > 0;
}

void ToolBuilding::timeTools()
{
    for (MapObjectItem& entry : m_queue)
        entry.usesUseTime = isTool(entry);
}

void ToolBuilding::unlock(const std::vector<UnlockValue>& prices, bool payWithGems)
{
    // A time other than 0 means the building was unlocked before, so no price is taken a second
    // time.
    if (m_openableTime != 0)
        return logError(std::string(m_traits.name) + " unlock logic error.");
    takeUnlockPrice(prices);
    m_openableTime = EnvMgr::instance()->serverNow() + m_object->buildTime;
    runSiteSequence("build_new");
    Building::unlock(prices, payWithGems);
}

// --- Touches -----------------------------------------------------------------------------------------------

void ToolBuilding::onTouched(Touch*)
{
    Stage* stage = Stage::g_stage;
    if (!stage)
        return;
    if (isWorking()) {
        stage->openProgressUI(this);
        playWorkSound();
    } else {
        bounce();
        offerTools(*stage);
        SoundMgr::instance()->playEff(m_object->code + "_touch.mp3", toWorld({}));
    }
}

Node* ToolBuilding::getUiPosNode()
{
    return isWorking() ? nullptr : Building::getUiPosNode();
}

bool ToolBuilding::onDragItem(Touch* touch, Item* tool)
{
    if (!tool || std::ranges::count(m_traits.tools, tool->id) == 0 || isWorking() ||
        !isFootprintAt(touch->location()))
        return false;
    // The result is dropped on purpose: true makes ToolUI close, even if the queue was full or the
    // tool has to be bought first.
    makeItem(tool, false, false);
    return true;
}

// --- Work --------------------------------------------------------------------------------------------------

bool ToolBuilding::isWorking()
{
    return !catchUp();
}

bool ToolBuilding::makeItem(Item* tool, bool paid, bool)
{
    Stage* stage = Stage::g_stage;
    if (!tool || !stage || !m_isOpen)
        return false;
    // Comes before the room check, because an entry that is gathered leaves the queue and no
    // longer counts against the limit.
    gatherBeforeMaking(paid);
    if (!hasRoomForWork())
        return false;
    // Asked before the tool is taken, so that none is used up while its finds are unknown.
    if (!nextFinds(tool->id)) {
        onFindsUnknown();
        return false;
    }
    const bool isFree = tool->id == m_traits.freeTool;
    if (!isFree && tool->getInventoryCount() < 1) {
        if (paid)
            logAssert("cost never fails.");
        offerToBuy(*stage, tool);
        return false;
    }

    stage->showInput(this, tool, 1, 0);
    if (!isFree)
        InventoryMgr::instance()->decreaseCount(tool->id, 1);
    startTicking();
    doRandAni("work");
    playWorkSound();
    sendItemMake(tool, paid);
    return true;
}

bool ToolBuilding::hasRoomForWork()
{
    if (getUsingSlotCount() >= m_slotCount) {
        sayHere("PRODUCTION_QUEUE_IS_FULL");
        return false;
    }
    // The whole queue is limited as well, finds included. With 2 slots and an excess of 10, a
    // queue of 11 still takes a tool, whose finds may carry it past 12; a queue of 12 refuses.
    if (std::ssize(m_queue) < m_slotCount + DataMgr::factors().productExcessMaxCount)
        return true;
    // The flag is shared by all tool buildings, and ToolUI clears it at the start of a touch.
    if (!std::exchange(PRODUCE_LIMIT_WARN_SHOWN, true))
        sayHere("PRODUCE_LIMIT");
    return false;
}

MapObjectItem& ToolBuilding::enqueue(Item* item)
{
    MapObjectItem& entry = m_queue.emplace_back();
    entry.initialize(m_clientActionId, item);
    entry.allocate(nullptr);
    return entry;
}

void ToolBuilding::sendItemMake(Item* tool, bool paid)
{
    if (!tool)
        return logAssert("item is NULL!");
    sendItemFinish();
    // Points at the subclass's own list, which is read until the loop below ends; forgetFinds()
    // therefore has to wait until then.
    const auto* finds = nextFinds(tool->id);
    if (!finds)
        return onFindsUnknown();

    Json::Value work;
    MapObjectItem& entry = enqueue(tool);
    entry.usesUseTime = true;
    entry.setStartTime(entry.regTime);
    entry.endTime = entry.getEndTime();
    // Has to be done before the finds are queued: each enqueue() may move the vector's entries,
    // and this reference would then dangle.
    entry.serialize(work);
    for (const Reward& find : *finds) {
        Item* item = find.type == "ITEM" ? DataMgr::instance()->getItem(static_cast<int>(find.id)) : nullptr;
        if (!item) // an entry without an item would never finish
            continue;
        Json::Value told;
        told["client_action_id"] = enqueue(item).clientActionId;
        told["item_id"] = item->id;
        told["item_count"] = find.value;
        work["result_item_list"].append(told);
    }
    // The server accepts it once; its reply brings the next.
    forgetFinds(tool->id);
    (Comm::instance()->*(paid ? m_traits.makeCost : m_traits.make))(work);
}

// --- Finishing ---------------------------------------------------------------------------------------------

std::vector<MapObjectItem>::iterator ToolBuilding::workingTool()
{
    return std::ranges::find_if(
        m_queue, [this](MapObjectItem& entry) { return isTool(entry) && !entry.isCompleted(); });
}

std::int64_t ToolBuilding::getRemainTime()
{
    if (!isConstructionDone())
        return Building::getRemainTime();
    const auto tool = workingTool();
    return tool == m_queue.end() ? 0 : tool->getEndTime() - EnvMgr::instance()->serverNow();
}

std::int64_t ToolBuilding::finishItem(bool paid)
{
    catchUp();
    const auto tool = workingTool();
    // -1 says that no tool was at work.
    return tool == m_queue.end() ? -1 : finishEntry(tool, paid);
}

void ToolBuilding::addToCompleted(const MapObjectItem& entry)
{
    // A tool is used up rather than handed out, so only finds are passed on as completed goods.
    if (!isTool(entry))
        Building::addToCompleted(entry);
}

void ToolBuilding::sendItemFinish()
{
    std::vector<std::int64_t> finished;
    // The exchange comes last in the condition, so a tool still at work is not marked. One that is
    // finished gets marked as it is collected, and later calls skip it.
    for (MapObjectItem& entry : m_queue)
        if (isTool(entry) && entry.isCompleted() && !std::exchange(entry.finishReported, true))
            finished.push_back(entry.clientActionId);
    if (!finished.empty())
        (Comm::instance()->*m_traits.finish)(m_clientActionId, finished);
}

// --- Gathering ---------------------------------------------------------------------------------------------

void ToolBuilding::dropFruitlessTools()
{
    // A finished tool with nothing behind it, or with another tool next, has no finds left. In a
    // queue of finished tool, tool, find, the first is dropped and the second stays, because a
    // find follows it.
    while (!m_queue.empty() && isTool(m_queue[0]) && m_queue[0].isCompleted() &&
           (m_queue.size() == 1 || isTool(m_queue[1]))) {
        // Reported before it is erased, for the report is put together from the queue.
        sendItemFinish();
        m_queue.erase(m_queue.begin());
    }
}

bool ToolBuilding::gatherItem(bool showFullNotice)
{
    catchUp();
    dropFruitlessTools();
    if (m_queue.empty() || !m_queue.front().isCompleted())
        return false;
    if (!isTool(m_queue.front()))
        return Building::gatherItem(showFullNotice);

    // The base class gathers from the front, so the tool steps aside to let its first find get
    // there. If that find cannot be gathered, the tool goes back in front of it; otherwise it is
    // gone for good, and the remaining finds stand at the front themselves.
    const MapObjectItem tool = m_queue.front();
    m_queue.erase(m_queue.begin());
    if (Building::gatherItem(showFullNotice))
        return true;
    m_queue.insert(m_queue.begin(), tool);
    return false;
}

void ToolBuilding::sendItemGather(float delay)
{
    if (m_queue.empty())
        return logAssert("No working item");
    // A copy, as the entry itself is erased below.
    const MapObjectItem find = m_queue.front();
    AchieveMgr::instance()->onGatherItem(m_object, find.item);
    (Comm::instance()->*m_traits.gather)(m_clientActionId, {find.clientActionId});
    m_queue.erase(m_queue.begin());
    // A delay of 0.25 brings the collection item at 0.75.
    gatherCollectionItem(delay + kCollectionDelay);
}
