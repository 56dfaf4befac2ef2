/*
 * Shows on the truck's signs how the board's orders stand, and pays out the reward of the order
 * that has been delivered. OrderMgr keeps that order until claimReward takes it; while
 * Order::m_delivering is set, nothing can be claimed. showComplete ends the delivery and puts up
 * the reward balloon, and a tap then leads to claimReward. refreshOrders derives signs, balloon
 * and check mark anew from this shared state, and sets a timer for an order that is still to come.
 * refreshByEvent repaints the balloon and asks the server again when an event changes.
 */
#include "Orders/OrderTruck.h"

#include "Base/EnvMgr.h"
#include "Base/ScreenLog.h"
#include "Base/SoundMgr.h"
#include "Comm/Comm.h"
#include "Data/DataMgr.h"
#include "Data/Object.h"
#include "Events/EventMgr.h"
#include "Events/OrderEvents.h"
#include "Events/followEvent.h"
#include "Farm/Stage.h"
#include "Hud/IconUtil.h"
#include "Inventory/InventoryMgr.h"
#include "Inventory/award.h"
#include "Map/MapLayer.h"
#include "MapObjects/BuildingUnlockInfoUI.h"
#include "Mystery/GachaItemMixEvent.h"
#include "Orders/OrderMgr.h"
#include "Orders/Truck.h"
#include "Orders/orderRequests.h"
#include "Platform/AdjustCaller.h"
#include "Platform/StatisticsMgr.h"
#include "Toolkit/SimpleTimer.h"

namespace {

constexpr int kBoardLevel = 3;
constexpr Point kBalloonPlace{-60, 40};
constexpr float kSecondsBetweenRewards = 0.5f;

// Joins the state and one special reward into the name of a sequence. A ribbon goes before a
// marble, and a marble before event currency: a ready order with both ribbon and marble gives
// "complete_ribbon", a waiting one with neither gives plain "wait".
std::string signOf(const Order& order, Order::Status status)
{
    if (status == Order::NOT_AVAILABLE)
        return "none";
    return std::string(status == Order::READY ? "complete" : "wait") + (order.haveRibbonReward()   ? "_ribbon"
                                                                        : order.haveMarbleReward() ? "_coupon"
                                                                        : order.haveEventCurrencyReward()
                                                                            ? "_theme_gacha"
                                                                            : "");
}

// The highest rank wins the balloon. Ranks are compared only with each other, so a new kind needs
// its place among them, above 0.
struct RewardIcon
{
    int rank = 0; ///< 0: a kind that has none
    std::string code = {};
};

RewardIcon iconOf(const Reward& reward)
{
    const EventMgr* events = EventMgr::instance();
    if (reward.type == "EVENT_SHARE_DATA") {
        const std::string file = IconUtil::getEventShareData(static_cast<int>(reward.id), nullptr, false);
        // Cuts the ending off the file name to get the code. Where the ending is missing, find
        // gives npos and the whole name stays.
        return {9, file.substr(0, file.find("_icon.png"))};
    }
    if (isCurrencyReward(reward, CURRENCY_EVENT) && events->getValidOrderBonusEvent())
        return {8, "event_summer_paper_ship"};
    // These two ids have a picture only while the mix event is valid, so the same reward can
    // change its icon when the event starts or ends.
    if (reward.type == "EVENT_CURRENCY" && (reward.id == 2 || reward.id == 3) &&
        events->getValidGachaItemMixEvent())
        return reward.id == 2 ? RewardIcon{7, "mixgahca_item_02"} : RewardIcon{6, "mixgahca_item_03"};
    if (isCurrencyReward(reward, CURRENCY_GEM))
        return {5, "gem"};
    if (reward.type == "RIBON")
        return {4, "ribbon"};
    if (isCurrencyReward(reward, CURRENCY_BLUE_MARBLE))
        return {3, "coupon"};
    if (isCurrencyReward(reward, CURRENCY_COIN))
        return {2, "coin"};
    return isExpReward(reward) ? RewardIcon{1, "star"} : RewardIcon{};
}

void reportGain(const Reward& reward)
{
    const int level = InventoryMgr::instance()->getLevel();
    const auto& report = PlumvexCaller::MONEY_G_ORDER_DELIEVER_OrderDeliever;
    if (reward.type == "EVENT_CURRENCY" && (reward.id == 2 || reward.id == 3) &&
        EventMgr::instance()->getValidGachaItemMixEvent())
        report(level,
               reward.id == 2 ? PlumvexCaller::TAG_EVENT_CURRENCY_B : PlumvexCaller::TAG_EVENT_CURRENCY_C, "",
               "", 0, 0, reward.value,
               GachaItemMixEventMgr::instance()->getItem(static_cast<int>(reward.id)));
    StatisticsMgr::reportGain(report, reward);
}

} // namespace

