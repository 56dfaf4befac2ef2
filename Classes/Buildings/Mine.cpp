#include "Buildings/Mine.h"

#include "Base/EnvMgr.h"
#include "Base/ScreenLog.h"
#include "Base/SoundMgr.h"
#include "Buildings/UnlockObjectUI.h"
#include "Comm/Comm.h"
#include "Data/DataMgr.h"
#include "Data/Object.h"
#include "Farm/Stage.h"
#include "Inventory/InventoryMgr.h"
#include "MapObjects/BuildingUnlockInfoUI.h"
#include "Progress/AchieveMgr.h"
#include "Toolkit/MsgBox.h"

#include <algorithm>

namespace {

constexpr float kCollectionDelay = 0.5f; // after the find

bool isTool(const MapObjectItem& entry)
{
    return entry.item && std::ranges::count(Mine::kTools, entry.item->id) > 0;
}

/// Null, and the player is told, when the server has not said what the tool will find.
const std::vector<Reward>* predictionFor(const Item& tool)
{
    const auto* finds = DataMgr::instance()->getPredictMine(tool.id);
    if (!finds) {
        logAssert("Mine predict result_list is null");
        MsgBox::show("Error No PredictMine");
    }
    return finds;
}

} // namespace

void Mine::deserialize(const Json::Value& record)
{
    Building::deserialize(record);
    for (MapObjectItem& entry : m_queue)
        entry.usesUseTime = isTool(entry);
}

// --- Unlocking ---------------------------------------------------------------------------------------------

void Mine::offerUnlock()
{
    bounce();
    if (DataMgr::instance()->isUnlockedObject(objectId(), InventoryMgr::instance()->getLevel()))
        UnlockObjectUI::openFor(*Stage::g_stage, this, "unlock_object_ui_mine");
    else
        BuildingUnlockInfoUI::showBeside(this);
}

void Mine::unlock(const std::vector<UnlockValue>& prices, bool payWithGems)
{
    takeUnlockPrice(prices);
    m_openableTime = EnvMgr::instance()->serverNow() + m_object->buildTime;
    runSiteSequence("build_new");
    Building::unlock(prices, payWithGems);
}

// --- Touches -----------------------------------------------------------------------------------------------

void Mine::onTouched(Touch*)
{
    Stage* stage = Stage::g_stage;
    if (stage && !m_isOpen && m_openableTime == 0)
        return offerUnlock();
    if (!stage || touchSite() || (m_isOpen && gatherItem(true)))
        return;
    if (isDigging()) {
        stage->openProgressUI(this);
        playWorkSound();
    } else {
        bounce();
        stage->openMineUI(this);
        SoundMgr::instance()->playEff(m_object->code + "_touch.mp3", toWorld({}));
    }
}

Node* Mine::getUiPosNode()
{
    return isDigging() ? nullptr : Building::getUiPosNode();
}

bool Mine::onDragItem(Touch* touch, Item* tool)
{
    if (isDigging() || !isFootprintAt(touch->location()))
        return false;
    makeItem(tool, false, false);
    return true;
}

// --- Digging -----------------------------------------------------------------------------------------------

bool Mine::isDigging()
{
    return !catchUp();
}

