// One worker of the event's building, with the buttons that hire, change or release him.
#pragma once

#include "Buildings/WorkerEditPopupUI.h"
#include "engine/Log.h"

class EventBuildingEditPopupUI : public WorkerEditPopupUI
{
public:
    static Ref<EventBuildingEditPopupUI> createFromUIFile(bool /*viewOnly*/)
    {
        return PENDING("event building: EventBuildingEditPopupUI"), nullptr;
    }
};
