// The stage: orders, visitors and the train.
#include "Farm/Stage.h"

#include "Base/EnvMgr.h"
#include "Base/ScreenLog.h"
#include "Comm/Comm.h"
#include "Comm/SslComm.h"
#include "Data/DataMgr.h"
#include "Events/EventMgr.h"
#include "Events/OrderEvents.h"
#include "Map/MapLayer.h"
#include "Mystery/presentShow.h"
#include "Orders/MassOrderBonus.h"
#include "Orders/MassOrderBonusShowUI.h"
#include "Orders/MassOrderPreview.h"
#include "Orders/MassOrderUI.h"
#include "Orders/NPC.h"
#include "Orders/NPCOrderUI.h"
#include "Orders/OrderBoardUI.h"
#include "Orders/OrderMgr.h"
#include "Orders/OrderTruck.h"
#include "Orders/Train.h"
#include "Orders/Truck.h"
#include "Orders/orderRequests.h"
#include "Progress/Level.h"
#include "Social/SocialMgr.h"
#include "Tutorial/TutorialMgr.h"
#include "engine/Log.h"

namespace {

constexpr int kOrderTruckId = 500035;
constexpr float kArrivalSeconds = 5, kPollSeconds = 10;
constexpr float kLoadingSeconds = 0.5f;         // for each kind of goods
constexpr int kBonusColumn = 4, kBonusRow = 18; // in the clearing behind the station

bool hasOrderTruck(const Stage& stage)
{
    if (!stage.orderTruck())
        ScreenLog::instance()->log(kLogTrace, "OrderTruck is not initialized.");
    return stage.orderTruck() != nullptr;
}

// Starts the visitors first, then sets the pace by the result: a look every 5 seconds while some
// have yet to start, every 10 once all have.
void bringVisitors(Stage& stage)
{
    OrderMgr* orders = OrderMgr::instance();
    orders->startOrderNpcs();
    stage.schedule("refreshNpcOrders",
                   {.interval = orders->isAllOrderNpcStarted() ? kPollSeconds : kArrivalSeconds},
                   [&stage](float) { stage.refreshNpcOrders(); });
}

// Only watched from here, so truck() gives null once the truck is gone.
struct TruckOnFarm
{
    Weak<Truck> truck;
};

// The train is held, so it lives until resetTrain lets go of it; the bonus box is only watched.
struct TrainOnFarm
{
    Ref<Train> train;
    Weak<MassOrderBonus> bonusBox;
};

} // namespace

OrderTruck* Stage::orderTruck() const
{
    // Null while there is no map, and also when the object with this id is missing or of another
    // class, so callers have to check.
    return m_mapLayer ? dynamic_cast<OrderTruck*>(m_mapLayer->getMapObjectByObjectId(kOrderTruckId))
                      : nullptr;
}

Truck* Stage::truck() const
{
    // farmState is reached through a non-const stage; nothing is changed here.
    return const_cast<Stage*>(this)->farmState<TruckOnFarm>().truck;
}

Train* Stage::trainActor()
{
    return farmState<TrainOnFarm>().train;
}

// Can be called repeatedly: a truck that is already there is returned as it is.
Truck* Stage::addTruck()
{
    if (truck())
        return truck();
    const auto made = Actor::load<Truck>("order_van");
    MapLayer* map = expectMap();
    if (!made)
        logAssert("Truck load failure.");
    // Without a map the new truck is dropped, as the local reference is the only one to it.
    if (!made || !map)
        return nullptr;
    map->addObject(made);
    made->setPosition(map->getOrderTruckPoint(MapLayer::ORDER_TRUCK_START));
    farmState<TruckOnFarm>().truck = made.get();
    return made;
}

