// The deed on which a new player names his farm.
#pragma once

#include "Toolkit/UILayerModal.h"
#include "engine/Log.h"

class FarmNameUIContract : public UILayerModal
{
public:
    static Ref<FarmNameUIContract> createFromUIFile()
    {
        return PENDING("profile: FarmNameUIContract"), nullptr;
    }
    void showUnavailable() { PENDING("profile: FarmNameUIContract::showUnavailable"); }
    void animatedClose() { PENDING("profile: FarmNameUIContract::animatedClose"); }
};
