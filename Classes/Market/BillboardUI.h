// The newspaper with what other players offer.
#pragma once

#include "Toolkit/UILayerModal.h"
#include "engine/Log.h"

class BillboardUI : public UILayerModal
{
public:
    static Ref<BillboardUI> createFromUIFile() { return PENDING("market: BillboardUI"), nullptr; }
};