// The name completes that of the actor's file: "anna" loads "visit_anna". Null when either the
// file or the map is missing, and then the callback isn't kept.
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
    // A reference into the farm's state, so the load below also stores the train there.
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
    // trainActor() already gives null while the notices are refreshed, and the local reference
    // keeps the train alive for hideHelperUI.
    if (const Ref<Train> train = std::exchange(farmState<TrainOnFarm>().train, nullptr)) {
        train->hideHelperUI();
        SslComm::instance()->followTrainHelp();
        refreshMassOrderHelpNotice();
        refreshHelp();
    }
}

void Stage::openOrderBoardUI()
{
    // A board that is already open isn't opened twice.
    if (EnvMgr::instance()->isOwnHome() && !shown<OrderBoardUI>())
        present(OrderBoardUI::createFromUIFile());
}

void Stage::openOrderBoardUIAndMapCenter()
{
    if (!EnvMgr::instance()->isOwnHome())
        return;
    openOrderBoardUI();
    const OrderTruck* dock = orderTruck();
    // The dock's position is relative to its parent, so without a parent there is no world point
    // to centre on.
    if (MapLayer* map = dock && dock->parent() ? expectMap() : nullptr) {
        map->stopDefaultZooming(false);
        map->centerToNode(dock->parent()->toWorld(dock->position()), {}, 0, 0);
    }
}

// Null slots leave the express state alone; otherwise it is set before the board is refreshed.
void Stage::refreshOrderBoard(const std::vector<int>* slots)
{
    if (!EnvMgr::instance()->isOwnHome())
        return;
    if (OrderTruck* dock = orderTruck())
        dock->refreshOrders();
    if (auto* board = shown<OrderBoardUI>()) {
        if (slots)
            board->enableExpress(*slots);
        board->refresh();
    }
}

// Needs a slot from 1 to kBoardSlots, the dock, and a truck that is on the map. Everything is
// checked before the first goods fly, so a failed call shows nothing at all.
void Stage::showOrderDelivery(int slot)
{
    OrderTruck* dock = orderTruck();
    if (slot < 1 || slot > OrderMgr::kBoardSlots)
        return logAssert("slot fault in showOrderDelivery.");
    if (!dock)
        return logAssert("m_orderTruck is nullptr.");
    if (!truck())
        return logAssert("m_truck is nullptr.");
    if (!truck()->parent())
        return logAssert("m_truck parent is nullptr.");

    // Goods start one after another, and the total becomes the truck's delay: three kinds start at
    // 0, 0.5 and 1 second, and the truck gets 1.5.
    float wait = 0;
    for (const OrderItem& goods : OrderMgr::instance()->boardOrder(slot).m_items) {
        showInput(dock->getInputPos(), DataMgr::instance()->getItem(goods.m_itemId), goods.m_itemCount, wait);
        wait += kLoadingSeconds;
    }
    truck()->deliver(slot, wait);
    // Keeps refreshOrders from showing the check mark until showComplete sets it again.
    dock->m_deliveryDone = false;
    dock->hideCompleteNotice();
}

void Stage::showOrderComplete(int slot)
{
    if (!hasOrderTruck(*this))
        return;
    orderTruck()->showComplete(slot);
    // The board may have been opened during the drive, so it is told of the return separately.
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
    // The exchange lets only the first reply at home through. On another farm it isn't reached,
    // and the flag stays as it was.
    if (EnvMgr::instance()->isOwnHome() && !std::exchange(OrderMgr::g_orderNpcStarted, true)) {
        TutorialMgr::g_tutorialFlags.insert("NPC_OPEN");
        // The tutorial is prompted here only when the opening zoom is over.
        if (m_mapLayer && m_mapLayer->m_defaultZoomDone && !m_mapLayer->m_defaultZooming)
            TutorialMgr::readyTutorial("STAGE");
    }
    bringVisitors(*this); // without asking again at once: a reply may bring nobody
}

// Run by the timer that bringVisitors sets. Only this path asks the server, and only when OrderMgr
// finds it necessary.
void Stage::refreshNpcOrders()
{
    bringVisitors(*this);
    if (OrderMgr::instance()->isGetNpcOrderNecessary())
        requestVisitorOrders(1);
}

