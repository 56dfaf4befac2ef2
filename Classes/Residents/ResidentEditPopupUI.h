// One resident: his level, what he brings, and the buttons that move him in or out.
#pragma once

#include "Toolkit/UILayerModal.h"
#include "engine/Log.h"

class ResidentEditPopupUI : public UILayerModal
{
public:
    static Ref<ResidentEditPopupUI> createFromUIFile(bool /*viewOnly*/)
    {
        return PENDING("residents: ResidentEditPopupUI"), nullptr;
    }

    int m_residentId = 0;
};
