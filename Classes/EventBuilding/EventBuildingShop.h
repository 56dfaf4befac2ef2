// Sells for the currency that the event's building earns.
#pragma once

#include "Toolkit/UILayerModal.h"
#include "engine/Log.h"

class EventBuildingShop : public UILayerModal
{
public:
    static Ref<EventBuildingShop> createFromUIFile()
    {
        return PENDING("event building: EventBuildingShop"), nullptr;
    }
};
