// Where the player chooses his portrait.
#pragma once

#include "Toolkit/UILayerModal.h"
#include "engine/Log.h"

class PortraitEditUI : public UILayerModal
{
public:
    static Ref<PortraitEditUI> createFromUIFile()
    {
        return PENDING("portrait choice: PortraitEditUI"), nullptr;
    }
};
