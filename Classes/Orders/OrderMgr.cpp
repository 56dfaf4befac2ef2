/*
 * Keeps the orders of the board, of the visitors and of the train, and moves each from arrival to
 * departure. A board order is shipped by way of deliveredOrder(), the last entry of m_orders,
 * where event bonuses are added before takeDeliveredOrder() empties it; shipments wait in
 * m_unanswered until the server confirms or refuses them. Visitors enter through bringIn() and
 * leave through sendOff(). The train enters in startOrderMass() and leaves through driveOut(),
 * which must run before forgetTrain() because that drops the pointer and the times.
 */
#include "Orders/OrderMgr.h"

#include "Base/EnvMgr.h"
#include "Base/ScreenLog.h"
#include "Comm/Comm.h"
#include "Data/DataMgr.h"
#include "Data/Experience.h"
#include "Data/Object.h"
#include "Events/BonusEvents.h"
#include "Events/EventMgr.h"
#include "Farm/Stage.h"
#include "Farm/farmMap.h"
#include "Inventory/InventoryMgr.h"
#include "Inventory/Payment.h"
#include "Map/MapLayer.h"
#include "MiniEvents/BingoEventMgr.h"
#include "Orders/orderRequests.h"
#include "Shops/LimitedShopMissionMgr.h"
#include "engine/Clock.h"

#include <algorithm>

namespace {

constexpr int kSeenArrivingSeconds = 31; // whoever has been due for so long stands there already
constexpr int kSeenLeavingSeconds = 4;
constexpr int kVisitorsPauseSeconds = 9;
constexpr int kLastDetour = 3;
constexpr int kLogWarning = 4;
constexpr const char* kAnyItem = "wheat";

std::int64_t now()
{
    return EnvMgr::instance()->serverNow();
}

// A number of 0 adds nothing to the name: "via" with 2 asks for "npc_order_via2", "out" alone for
// "npc_order_out". Without a map the point is a default one.
Point visitorPoint(const std::string& name, int number = 0)
{
    const MapLayer* map = farmMap();
    return map ? map->getNPCOrderPoint("npc_order_" + name + (number ? std::to_string(number) : ""))
               : Point();
}

Point railPoint(MapLayer::MASS_ORDER_PT_TYPE type)
{
    return farmMap() ? farmMap()->getMassOrderPoint(type) : Point();
}

bool standsInTheWay(const OrderNpc& order)
{
    return order.m_npcActor && !order.m_isClosed;
}

bool hasProductBonus(std::string_view orderKind, int itemId)
{
    const EventMgr* events = EventMgr::instance();
    return events->getValidProductBonusEvent() && events->isProductBonusItem(orderKind, itemId);
}

void addProductBonus(std::vector<Reward>& rewards, std::string_view orderKind, int itemId)
{
    // Runs over a copy, because push_back may move the vector's storage and the new bonuses must
    // not earn bonuses themselves.
    for (Reward reward : std::vector(rewards)) {
        if (reward.isBonus || !(isExpReward(reward) || isCurrencyReward(reward, CURRENCY_COIN)))
            continue;
        const auto plain = static_cast<float>(reward.value);
        const float value = EventMgr::instance()->getProductEventValue(orderKind, plain, itemId);
        // For "ORDER_NPC" the event's value includes the plain amount, so 50 for a plain 40 leaves
        // a bonus of 10. For the other kinds the value is taken as the bonus itself. The cast
        // drops fractions.
        reward.value = static_cast<int>(orderKind == "ORDER_NPC" ? value - plain : value);
        reward.isBonus = true;
        rewards.push_back(reward);
    }
}

} // namespace

void OrderMgr::clear()
{
    for (Order& order : m_orders)
        order.reset();
    Order::m_delivering = false;
    forgetDeeds();
    m_unanswered.clear();
    m_claimedRewards.clear();
    for (OrderNpc& order : m_orderNpcs)
        if (order.m_npcActor)
            order.reset();
    m_orderMass.resetItems();
    // The train is taken off its parent while m_train still points to it; forgetTrain() clears
    // that pointer.
    if (m_orderMass.m_train)
        m_orderMass.m_train->removeFromParent();
    forgetTrain();
    m_leavingTrain = nullptr;
}