bool Mine::makeItem(Item* tool, bool paid, bool)
{
    Stage* stage = Stage::g_stage;
    if (!tool || !stage || !m_isOpen)
        return false;
    gatherBeforeMaking(paid);
    if (!hasRoomForDig() || !predictionFor(*tool))
        return false;
    const bool isFree = tool->id == kBareHands;
    if (!isFree && tool->getInventoryCount() < 1) {
        if (paid)
            logAssert("cost never fails.");
        stage->openBuyItemUIAsMake(this, tool, 0);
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

bool Mine::hasRoomForDig()
{
    if (getUsingSlotCount() >= m_slotCount) {
        sayHere("PRODUCTION_QUEUE_IS_FULL");
        return false;
    }
    if (std::ssize(m_queue) < m_slotCount + DataMgr::factors().productExcessMaxCount)
        return true;
    if (!std::exchange(PRODUCE_LIMIT_WARN_SHOWN, true))
        sayHere("PRODUCE_LIMIT");
    return false;
}

MapObjectItem& Mine::enqueue(Item* item)
{
    MapObjectItem& entry = m_queue.emplace_back();
    entry.initialize(m_clientActionId, item);
    entry.allocate(nullptr);
    return entry;
}

void Mine::sendItemMake(Item* tool, bool paid)
{
    if (!tool)
        return logAssert("item is NULL!");
    sendItemFinish();
    const auto* finds = predictionFor(*tool);
    if (!finds)
        return;

    Json::Value dig;
    MapObjectItem& entry = enqueue(tool);
    entry.usesUseTime = true;
    entry.setStartTime(entry.regTime);
    entry.endTime = entry.getEndTime();
    entry.serialize(dig);
    for (const Reward& find : *finds) {
        Item* item = find.type == "ITEM" ? DataMgr::instance()->getItem(static_cast<int>(find.id)) : nullptr;
        if (!item) // an entry without an item would never finish
            continue;
        Json::Value told;
        told["client_action_id"] = enqueue(item).clientActionId;
        told["item_id"] = item->id;
        dig["result_item_list"].append(told);
    }
    // The server accepts it once; its reply brings the next.
    DataMgr::instance()->removePredictMine(tool->id);
    if (paid)
        Comm::instance()->mineMakeCost(dig);
    else
        Comm::instance()->mineMake(dig);
}

// --- Finishing ---------------------------------------------------------------------------------------------

std::vector<MapObjectItem>::iterator Mine::workingTool()
{
    return std::ranges::find_if(m_queue,
                                [](MapObjectItem& entry) { return isTool(entry) && !entry.isCompleted(); });
}

std::int64_t Mine::getRemainTime()
{
    if (!isConstructionDone())
        return Building::getRemainTime();
    const auto tool = workingTool();
    return tool == m_queue.end() ? 0 : tool->getEndTime() - EnvMgr::instance()->serverNow();
}

std::int64_t Mine::finishItem(bool paid)
{
    catchUp();
    const auto tool = workingTool();
    return tool == m_queue.end() ? -1 : finishEntry(tool, paid);
}

void Mine::addToCompleted(const MapObjectItem& entry)
{
    if (!isTool(entry))
        Building::addToCompleted(entry);
}

void Mine::sendItemFinish()
{
    std::vector<std::int64_t> finished;
    for (MapObjectItem& entry : m_queue)
        if (isTool(entry) && entry.isCompleted() && !std::exchange(entry.finishReported, true))
            finished.push_back(entry.clientActionId);
    if (!finished.empty())
        Comm::instance()->mineFinish(m_clientActionId, finished);
}

// --- Gathering ---------------------------------------------------------------------------------------------

void Mine::dropFruitlessTools()
{
    while (!m_queue.empty() && isTool(m_queue[0]) && m_queue[0].isCompleted() &&
           (m_queue.size() == 1 || isTool(m_queue[1]))) {
        sendItemFinish();
        m_queue.erase(m_queue.begin());
    }
}

bool Mine::gatherItem(bool showFullNotice)
{
    catchUp();
    dropFruitlessTools();
    if (m_queue.empty() || !m_queue.front().isCompleted())
        return false;
    if (!isTool(m_queue.front()))
        return Building::gatherItem(showFullNotice);

    const MapObjectItem tool = m_queue.front();
    m_queue.erase(m_queue.begin());
    if (Building::gatherItem(showFullNotice))
        return true;
    m_queue.insert(m_queue.begin(), tool);
    return false;
}

void Mine::sendItemGather(float delay)
{
    if (m_queue.empty())
        return logAssert("No working item");
    const MapObjectItem find = m_queue.front();
    AchieveMgr::instance()->onGatherItem(m_object, find.item);
    Comm::instance()->mineGather(m_clientActionId, {find.clientActionId});
    m_queue.erase(m_queue.begin());
    gatherCollectionItem(delay + kCollectionDelay);
}
