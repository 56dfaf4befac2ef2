// The places of the house, and who lives in each.
#pragma once

#include "Toolkit/UILayerModal.h"
#include "engine/Log.h"

class ResidentEditUI : public UILayerModal
{
public:
    static Ref<ResidentEditUI> createFromUIFile() { return PENDING("residents: ResidentEditUI"), nullptr; }
    void activateIndicator(int /*index*/) { PENDING("residents: ResidentEditUI::activateIndicator"); }
    void deactivateIndicator() { PENDING("residents: ResidentEditUI::deactivateIndicator"); }
};