std::string OrderMgr::getRandomItemCode() const
{
    std::string code;
    // One draw decides between board and train, with no second try at the other. If the chosen
    // side yields no code, the fallback is kAnyItem. From a board order only the first of its
    // goods is considered.
    if (engine::Random::below(2) == 0) {
        const int count = getActiveOrderCount();
        if (const Order& order = m_orders[engine::Random::below(count)]; count > 0 && !order.m_items.empty())
            code = order.m_items.front().m_itemCode;
    } else if (m_orderMass.m_boxCount > 0) {
        code = m_orderMass.m_boxes[engine::Random::below(m_orderMass.m_boxCount)].m_itemCode;
    }
    return code.empty() ? kAnyItem : code;
}

int OrderMgr::getActiveOrderCount() const
{
    // The span leaves out the tenth entry, which is the delivered order and not on the board.
    return static_cast<int>(std::ranges::count_if(std::span(m_orders).first(kBoardSlots), &Order::exists));
}

void OrderMgr::applyOrderEvent()
{
    Order& order = deliveredOrder();
    if (!order.exists())
        return;
    // The event numbers what it raises as the rewards do: experience, coins, marbles.
    for (const auto& [type, id] : {std::pair<const char*, int>{"ETC", EXPERIENCE_FARM},
                                   {"CURRENCY", CURRENCY_COIN},
                                   {"CURRENCY", CURRENCY_BLUE_MARBLE}}) {
        const float rate = EventMgr::instance()->getRewardUpEventRate(REWARD_UP_ORDER, id);
        int extra = 0;
        // The fraction is cut after each reward, not once at the end: at a rate of 1.5, two
        // rewards of 5 coins give 2, then 2.5 + 2 cut to 4, where the sum would be 5.
        for (const Reward& reward : order.m_rewards)
            if (rate > 1 && reward.type == type && reward.id == id)
                extra = static_cast<int>((rate - 1) * static_cast<float>(reward.value) +
                                         static_cast<float>(extra));
        // A new entry is pushed only when the order did not add the extra to a bonus it has
        // already. This comes after the loop over the rewards, which a push could invalidate.
        if (extra > 0 && !order.addToBonusRewardCount(type, id, extra))
            order.m_rewards.push_back({.type = type, .id = id, .value = extra, .isBonus = true});
    }
}

void OrderMgr::applyOrderProductEvent(int itemId)
{
    if (!deliveredOrder().exists() || !hasProductBonus("ORDER", itemId))
        return;
    addProductBonus(deliveredOrder().m_rewards, "ORDER", itemId);
    addToBonusRewardCount();
}

void OrderMgr::addToBonusRewardCount()
{
    const EventMgr* events = EventMgr::instance();
    // Merging happens only while both a review event and a product bonus event are valid;
    // otherwise the single bonuses stay as separate entries.
    if (!events->getValidReviewEvent() || !events->getValidProductBonusEvent())
        return;
    Order& order = deliveredOrder();
    // The total with bonuses less the total without them is the bonus alone. Both sums must be
    // taken before the entries are erased: coin bonuses of 6 and 4 become one entry of 10.
    const int coins = order.getTotalCoin(true) - order.getTotalCoin(false);
    const int exp = order.getTotalExp(true) - order.getTotalExp(false);
    std::erase_if(order.m_rewards, [](const Reward& reward) {
        return reward.isBonus && (isExpReward(reward) || isCurrencyReward(reward, CURRENCY_COIN));
    });
    if (coins > 0)
        order.m_rewards.push_back({.type = "CURRENCY", .id = CURRENCY_COIN, .value = coins, .isBonus = true});
    if (exp > 0)
        order.m_rewards.push_back({.type = "ETC", .id = EXPERIENCE_FARM, .value = exp, .isBonus = true});
}

