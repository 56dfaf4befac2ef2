// The missions that earn the currency of the limited shop.
#pragma once

#include "Toolkit/UILayerModal.h"
#include "engine/Log.h"

class LimitedShopEventMissionUI : public UILayerModal
{
public:
    static Ref<LimitedShopEventMissionUI> createFromUIFile()
    {
        return PENDING("event shops: LimitedShopEventMissionUI"), nullptr;
    }
};
