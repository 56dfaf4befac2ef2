// The stage: orders, visitors and the train.
#include "Farm/Stage.h"

#include "Base/ScreenLog.h"
#include "Data/DataMgr.h"
#include "Map/MapLayer.h"
#include "Orders/NPC.h"
#include "Orders/OrderBoardUI.h"
#include "Orders/OrderMgr.h"
#include "Orders/OrderTruck.h"
#include "Orders/Train.h"
#include "Orders/Truck.h"
#include "engine/Log.h"

namespace {

constexpr int kBoardSlots = 9;
constexpr float kLoadingSeconds = 0.5f; // for each kind of goods

bool hasOrderTruck(const Stage& stage)
{
    if (!stage.orderTruck())
        ScreenLog::instance()->log(kLogTrace, "OrderTruck is not initialized.");
    return stage.orderTruck() != nullptr;
}

struct TrainOnFarm
{
    Ref<Train> train;
};

} // namespace

OrderTruck* Stage::orderTruck() const
{
    PENDING("orders: Stage::orderTruck");
    return nullptr;
}

TrainStation* Stage::trainStation() const
{
    PENDING("orders: Stage::trainStation");
    return nullptr;
}

Truck* Stage::truck() const
{
    PENDING("orders: Stage::truck");
    return nullptr;
}

Train* Stage::trainActor()
{
    return farmState<TrainOnFarm>().train;
}

Truck* Stage::addTruck()
{
    PENDING("orders: Stage::addTruck");
    return nullptr;
}

NPC* Stage::addNpc(const std::string& name, Callback callback)
{
    const auto visitor = Actor::load<NPC>("visit_" + name);
    if (!visitor) {
        logError("NPC load failed.");
        return nullptr;
    }
    MapLayer* map = expectMap();
    if (!map)
        return nullptr;
    visitor->setCallback(std::move(callback));
    map->addObject(visitor);
    return visitor;
}

Train* Stage::addTrain()
{
    Ref<Train>& train = farmState<TrainOnFarm>().train;
    if (train)
        return train;
    train = Actor::load<Train>("trailer");
    if (!train)
        logError("train load failed.");
    else if (MapLayer* map = expectMap())
        map->addObject(train);
    return train;
}

void Stage::resetTrain()
{
    if (const Ref<Train> train = std::exchange(farmState<TrainOnFarm>().train, nullptr)) {
        train->hideHelperUI();
        refreshHelp();
    }
}

void Stage::openOrderBoardUI()
{
    PENDING("orders: Stage::openOrderBoardUI");
}

void Stage::openOrderBoardUIAndMapCenter()
{
    PENDING("orders: Stage::openOrderBoardUIAndMapCenter");
}

void Stage::refreshOrderBoard(const std::vector<int>*)
{
    PENDING("orders: Stage::refreshOrderBoard");
}

void Stage::showOrderDelivery(int slot)
{
    OrderTruck* dock = orderTruck();
    if (slot < 1 || slot > kBoardSlots)
        return logAssert("slot fault in showOrderDelivery.");
    if (!dock)
        return logAssert("m_orderTruck is nullptr.");
    if (!truck())
        return logAssert("m_truck is nullptr.");
    if (!truck()->parent())
        return logAssert("m_truck parent is nullptr.");

    float wait = 0;
    for (const ItemCount& goods : OrderMgr::instance()->getOrderItems(slot)) {
        showInput(dock->getInputPos(), DataMgr::instance()->getItem(goods.itemId), goods.count, wait);
        wait += kLoadingSeconds;
    }
    truck()->deliver(slot, wait);
    dock->m_isComplete = false;
    dock->hideCompleteNotice();
}

void Stage::showOrderComplete(int slot)
{
    if (!hasOrderTruck(*this))
        return;
    orderTruck()->showComplete(slot);
    if (auto* board = shown<OrderBoardUI>())
        board->enableShip(true);
}

void Stage::claimOrderReward()
{
    if (hasOrderTruck(*this))
        orderTruck()->claimReward();
}

void Stage::onGetNpcOrders()
{
    PENDING("orders: Stage::onGetNpcOrders");
}

void Stage::refreshNpcOrders()
{
    PENDING("orders: Stage::refreshNpcOrders");
}

void Stage::openNPCOrderUI(OrderNpc*)
{
    PENDING("orders: Stage::openNPCOrderUI");
}

bool Stage::isTrainStationOpened() const
{
    PENDING("orders: Stage::isTrainStationOpened");
    return false;
}

void Stage::onGetMassOrders()
{
    PENDING("orders: Stage::onGetMassOrders");
}

void Stage::refreshMassOrders()
{
    PENDING("orders: Stage::refreshMassOrders");
}

void Stage::openMassOrderUI()
{
    PENDING("orders: Stage::openMassOrderUI");
}

void Stage::openMassOrderPreview()
{
    PENDING("orders: Stage::openMassOrderPreview");
}

void Stage::refreshMassOrderUI()
{
    PENDING("orders: Stage::refreshMassOrderUI");
}

void Stage::closeMassOrderUI()
{
    PENDING("orders: Stage::closeMassOrderUI");
}

void Stage::refreshMassOrderHelpNotice()
{
    PENDING("orders: Stage::refreshMassOrderHelpNotice");
}

void Stage::refreshMassOrderFillableNotice()
{
    PENDING("orders: Stage::refreshMassOrderFillableNotice");
}

void Stage::showTrainStationAlarm()
{
    PENDING("orders: Stage::showTrainStationAlarm");
}

void Stage::refreshAdNotice()
{
    PENDING("orders: Stage::refreshAdNotice");
}

void Stage::showTrainCompleteEffect()
{
    celebrate("train_effect_full");
}

void Stage::refreshHelp()
{
    PENDING("orders: Stage::refreshHelp");
}

void Stage::refreshMassOrderBonus()
{
    PENDING("orders: Stage::refreshMassOrderBonus");
}

void Stage::showMassOrderBonus(bool, const std::string&)
{
    PENDING("orders: Stage::showMassOrderBonus");
}

void Stage::hideMassOrderBonus()
{
    PENDING("orders: Stage::hideMassOrderBonus");
}

void Stage::readyMassOrderBonusShowUI()
{
    PENDING("orders: Stage::readyMassOrderBonusShowUI");
}

void Stage::openMassOrderBonusShowUI(const Price&)
{
    PENDING("orders: Stage::openMassOrderBonusShowUI");
}
