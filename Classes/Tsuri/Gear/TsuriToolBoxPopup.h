// A rod with all that is in its slots.
#pragma once

#include "Toolkit/UILayerModal.h"
#include "engine/Log.h"

class TsuriToolBoxPopup : public UILayerModal
{
public:
    /// With a button that leads to the other rods.
    static Ref<TsuriToolBoxPopup> createToChangeRod(int /*instanceId*/)
    {
        return PENDING("fishing gear: TsuriToolBoxPopup"), nullptr;
    }
};