bool OrderTruck::isMovable()
{
    return EnvMgr::instance()->isEditMode();
}

// The truck's own hit goes first; the separate vehicle counts only while it is parked, and the
// stage may not be there yet.
int OrderTruck::hitAt(Point world)
{
    if (const int hit = MapObject::hitAt(world); hit != kNoHit)
        return hit;
    Truck* truck = Stage::g_stage ? Stage::g_stage->truck() : nullptr;
    return truck && truck->isParked() && truck->isSelected(world) ? kPictureHit : kNoHit;
}

void OrderTruck::onTouched(Touch*)
{
    doRandAni("click");
    // Below level 3 a tap only explains the unlocking, and neither claims nor opens anything.
    if (InventoryMgr::instance()->getLevel() < kBoardLevel)
        return BuildingUnlockInfoUI::showBeside(this);
    // A tap that pays a reward ends here, so the board needs a second tap.
    if (claimReward())
        return;
    checkTouchVoiceCount();
    playTouchVoice();
    Stage::g_stage->openOrderBoardUI();
}

void OrderTruck::onExit()
{
    hideCompleteNotice();
    MapObject::onExit();
}

void OrderTruck::refreshOrders()
{
    OrderMgr* orders = OrderMgr::instance();
    // A reward from the last session waits too, though no truck was seen coming back.
    if (!orders->deliveredOrder().exists()) {
        // The delivered order is gone, so a balloon still hanging would promise something that
        // claimReward no longer finds.
        hideReward();
    } else if (!m_rewardBalloon && (m_deliveryDone || !Order::m_delivering)) {
        // Reached when the truck has come back, or when no delivery is under way. During a drive
        // both conditions fail, and the reward stays hidden until showComplete.
        Order::m_delivering = false;
        showReward(orders->deliveredOrder());
    }

    const std::int64_t now = EnvMgr::instance()->serverNow();
    bool isAnyReady = false;
    // Board slots count from 1, so the first sign shows slot 1 and the ninth slot 9.
    for (int slot = 1; OrderTruckMemo * sign : m_signs) {
        const Order& order = orders->boardOrder(slot++);
        const Order::Status status = order.getStatus();
        sign->play(signOf(order, status));
        isAnyReady |= status == Order::READY;
        // An order with a future start gets a look of its own at that moment: with m_regTime 130
        // and now 100, in 30 seconds.
        if (order.m_regTime > now)
            SimpleTimer::instance()->addTimer(
                this, static_cast<float>(order.m_regTime - now), [this] { refreshOrders(); },
                "refreshOrders");
    }
    if (m_deliveryDone && isAnyReady)
        showCompleteNotice();
    else
        hideCompleteNotice();
    // Without refetching: true would send new requests to the server at every refresh.
    refreshByEvent(false);
}

void OrderTruck::showComplete(int slot)
{
    if (!OrderMgr::isBoardSlot(slot))
        return;
    // Cleared before the checks below, because claimReward refuses while it is set, whether or not
    // this delivery still has a reward.
    Order::m_delivering = false;
    m_deliveryDone = true;
    const Order& delivered = OrderMgr::instance()->deliveredOrder();
    if (!delivered.exists())
        return; // the server has refused it meanwhile
    if (slot != delivered.m_slot)
        logAssert("Order reward slot error!");
    showReward(delivered);
}

void OrderTruck::showReward(const Order& order)
{
    // An existing balloon is kept, so repeated refreshes don't stack a second one on it.
    if (!EnvMgr::instance()->isOwnHome() || m_rewardBalloon)
        return;
    hideCompleteNotice();
    m_rewardBalloon = ObjectBalloon::createFromUIFile<OrderReward>("order_reward_fix");
    if (!m_rewardBalloon) {
        ScreenLog::instance()->trace("OrderReward fault.");
        return;
    }
    m_rewardBalloon->setPosition(kBalloonPlace);
    addChild(m_rewardBalloon, 1);
    const std::string code = getRewardItemCode(order);
    // Without a code there is no picture to choose, so the balloon just opens.
    code.empty() ? m_rewardBalloon->open() : m_rewardBalloon->play(code);
}

