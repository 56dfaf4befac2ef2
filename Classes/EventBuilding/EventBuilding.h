// The building that comes and goes with its event, and pays in the event's currency.
#pragma once

#include "Buildings/WorkerBuilding.h"
#include "engine/Log.h"

// PENDING event building: EventBuilding
class EventBuilding : public WorkerBuilding
{
public:
    Kind kind() const override { return Kind::EventBuilding; }
    void onTouched(Touch*) override { bounce(); }
    void beginEnd(bool /*begins*/) { PENDING("event building: EventBuilding::beginEnd"); }
    void moveCamera(float /*seconds*/) { PENDING("event building: EventBuilding::moveCamera"); }
};
