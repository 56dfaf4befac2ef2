// The train that comes to the station with a large order.
#pragma once

#include "Map/Actor.h"
#include "engine/Log.h"

// PENDING train orders: Train, and its UI file "trailer"
class Train : public Actor
{
public:
    void addMovePoint(const Point&) { PENDING("train orders: Visitor::addMovePoint"); }
    void addIdlePoint(const Point&) { PENDING("train orders: Visitor::addIdlePoint"); }
    void come() { PENDING("train orders: Train::come"); }
    void idle() { PENDING("train orders: Train::idle"); }
    void go(bool /*withEffect*/) { PENDING("train orders: Train::go"); }
    /// At the station.
    bool isWaiting() const { return PENDING("train orders: Train::isWaiting"), false; }
    /// Takes away the popup with the friends who have helped.
    void hideHelperUI() { PENDING("train orders: Train::hideHelperUI"); }
    void startRankingEvent() { PENDING("train orders: Train::startRankingEvent"); }
    void stopRankingEvent() { PENDING("train orders: Train::stopRankingEvent"); }
};
