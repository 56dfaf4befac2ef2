// The boxes of the train that waits at the station.
#pragma once

#include "Toolkit/UILayerModal.h"
#include "engine/Log.h"

class MassOrderUI : public UILayerModal
{
public:
    static Ref<MassOrderUI> createFromUIFile() { return PENDING("train orders: MassOrderUI"), nullptr; }
    void completeMassOrder() { PENDING("train orders: MassOrderUI::completeMassOrder"); }
};
