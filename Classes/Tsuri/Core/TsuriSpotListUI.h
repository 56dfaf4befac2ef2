// The spots of one area, with the way into each.
#pragma once

#include "Toolkit/UILayerModal.h"
#include "engine/Log.h"

// PENDING fishing: TsuriSpotListUI
class TsuriSpotListUI : public UILayerModal
{
public:
    static Ref<TsuriSpotListUI> createFromUIFile() { return PENDING("fishing: TsuriSpotListUI"), nullptr; }
    void setAreaId(int /*areaId*/) {}
};
