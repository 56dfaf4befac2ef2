// Edits the name of the farm.
#pragma once

#include "Toolkit/UILayerModal.h"
#include "engine/Log.h"

class FarmNameUI : public UILayerModal
{
public:
    static Ref<FarmNameUI> createFromUIFile() { return PENDING("profile: FarmNameUI"), nullptr; }
    void showUnavailable() { PENDING("profile: FarmNameUI::showUnavailable"); }
};