void OrderMgr::noteShipment(const PriceList& bought)
{
    // Bought goods are entered as negative amounts beside the full price. If 10 are needed and 3
    // were bought, the entries 10 and -3 put 7 back into the stock after a refusal. The order must
    // still be in deliveredOrder() when this is called.
    PriceList fromStock = deliveredOrder().prices();
    for (const ObjectPrice& goods : bought)
        fromStock.push_back(payment::items(goods.id, -goods.value));
    m_unanswered.push_back({deliveredOrder().m_serverActionId, fromStock});
}

void OrderMgr::confirmShipment()
{
    if (!m_unanswered.empty())
        m_unanswered.pop_front();
}

bool OrderMgr::takeBackShipment()
{
    if (m_unanswered.empty())
        return false;
    const Shipment refused = m_unanswered.front();
    m_unanswered.pop_front();
    // A later order may have taken the place since, or the reward may have been claimed; then only
    // the goods go back and the present delivered order is left alone.
    const bool isOnTruck = deliveredOrder().m_serverActionId == refused.id;
    if (isOnTruck)
        deliveredOrder().reset();
    for (const ObjectPrice& goods : refused.fromStock)
        InventoryMgr::instance()->increaseCount(goods.id, goods.value);
    return isOnTruck;
}

Order OrderMgr::takeDeliveredOrder()
{
    // The id and the rewards are saved before the exchange empties the slot: wasClaimed() needs
    // the one, takeBackClaim() the other.
    m_lastClaimed = deliveredOrder().m_serverActionId;
    m_claimedRewards = deliveredOrder().m_rewards;
    return std::exchange(deliveredOrder(), {});
}

void OrderMgr::takeBackClaim()
{
    // The exchange empties the list, so a second call takes nothing more. The count stops at 0:
    // taking 3 from a count of 1 leaves 0.
    for (const Reward& reward : std::exchange(m_claimedRewards, {}))
        if (Object* kind = reward.type == "RIBON"
                               ? DataMgr::instance()->getObject(static_cast<int>(reward.id))
                               : nullptr)
            kind->ribbonCount = std::max(kind->ribbonCount - reward.value, 0);
}

void OrderMgr::forgetDeeds()
{
    // With 0 here, wasClaimed() is false for any id, since it accepts only ids above 0.
    m_lastClaimed = 0;
    for (Order& order : boardOrders())
        order.m_isDeleting = false;
}

OrderNpc* OrderMgr::npcOrder(int slot)
{
    return slot >= kFirstNpcSlot && slot < kFirstNpcSlot + kNpcSlots ? &m_orderNpcs[slot - kFirstNpcSlot]
                                                                     : nullptr;
}

void OrderMgr::startOrderNpcs()
{
    // bringIn() is tested last because it acts: it runs only for an order that is due and not
    // started. When it returns true somebody is walking in, and the rest wait for another call;
    // those placed at once or unable to come do not stop the loop.
    for (int index = 0; index < kNpcSlots; ++index)
        if (const OrderNpc& order = m_orderNpcs[index];
            !order.m_isStarted && order.m_regTime <= now() && bringIn(index))
            return;
}

bool OrderMgr::bringIn(int index)
{
    OrderNpc& order = m_orderNpcs[index];
    if (const Ref<NPC> earlier = std::exchange(order.m_npcActor, nullptr)) {
        logAssert("NPC allocation error.");
        earlier->removeFromParent();
    }
    if (order.exists() && order.m_from.empty())
        logAssert("NPC setting error.");
    const bool canCome = Stage::g_stage && !order.m_from.empty() && !order.m_items.empty();
    NPC* visitor = canCome ? Stage::g_stage->addNpc(order.m_from, {}) : nullptr;
    // One who cannot come must not keep the next three away.
    order.m_isStarted = true;
    order.m_isClosed = !visitor;
    if (!visitor)
        return false;
    order.m_npcActor = visitor;
    // The visitor keeps a pointer into m_orderNpcs, whose elements stay at their addresses when a
    // record is overwritten.
    visitor->m_order = &order;

    const Point place = visitorPoint("end", index + 1);
    visitor->addIdlePoint(place);
    // At 31 seconds or more he is put in his place at once and false lets the next one start; at
    // 30 he still walks in.
    if (now() - order.m_regTime >= kSeenArrivingSeconds) {
        visitor->setPosition(place);
        visitor->idle();
        return false;
    }
    visitor->setPosition(visitorPoint("start"));
    // The way in leads past the higher places, so a visitor standing at one of them calls for the
    // detour. For the last place the span is empty and he goes straight.
    if (std::ranges::any_of(std::span(m_orderNpcs).subspan(index + 1), standsInTheWay))
        visitor->addMovePoint(visitorPoint("via", index + 1));
    visitor->addMovePoint(place);
    visitor->come();
    return true;
}

