// The residents who could work in the event's building.
#pragma once

#include "Toolkit/UILayerModal.h"
#include "engine/Log.h"

class EventBuilding;

class EventBuildingCollectionUI : public UILayerModal
{
public:
    static Ref<EventBuildingCollectionUI> createFromUIFile()
    {
        return PENDING("event building: EventBuildingCollectionUI"), nullptr;
    }

    int m_replacedId = 0; ///< of the resident who makes room; 0 for an empty place
    EventBuilding* m_building = nullptr;
};
