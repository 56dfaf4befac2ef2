// What the next train will ask for.
#pragma once

#include "Toolkit/UILayerModal.h"
#include "engine/Log.h"

class MassOrderPreview : public UILayerModal
{
public:
    static Ref<MassOrderPreview> createFromUIFile()
    {
        return PENDING("train orders: MassOrderPreview"), nullptr;
    }
};
