// The shop that is there for a short time.
#pragma once

#include "Toolkit/UILayerModal.h"
#include "engine/Log.h"

class LimitedShop : public UILayerModal
{
public:
    static Ref<LimitedShop> createFromUIFile() { return PENDING("event shops: LimitedShop"), nullptr; }
    void showEffect() { PENDING("event shops: LimitedShop::showEffect"); }
};
