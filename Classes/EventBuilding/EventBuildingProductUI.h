// The popup around the event's building.
#pragma once

#include "Buildings/WorkerProductUI.h"

// PENDING event building: EventBuildingProductUI
class EventBuildingProductUI : public WorkerProductUI
{
};