void OrderTruck::hideReward()
{
    if (const auto balloon = std::exchange(m_rewardBalloon, nullptr))
        balloon->removeFromParent();
}

void OrderTruck::showCompleteNotice()
{
    // Check mark and reward balloon hang at the same place, so the mark gives way to the reward,
    // and it is also taken down during a drive.
    if (!EnvMgr::instance()->isOwnHome() || m_rewardBalloon || Order::m_delivering)
        return hideCompleteNotice();
    if (m_completeNotice)
        return;
    if ((m_completeNotice = ResidentReward::over(this, kBalloonPlace, "m_completeNotice is nullptr.")))
        m_completeNotice->playByImageName("check.png");
}

void OrderTruck::hideCompleteNotice()
{
    if (const auto notice = std::exchange(m_completeNotice, nullptr))
        notice->removeFromParent();
}

// Coin, gem and experience have ranks 2, 5 and 1, so together they give "gem". On equal ranks the
// earlier reward stays.
std::string OrderTruck::getRewardItemCode(const Order& order)
{
    RewardIcon best;
    for (const Reward& reward : order.m_rewards) {
        const RewardIcon icon = iconOf(reward);
        // The search ends here and keeps the best so far: coin, unknown kind, gem gives "coin".
        if (icon.rank == 0)
            break;
        if (icon.rank > best.rank)
            best = icon;
    }
    return best.code;
}

bool OrderTruck::claimReward()
{
    OrderMgr* orders = OrderMgr::instance();
    if (Order::m_delivering || !orders->deliveredOrder().exists())
        return false;
    // Taken and reported first: a new level refreshes the truck, and asks for what that level opens.
    const Order delivered = orders->takeDeliveredOrder();
    Comm::instance()->rewardOrders({delivered.m_slot});
    hideReward();
    // Spreads the rewards out in time: three that are given start at 0, 0.5 and 1 second. One that
    // is skipped takes up no time.
    float wait = 0;
    for (const Reward& reward : delivered.m_rewards) {
        if (!isStillGiven(reward))
            continue;
        payOut(reward, wait);
        reportGain(reward);
        wait += kSecondsBetweenRewards;
    }
    AdjustCaller::instance()->sendGameEvent(AdjustCaller::TRUCK_REWARD);
    SoundMgr::instance()->playEff("order_reward_gain.mp3", toWorld({}));
    refreshOrders();
    return true;
}

void OrderTruck::payOut(const Reward& reward, float wait)
{
    const int id = static_cast<int>(reward.id);
    // Only a ribbon whose object is known is counted here. A ribbon without one takes the same
    // path as the other rewards.
    Object* mastered = reward.type == "RIBON" ? DataMgr::instance()->getObject(id) : nullptr;
    if (!mastered)
        return award(reward, {.from = mapLayer()->getObjectPosOnLayer(this), .wait = wait});
    // The count goes up before the ribbon window opens.
    mastered->ribbonCount += reward.value;
    Stage::g_stage->openMasteryRibbonUI(id, reward.value);
}

// With refetch false it only repaints the balloon and follows the events; with true it first asks
// for the board's orders, and at home for the delivered reward as well.
void OrderTruck::refreshByEvent(bool refetch)
{
    const Order& delivered = OrderMgr::instance()->deliveredOrder();
    if (refetch) {
        requestBoardOrders(InventoryMgr::instance()->getLevel());
        if (EnvMgr::instance()->isOwnHome() && delivered.exists())
            Comm::instance()->getDeliveredReward({delivered.m_slot});
    }
    // Which icon is best depends on the events that are valid now, so an open balloon needs its
    // code worked out again.
    if (const std::string code = m_rewardBalloon ? getRewardItemCode(delivered) : ""; !code.empty())
        m_rewardBalloon->play(code);

    const EventMgr* events = EventMgr::instance();
    const std::pair<const EventInfo*, const char*> changing[] = {
        {events->getRefreshNeedGachaItemMixEvent(), "OrderTruckMixGachaEvent"},
        {events->getRefreshNeedOrderRewardEvent(), "OrderTruckOrderRewardEvent"},
        {events->getRefreshOrderBonusEvent(), "OrderTruckOrderBonusEvent"}};
    // Each event has its own timer name, and its callback comes back here with refetch set.
    for (const auto& [event, timer] : changing)
        followEvent(
            this, event, timer, [this] { refreshByEvent(true); }, 1);
}
