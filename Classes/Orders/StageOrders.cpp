// The stage: orders, visitors and the train.
#include "Farm/Stage.h"

#include "engine/Log.h"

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

Train* Stage::trainActor() const
{
    PENDING("orders: Stage::trainActor");
    return nullptr;
}

Truck* Stage::addTruck()
{
    PENDING("orders: Stage::addTruck");
    return nullptr;
}

NPC* Stage::addNpc(const std::string&, Callback)
{
    PENDING("orders: Stage::addNpc");
    return nullptr;
}

Train* Stage::addTrain()
{
    PENDING("orders: Stage::addTrain");
    return nullptr;
}

void Stage::resetTrain()
{
    PENDING("orders: Stage::resetTrain");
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

void Stage::showOrderDelivery(int)
{
    PENDING("orders: Stage::showOrderDelivery");
}

void Stage::showOrderComplete(int)
{
    PENDING("orders: Stage::showOrderComplete");
}

void Stage::claimOrderReward()
{
    PENDING("orders: Stage::claimOrderReward");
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
    PENDING("orders: Stage::showTrainCompleteEffect");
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
