// Today's missions, and the roulette that they earn.
#pragma once

#include "Toolkit/UILayerModal.h"
#include "engine/Log.h"

class DailyMissionUI : public UILayerModal
{
public:
    static Ref<DailyMissionUI> createFromUIFile() { return PENDING("missions: DailyMissionUI"), nullptr; }
};
