/*
 * Runs the fisher on top of ToolBuilding, which gets his baits and requests in the constructor and
 * calls back for his finds and popups. Baits and caught fish share m_queue; a finished entry that
 * is not a tool is a fish waiting to be seen. A touch shows such a fish before any bait is
 * offered. Whatever may change the catch ends in showCatch(), which keeps the mark on the creel in
 * step.
 */
#include "Buildings/Fisher.h"

#include "Base/EnvMgr.h"
#include "Base/ScreenLog.h"
#include "Comm/Comm.h"
#include "Data/DataMgr.h"
#include "Farm/Stage.h"
#include "GemShop/BuyItemUI.h"
#include "Inventory/InventoryMgr.h"
#include "Inventory/Payment.h"
#include "MapObjects/BuildingUnlockInfoUI.h"
#include "MiniEvents/BingoEventMgr.h"
#include "Retention/WelcomeMissionMgr.h"
#include "engine/Player.h"

#include <algorithm>

namespace {

constexpr int kLevel = 22;
constexpr int kCatchTag = 1; // in his creel
constexpr const char* kDeed = "ORDER_NPC_DELIVER_COUNT_FISHER_TOBBIN";

} // namespace

// No bait of his is the free one: freeTool is 0, which is none of the three ids, while the mine
// names its bare hands.
Fisher::Fisher()
    : ToolBuilding({.name = "Fisher",
                    .tools = {kDough, kWorms, kFeast},
                    .freeTool = 0,
                    .make = &Comm::fishMake,
                    .makeCost = &Comm::fishMakeCost,
                    .finish = &Comm::fishFinish,
                    .gather = &Comm::fishGather})
{
}

void Fisher::onUILoaded()
{
    ToolBuilding::onUILoaded();
    if (m_outputPos)
        m_outputPos->setVisible(false);
    // Hidden from the start, because showCatch() acts only when the visibility has to change.
    if (Node* mark = m_rewardBox->childByTag(kCatchTag))
        mark->setVisible(false);
}

void Fisher::deserialize(const Json::Value& record)
{
    MapObject::deserialize(record);
    readConstruction(record, "Fisher open info mismatch.");
    timeTools();
    catchUp();
    // After catchUp(), so that a fish finished while the player was away is already marked.
    showCatch();
    startTicking();
}

void Fisher::onTick()
{
    // The level is asked on each tick, so he can open while the farm is running; until then his
    // queue does not tick.
    if (openFromLevel(kLevel))
        ToolBuilding::onTick();
}

// --- Touches -----------------------------------------------------------------------------------------------

void Fisher::onTouched(Touch* touch)
{
    if (!openFromLevel(kLevel))
        return BuildingUnlockInfoUI::showBeside(this);
    // Brings the queue up to date first, or a fish that is just done would be missed and the baits
    // offered instead.
    catchUp();
    Item* fish = waitingFish();
    if (!fish)
        ToolBuilding::onTouched(touch);
    else if (InventoryMgr::instance()->checkInventory(fish, true))
        Stage::g_stage->openFishShowUI(fish, this);
}

void Fisher::offerTools(Stage& stage)
{
    stage.openFisherUI(this);
}

// --- Bait --------------------------------------------------------------------------------------------------

void Fisher::offerToBuy(Stage& stage, Item* bait)
{
    // Kept because the purchase is answered later, by itemPurchased(), which is not told what was
    // bought.
    m_pendingBait = bait;
    stage.openBuyItemUI(BuyItemUI::PURCHASE_ITEM, this, {payment::items(bait->id, 1)});
}

void Fisher::itemPurchased()
{
    makeItem(m_pendingBait, true, false);
}

const std::vector<Reward>* Fisher::nextFinds(int bait) const
{
    const auto* fish = DataMgr::instance()->getPredictFish(bait);
    // forgetFinds() stores an empty list instead of removing the entry, so an empty list has to
    // count as unknown just as a missing one does.
    return fish && !fish->empty() ? fish : nullptr;
}

void Fisher::forgetFinds(int bait)
{
    DataMgr::instance()->addPredictFish(bait, {});
}

void Fisher::onFindsUnknown()
{
    logAssert("fish list is empty");
    sayHere("NPC_ORDER_WAIT");
    Comm::instance()->fishGet(); // the answer that told it may have been refused
}

void Fisher::sendItemMake(Item* bait, bool paid)
{
    // The base call gives no result here, so the length of the queue tells whether a bait went
    // out. If it did not grow, the pending bait is kept and no mission counts it.
    const std::size_t before = m_queue.size();
    ToolBuilding::sendItemMake(bait, paid);
    if (m_queue.size() == before)
        return;
    m_pendingBait = nullptr;
    BingoEventMgr::instance()->setMissionCount(kDeed, 1);
    WelcomeMissionMgr::instance()->onOrderNpcDeliverCountFisherTobbin();
}

int Fisher::getMakeTime()
{
    const auto bait = workingTool();
    return bait == m_queue.end() ? 0 : bait->item->useTime;
}

// --- The catch ---------------------------------------------------------------------------------------------

Item* Fisher::waitingFish()
{
    // The first finished fish in queue order; baits in the same queue are passed over even when
    // they are done.
    const auto fish = std::ranges::find_if(
        m_queue, [this](MapObjectItem& entry) { return !isTool(entry) && entry.isCompleted(); });
    return fish == m_queue.end() ? nullptr : fish->item;
}

/// Waving while a fish waits for the player.
void Fisher::showCatch()
{
    Node* mark = m_rewardBox->childByTag(kCatchTag);
    const bool isThere = EnvMgr::instance()->isOwnHome() && waitingFish();
    // Leaving when nothing changes keeps the waving from starting anew at each call. On a foreign
    // farm isThere is false, so the mark stays hidden.
    if (!mark || mark->isVisible() == isThere)
        return;
    mark->setVisible(isThere);
    if (isThere)
        Player::of(m_rewardBox)->run("idle");
    else
        Player::of(m_rewardBox)->stop();
}

void Fisher::addToCompleted(const MapObjectItem&)
{
    showCatch();
}

bool Fisher::gatherItem(bool showFullNotice)
{
    // The mark is checked whether or not gathering succeeded: it goes with the last fish and stays
    // while another waits.
    const bool isGathered = ToolBuilding::gatherItem(showFullNotice);
    showCatch();
    return isGathered;
}
