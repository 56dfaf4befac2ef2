// Where the goods of the order board are loaded, and their reward is collected. Its slips of paper tell how
// the orders stand; a tap pays what the truck has brought back, or else opens the board.
#pragma once

#include "MapObjects/MapObject.h"
#include "MapObjects/ObjectBalloon.h"
#include "Orders/OrderTruckMemo.h"

class Order;
struct Reward;

/// Shows the best of what the truck has brought.
class OrderReward : public ObjectBalloon
{
};

class OrderTruck : public MapObject
{
public:
    Kind kind() const override { return Kind::OrderTruck; }
    bool isMovable() override;
    void onTouched(Touch* touch) override;
    void onExit() override;

    void refreshOrders();
    /// The truck is back.
    void showComplete(int slot);
    void hideCompleteNotice();
    /// False when no reward waits.
    bool claimReward();
    /// The code of the icon for the best of its rewards; empty when the first is of an unknown kind.
    static std::string getRewardItemCode(const Order& order);

    bool m_deliveryDone = false; ///< from the truck's return until it leaves again

private:
    /// The parked truck counts as well.
    int hitAt(Point world) override;
    void showReward(const Order& order);
    void hideReward();
    void showCompleteNotice();
    void payOut(const Reward& reward, float wait);
    void refreshByEvent(bool refetch);

    Numbered<OrderTruckMemo, 9> m_signs{this, "order_{n}"};
    Ref<OrderReward> m_rewardBalloon;
    Ref<ResidentReward> m_completeNotice;
};
