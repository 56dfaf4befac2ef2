// The achievements, and their rewards.
#pragma once

#include "Toolkit/UILayerModal.h"
#include "engine/Log.h"

class AchieveUI : public UILayerModal
{
public:
    static Ref<AchieveUI> createFromUIFile() { return PENDING("missions: AchieveUI"), nullptr; }
};