void Stage::openNPCOrderUI(OrderNpc* order)
{
    // Shown only if the window loads and accepts the order.
    if (const auto popup = NPCOrderUI::createFromUIFile(); popup && popup->setOrder(order))
        present(popup);
}

void Stage::openMassOrderUI()
{
    if (!trainActor() || !trainActor()->isWaiting())
        return;
    const OrderMass& order = OrderMgr::instance()->m_orderMass;
    // On another's farm the screen opens only if help was asked for or has been given.
    if (EnvMgr::instance()->isOwnHome() || order.getHelpCount() != 0 || order.getHelpedCount() != 0)
        present(MassOrderUI::createFromUIFile());
}

void Stage::openMassOrderPreview()
{
    present(MassOrderPreview::createFromUIFile());
}

void Stage::showTrainCompleteEffect()
{
    celebrate("train_effect_full");
}

void Stage::refreshHelp()
{
    if (!m_mapLayer)
        logError("m_mapLayer is nullptr.");
    else if (m_mapLayer->existHelpRequestedTree())
        return;

    EnvMgr* env = EnvMgr::instance();
    const OrderMass& order = OrderMgr::instance()->m_orderMass;
    // The start counts and the end doesn't: from 100 to 200, help is shown at 100 and 199 but no
    // longer at 200.
    if (order.m_regTime <= env->serverNow() && env->serverNow() < order.m_limitTime &&
        order.getHelpCount() > 0) {
        // Also keeps the four requests below from being sent again at every refresh while the sign
        // is up.
        if (!m_level || m_level->isHelpRequestShown())
            return;
        m_level->showHelpRequest(true);
        Comm* comm = Comm::instance();
        comm->helperGet();
        comm->followingGet();
        comm->followerGet();
        comm->visitorGet();
        return;
    }
    // Nobody needs help any more, so the sign, the stored state and the mark in the social list
    // are cleared together.
    env->isHelped = false;
    env->helpTime = 0;
    if (m_level)
        m_level->showHelpRequest(false);
    SocialMgr::instance()->resolveHelpRequest(env->homeUserId);
    refreshSocialList();
    refreshMassOrderHelpNotice();
}

void Stage::showMassOrderBonus(bool unlocked, const std::string& file)
{
    Weak<MassOrderBonus>& box = farmState<TrainOnFarm>().bonusBox;
    // The box is loaded once; later calls only set its lock, and their file name is not used.
    if (!box) {
        MapLayer* map = expectMap();
        const auto loaded = map ? MapObject::load<MassOrderBonus>("mass_order_bonus_box", file) : nullptr;
        if (!loaded)
            return;
        map->addObject(loaded);
        loaded->setMapLayer(map);
        loaded->setTilePos(kBonusColumn, kBonusRow);
        box = loaded.get();
    }
    box->lock(unlocked);
}

void Stage::hideMassOrderBonus()
{
    // The watcher is emptied too, so the next showMassOrderBonus loads a new box.
    if (const auto box = std::exchange(farmState<TrainOnFarm>().bonusBox, nullptr))
        box->removeFromParent();
}

void Stage::readyMassOrderBonusShowUI()
{
    // From now on another train may earn the next one.
    if (MassOrderBonusEvent* event = EventMgr::instance()->getValidMassOrderBonusEvent())
        event->rewardable = !Comm::instance()->getMassOrderBonus(event->eventId);
}

void Stage::openMassOrderBonusShowUI(const Price& reward)
{
    // The reward is passed on only if the show could be presented.
    if (auto* show =
            presentShow<MassOrderBonusShowUI>(*this, stageTag::kMassOrderBonusShow,
                                              [](const MapLayer& map) { return map.getMassOrderBonusPos(); }))
        show->showReward(reward);
}
