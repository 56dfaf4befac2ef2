// One worker of the event's building, with the buttons that hire, change or release him.
#pragma once

#include "Toolkit/UILayerModal.h"
#include "engine/Log.h"

class EventBuilding;

class EventBuildingEditPopupUI : public UILayerModal
{
public:
    static Ref<EventBuildingEditPopupUI> createFromUIFile(bool /*viewOnly*/)
    {
        return PENDING("event building: EventBuildingEditPopupUI"), nullptr;
    }

    int m_residentId = 0;
    EventBuilding* m_building = nullptr;
    bool m_isViewOnly = false; ///< a building with a queue keeps its workers
};
