// The order of the train, with its boxes.
#pragma once

#include "engine/Log.h"

// PENDING train orders: OrderMass
class OrderMass
{
public:
    /// Boxes that wait for a friend's help, and those that have had it.
    int getHelpCount() const { return PENDING("train orders: OrderMass::getHelpCount"), 0; }
    int getHelpedCount() const { return PENDING("train orders: OrderMass::getHelpedCount"), 0; }
};
