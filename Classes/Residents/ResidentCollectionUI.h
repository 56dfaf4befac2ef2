// The player's residents, of whom he chooses one for a place of the house.
#pragma once

#include "Toolkit/UILayerModal.h"
#include "engine/Log.h"

class ResidentCollectionUI : public UILayerModal
{
public:
    static Ref<ResidentCollectionUI> createFromUIFile()
    {
        return PENDING("residents: ResidentCollectionUI"), nullptr;
    }
    void activateIndicator(int /*index*/) { PENDING("residents: ResidentCollectionUI::activateIndicator"); }
    void deactivateIndicator() { PENDING("residents: ResidentCollectionUI::deactivateIndicator"); }

    int m_slot = 0;
};