bool OrderMgr::isAllOrderNpcStarted() const
{
    return std::ranges::all_of(m_orderNpcs, &OrderNpc::m_isStarted);
}

bool OrderMgr::isGetNpcOrderNecessary() const
{
    return std::ranges::all_of(m_orderNpcs, [](const OrderNpc& order) {
        // The wait counts from each order's m_regTime, not from the departure, and must be longer
        // than 9 seconds; all three orders have to be closed as well.
        return order.m_isClosed && now() - order.m_regTime > kVisitorsPauseSeconds;
    });
}

void OrderMgr::deliverOrderNpc(int slot)
{
    // The server hears of it only if a visitor was there to send off. sendOff() clears the actor,
    // so a repeated call for the same visitor sends nothing.
    if (sendOff(slot, &NPC::reward))
        Comm::instance()->shipNpcOrders({slot});
}

void OrderMgr::deliverOrderNpcCost(int slot)
{
    if (sendOff(slot, &NPC::reward))
        Comm::instance()->shipNpcOrdersCost({slot});
}

void OrderMgr::deleteOrderNpc(int slot)
{
    if (sendOff(slot, &NPC::giveup))
        Comm::instance()->deleteNpcOrders({slot});
}

bool OrderMgr::sendOff(int slot, void (NPC::*leave)())
{
    OrderNpc* order = npcOrder(slot);
    if (!order || !order->m_npcActor)
        return false;
    NPC& visitor = *order->m_npcActor;
    const int index = slot - kFirstNpcSlot;
    visitor.addMovePoint(visitorPoint("end", index + 1));
    // The way out leads past the lower places. With slot 101 occupied, the visitor of slot 102
    // passes "via1", then "via3" and "out"; for slot 101 the span is empty and no "via0" is asked
    // for.
    if (std::ranges::any_of(std::span(m_orderNpcs).first(index), standsInTheWay))
        visitor.addMovePoint(visitorPoint("via", index));
    visitor.addMovePoint(visitorPoint("via", kLastDetour));
    visitor.addMovePoint(visitorPoint("out"));
    (visitor.*leave)();
    // Comes after the last use of the visitor, as this gives up the order's hold on him. Closed
    // and without an actor, the order no longer blocks anyone's way.
    order->m_npcActor = nullptr;
    order->m_isClosed = true;
    return true;
}

void OrderMgr::waitOrderNpc(int slot)
{
    if (const OrderNpc* order = npcOrder(slot); order && order->m_npcActor)
        order->m_npcActor->wait();
}

void OrderMgr::applyNPCOrderEvent(OrderNpc& order, int itemId)
{
    const auto held = std::ranges::find(m_orderNpcs, order.m_slot, &OrderNpc::m_slot);
    if (held == m_orderNpcs.end() || !hasProductBonus("ORDER_NPC", itemId))
        return;
    // The slot's own record gets the bonus and the given order then takes over its whole list, so
    // a copy and the record end up alike.
    addProductBonus(held->m_rewards, "ORDER_NPC", itemId);
    order.m_rewards = held->m_rewards;
}

void OrderMgr::startOrderMass()
{
    if (m_orderMass.m_regTime > now() || m_orderMass.m_train)
        return;
    Train* train = Stage::g_stage ? Stage::g_stage->addTrain() : nullptr;
    if (!train)
        return;
    m_orderMass.m_train = train; // one that stands there at once looks for its helpers and its balloon
    const Point stop = railPoint(MapLayer::MASS_ORDER_END);
    train->addIdlePoint(stop);
    // Up to 30 seconds after its arrival the train is seen driving in; from 31 on it is placed at
    // the stop.
    if (now() - m_orderMass.m_regTime < kSeenArrivingSeconds) {
        train->setPosition(railPoint(MapLayer::MASS_ORDER_START));
        train->addMovePoint(stop);
        train->come();
    } else {
        train->setPosition(stop);
        train->idle();
    }
}

