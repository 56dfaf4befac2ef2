// Presents the reward for all welcome missions.
#pragma once

#include "Toolkit/UILayerModal.h"
#include "engine/Log.h"

class WelcomeMissionBonusShowUI : public UILayerModal
{
public:
    static Ref<WelcomeMissionBonusShowUI> createFromUIFile()
    {
        return PENDING("welcome missions: WelcomeMissionBonusShowUI"), nullptr;
    }
};
