// The train that comes to the station with a large order.
#pragma once

#include "Map/Actor.h"
#include "engine/Log.h"

// PENDING train orders: Train, and its UI file "trailer"
class Train : public Actor
{
public:
    /// At the station.
    bool isWaiting() const { return PENDING("train orders: Train::isWaiting"), false; }
    /// Takes away the popup with the friends who have helped.
    void hideHelperUI() { PENDING("train orders: Train::hideHelperUI"); }
};
