// The residents who could work in the event's building.
#pragma once

#include "Buildings/WorkerCollectionUI.h"
#include "engine/Log.h"

class EventBuildingCollectionUI : public WorkerCollectionUI
{
public:
    static Ref<EventBuildingCollectionUI> createFromUIFile()
    {
        return PENDING("event building: EventBuildingCollectionUI"), nullptr;
    }
};