void OrderMgr::deliverOrderMass()
{
    ScreenLog::instance()->trace("OrderMgr::deliverOrderMass");
    if (!m_orderMass.m_train) {
        ScreenLog::instance()->trace("m_train is nullptr. check may be necessary.");
        return;
    }
    // Must be read before forgetTrain() sets m_limitTime to 0, as the mission checks below depend
    // on it.
    const std::int64_t remaining = m_orderMass.m_limitTime - now();
    driveOut(true);
    forgetTrain();
    if (EnvMgr::instance()->isOwnHome()) {
        Comm::instance()->deliverOrderMass();
        if (remaining >= DataMgr::factors().eventBingoRemainTimeSec)
            BingoEventMgr::instance()->setMissionCount("ORDER_MASS_DELIVER_REMAIN_TIME_COUNT", 1);
        LimitedShopMissionMgr::instance()->onOrderMass(remaining);
    }
    if (Stage* stage = Stage::g_stage) {
        stage->showTrainCompleteEffect();
        stage->resetTrain();
    }
}

void OrderMgr::deleteOrderMass()
{
    if (!m_orderMass.m_train) {
        ScreenLog::instance()->log(kLogWarning, "m_orderMass.m_train is nullptr.");
        return;
    }
    driveOut(false);
    forgetTrain();
    if (EnvMgr::instance()->isOwnHome())
        Comm::instance()->deleteOrderMass();
    if (Stage::g_stage)
        Stage::g_stage->resetTrain();
}

void OrderMgr::checkOrderMass()
{
    if (!EnvMgr::instance()->isOwnHome())
        return;
    // Emptied on each call at home. The local reference keeps the earlier train alive until it has
    // been hidden below, and driveOut() may fill the member again.
    const Ref<Train> lastTrain = std::exchange(m_leavingTrain, nullptr);
    if (m_orderMass.m_serverActionId == 0)
        return;
    const std::int64_t overdue = now() - m_orderMass.m_limitTime;
    if (overdue < 0) {
        if (lastTrain)
            lastTrain->setVisible(false);
        return;
    }

    // A train 3 seconds overdue is seen driving off; from 4 seconds on it is just hidden.
    if (m_orderMass.m_train && overdue < kSeenLeavingSeconds)
        driveOut(false);
    else if (m_orderMass.m_train)
        m_orderMass.m_train->setVisible(false);
    // The server names the same train again as long as it thinks of another time than the phone.
    const bool isNews =
        std::exchange(m_lastEnded, m_orderMass.m_serverActionId) != m_orderMass.m_serverActionId;
    forgetTrain();
    if (Stage* stage = Stage::g_stage) {
        stage->resetTrain();
        stage->awaitNextTrain(isNews);
    }
}

void OrderMgr::applyMassOrderEvent(std::vector<Reward>& rewards, int itemId) const
{
    if (hasProductBonus("ORDER_MASS", itemId))
        addProductBonus(rewards, "ORDER_MASS", itemId);
}

void OrderMgr::driveOut(bool isFull)
{
    // Needs a train, which the callers check first. The second reference keeps it alive after
    // forgetTrain() has dropped the order's own.
    m_leavingTrain = m_orderMass.m_train;
    m_leavingTrain->addMovePoint(railPoint(MapLayer::MASS_ORDER_OUT));
    m_leavingTrain->go(isFull);
}

void OrderMgr::forgetTrain()
{
    // Boxes, rewards and status stay as they were. An id of 0 marks that there is no order, and a
    // count of 0 keeps getRandomItemCode() away from the old boxes.
    m_orderMass.m_serverActionId = 0;
    m_orderMass.m_regTime = 0;
    m_orderMass.m_limitTime = 0;
    m_orderMass.m_boxCount = 0;
    m_orderMass.m_train = nullptr;
}
