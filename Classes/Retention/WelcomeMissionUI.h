// The missions of a new player's first days.
#pragma once

#include "Toolkit/UILayerModal.h"
#include "engine/Log.h"

class WelcomeMissionUI : public UILayerModal
{
public:
    static Ref<WelcomeMissionUI> createFromUIFile()
    {
        return PENDING("welcome missions: WelcomeMissionUI"), nullptr;
    }
    void setAllComplete() { PENDING("welcome missions: WelcomeMissionUI::setAllComplete"); }
};
