// Takes a shipped order to town, and comes back with its reward.
#pragma once

#include "Map/Actor.h"
#include "engine/Log.h"

class Truck : public Actor
{
public:
    void deliver(int /*slot*/, float /*wait*/) { PENDING("orders: Truck::deliver"); }
};
