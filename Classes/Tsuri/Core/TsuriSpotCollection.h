// The fish book of a spot.
#pragma once

#include "Toolkit/UILayerModal.h"
#include "engine/Log.h"

class TsuriSpotCollection : public UILayerModal
{
public:
    static Ref<TsuriSpotCollection> createFromUIFile(int /*spotId*/)
    {
        return PENDING("fishing: TsuriSpotCollection"), nullptr;
    }
};
