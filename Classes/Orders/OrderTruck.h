// Where the goods of the order board are loaded, and their reward is collected.
#pragma once

#include "MapObjects/MapObject.h"
#include "engine/Log.h"

class OrderTruck : public MapObject
{
public:
    Kind kind() const override { return Kind::OrderTruck; }
    // PENDING orders: OrderTruck::onTouched opens the board
    void onTouched(Touch*) override
    {
        bounce();
        playTouchSound();
    }

    void showComplete(int /*slot*/) { PENDING("orders: OrderTruck::showComplete"); }
    void hideCompleteNotice() { PENDING("orders: OrderTruck::hideCompleteNotice"); }
    void claimReward() { PENDING("orders: OrderTruck::claimReward"); }

    bool m_isComplete = false; ///< a reward waits
};
