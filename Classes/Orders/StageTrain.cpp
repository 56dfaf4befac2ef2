// The stage: the train's timetable, and what its station shows.
#include "Farm/Stage.h"

#include "Base/EnvMgr.h"
#include "Comm/Comm.h"
#include "Comm/SslComm.h"
#include "Inventory/InventoryMgr.h"
#include "Map/MapLayer.h"
#include "Orders/MassOrderUI.h"
#include "Orders/OrderMgr.h"
#include "Orders/TrainStation.h"
#include "Platform/ADRewardMgr.h"
#include "Toolkit/SimpleTimer.h"

namespace {

constexpr int kStation = 500049;
constexpr const char* kTimer = "refreshMassOrders";
constexpr const char* kAdTimer = "refreshAdNotice";
constexpr int kSecondsBetweenRequests = 10;
constexpr int kSecondsWorthAnAlarm = 9;
constexpr int kSecondsUntilSeen = 1;

// Removes the previous timer first, so one look at the timetable is pending at a time, and the
// latest call decides when.
void refreshIn(Stage& stage, std::int64_t seconds)
{
    SimpleTimer::instance()->removeTimer(kTimer);
    SimpleTimer::instance()->addTimer(
        &stage, static_cast<float>(seconds), [&stage] { stage.refreshMassOrders(); }, kTimer);
}

// The alarm is for what has just happened. A train that came 9 seconds ago still rings; one found
// after 10 does not.
void alarmIfRecent(Stage& stage, std::int64_t secondsAgo)
{
    if (secondsAgo <= kSecondsWorthAnAlarm)
        stage.showTrainStationAlarm();
}

// An open screen finishes the order itself. Otherwise it is paid from where the train stands, and
// without a train nothing is paid here.
void payForFullTrain(Stage& stage)
{
    const Ref<Train> train = OrderMgr::instance()->m_orderMass.m_train;
    if (auto* screen = stage.shown<MassOrderUI>())
        screen->completeMassOrder();
    else if (train)
        MassOrderUI::payAndSendOff(train->parent()->toWorld(train->position()));
}

} // namespace

// --- The timetable -----------------------------------------------------------------------------------------

void Stage::onGetMassOrders()
{
    if (EnvMgr::instance()->isOwnHome())
        OrderMgr::g_orderMassStarted = true;
    refreshMassOrders();
    if (Train* train = trainActor())
        train->showHelperUI();
}

// One step of the timetable, which sets the timer for the next. With a start at 100 and an end at
// 400: at 40 it looks again in 60 seconds; at 105 it rings, starts the train and looks again in
// 295; from 400 on the order is over. An end time of 0 means that there is no order.
void Stage::refreshMassOrders()
{
    const EnvMgr* env = EnvMgr::instance();
    OrderMgr* orders = OrderMgr::instance();
    const OrderMass& order = orders->m_orderMass;
    const std::int64_t now = env->serverNow();
    const std::int64_t remain = order.m_limitTime - now;

    if (remain > 0) {
        refreshMassOrderHelpNotice();
        refreshMassOrderFillableNotice();
        refreshAdNotice();
        if (isTrainStationOpened())
            SslComm::instance()->followTrainHelp();
        if (order.m_regTime > now)
            return refreshIn(*this, order.m_regTime - now);
        alarmIfRecent(*this, now - order.m_regTime);
        orders->startOrderMass();
        refreshIn(*this, remain);
    } else if (!env->isOwnHome()) {
        // Without an order the end time is 0, so the age is the whole clock and nothing rings.
        alarmIfRecent(*this, -remain);
        orders->deleteOrderMass();
        refreshMassOrderHelpNotice();
        refreshMassOrderFillableNotice();
    } else if (order.m_limitTime != 0) {
        if (order.isDeliverable()) {
            orders->startOrderMass(); // its time may have ended while he was elsewhere
            // A full train isn't paid behind the loading screen; the next look comes in a second.
            if (isLoading())
                return refreshIn(*this, kSecondsUntilSeen);
            payForFullTrain(*this);
        } else {
            closeMassOrderUI(); // the next train's order may come before its countdown looks again
        }
        alarmIfRecent(*this, -remain);
        orders->checkOrderMass();
    } else {
        // At home without an order: asks now, and again every 10 seconds until one has come.
        awaitNextTrain(true);
    }
}

// Below the station's level, or while it is closed, no timer is set, so the asking stops until
// something else refreshes the timetable. With asksNow false the first request waits for the
// timer.
void Stage::awaitNextTrain(bool asksNow)
{
    if (InventoryMgr::instance()->getLevel() < TrainStation::kLevel || !isTrainStationOpened())
        return;
    if (asksNow)
        Comm::instance()->getOrderMass({EnvMgr::instance()->homeUserId});
    refreshIn(*this, kSecondsBetweenRequests);
}

void Stage::refreshMassOrderUI()
{
    if (auto* screen = shown<MassOrderUI>())
        screen->refresh();
}

void Stage::closeMassOrderUI()
{
    if (auto* screen = shown<MassOrderUI>())
        screen->close();
}

// --- The station -------------------------------------------------------------------------------------------

TrainStation* Stage::trainStation() const
{
    // Null without a map or station; the notices below then do nothing.
    return mapLayer() ? dynamic_cast<TrainStation*>(mapLayer()->getMapObjectByObjectId(kStation)) : nullptr;
}

bool Stage::isTrainStationOpened() const
{
    const TrainStation* station = trainStation();
    return station && station->isOpen();
}

void Stage::refreshMassOrderHelpNotice()
{
    if (TrainStation* station = trainStation())
        station->animateNotice();
}

void Stage::refreshMassOrderFillableNotice()
{
    if (TrainStation* station = trainStation())
        station->showFillableNotice();
}

void Stage::refreshAdNotice()
{
    TrainStation* station = trainStation();
    if (!station)
        return;
    station->showAdNotice();
    // Removed even if no new one follows, so an old offer's timer can't fire later.
    SimpleTimer::instance()->removeTimer(kAdTimer);
    // One second is added so that the look falls after the change: 30 seconds left gives a timer
    // of 31.
    if (const std::int64_t wait = ADRewardMgr::instance()->secondsToTrainOfferChange(); wait > 0)
        SimpleTimer::instance()->addTimer(
            this, static_cast<float>(wait + 1), [this] { refreshAdNotice(); }, kAdTimer);
}

void Stage::showTrainStationAlarm()
{
    if (TrainStation* station = trainStation())
        station->alarm();
}
