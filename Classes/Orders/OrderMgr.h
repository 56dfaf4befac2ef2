// The orders of the farm that is shown: on the board, of walking visitors, and of the train. Replies write
// the records; the stage's timers and the screens have it bring visitors and train in, and send them off.
#pragma once

#include "Base/Singleton.h"
#include "Orders/Order.h"
#include "Orders/OrderMass.h"
#include "Orders/OrderNpc.h"

#include <array>
#include <deque>
#include <span>

class OrderMgr : public Singleton<OrderMgr>
{
public:
    static constexpr int kBoardSlots = 9; ///< numbered from 1
    static constexpr int kFirstNpcSlot = 101;
    static constexpr int kNpcSlots = 3;

    void clear();
    /// Something that is wanted on the board or by the train, for the errand boy to offer.
    std::string getRandomItemCode() const;

    // --- The board -----------------------------------------------------------------------------------------
    static bool isBoardSlot(int slot) { return slot >= 1 && slot <= kBoardSlots; }
    Order& boardOrder(int slot) { return m_orders.at(slot - 1); }
    std::span<Order> boardOrders() { return std::span(m_orders).first(kBoardSlots); }
    /// The one shipped last, until its reward is claimed. It keeps the slot that it came from.
    Order& deliveredOrder() { return m_orders.back(); }
    int getActiveOrderCount() const;
    /// These add the bonuses of running events to the delivered order.
    void applyOrderEvent();
    void applyOrderProductEvent(int itemId);
    void addToBonusRewardCount();

    /// The delivered order has just left, with these of its goods bought for gems.
    void noteShipment(const PriceList& bought);
    /// The server answers them in their order, and may be late: these two are about the oldest that waits.
    void confirmShipment();
    /// What came from the stock goes back there. True when the truck has that order still.
    bool takeBackShipment();
    /// For paying it out.
    Order takeDeliveredOrder();
    /// The server has refused that. Ribbons are taken back here, since no request would bring their count.
    void takeBackClaim();
    /// The server adds it to its replies unasked; one that was on its way must not bring it back.
    bool wasClaimed(std::int64_t id) const { return id > 0 && id == m_lastClaimed; }
    /// After a refusal, whatever the server sends holds.
    void forgetDeeds();

    // --- Visitors ------------------------------------------------------------------------------------------
    /// Null for a slot outside 101 to 103.
    OrderNpc* npcOrder(int slot);
    /// Puts those who are due on the map; only one at a time walks in.
    void startOrderNpcs();
    bool isAllOrderNpcStarted() const;
    bool isGetNpcOrderNecessary() const;
    /// These send him off and tell the server. Goods and rewards are the caller's business.
    void deliverOrderNpc(int slot);
    void deliverOrderNpcCost(int slot);
    void deleteOrderNpc(int slot);
    void waitOrderNpc(int slot);
    /// Adds the bonus to the slot's record, and to the order if that is a copy.
    void applyNPCOrderEvent(OrderNpc& order, int itemId);

    // --- The train -----------------------------------------------------------------------------------------
    void startOrderMass();
    /// It leaves full, or as it is. Only at home is the server told.
    void deliverOrderMass();
    void deleteOrderMass();
    /// Ends the player's own order when its time is over, and asks for the next.
    void checkOrderMass();
    void applyMassOrderEvent(std::vector<Reward>& rewards, int itemId) const;

    std::array<Order, kBoardSlots + 1> m_orders;
    std::array<OrderNpc, kNpcSlots> m_orderNpcs;
    OrderMass m_orderMass;
    Ref<Train> m_leavingTrain;

    /// Whether the first of them have arrived since the player's own farm was loaded.
    static inline bool& g_orderNpcStarted = classWide(false);
    static inline bool& g_orderMassStarted = classWide(false);

private:
    struct Shipment
    {
        std::int64_t id;
        PriceList fromStock;
    };

    /// Whether he has to walk.
    bool bringIn(int index);
    bool sendOff(int slot, void (NPC::*leave)());
    void driveOut(bool isFull);
    void forgetTrain();

    std::int64_t m_lastClaimed = 0;
    std::int64_t m_lastEnded = 0; ///< train
    std::deque<Shipment> m_unanswered;
    std::vector<Reward> m_claimedRewards;
};
