// The page of the fish book that a new fish opens. It only shows: what a full book brings is booked with the
// catch, by TsuriSpot.
#pragma once

#include "Toolkit/UILayerModal.h"
#include "engine/Log.h"

#include <functional>

class TsuriSpotResultCollection : public UILayerModal
{
public:
    static Ref<TsuriSpotResultCollection> createFromUIFile(int /*fishId*/, bool /*isNew*/)
    {
        return PENDING("fishing: TsuriSpotResultCollection"), nullptr;
    }
    void setCloseSelector(std::function<void()> /*closed*/) {}
};
