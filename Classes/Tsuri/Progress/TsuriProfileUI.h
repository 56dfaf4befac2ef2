// What the player has caught so far, and with which rod.
#pragma once

#include "Toolkit/UILayerModal.h"
#include "engine/Log.h"

// PENDING fishing: TsuriProfileUI
class TsuriProfileUI : public UILayerModal
{
public:
    static Ref<TsuriProfileUI> createFromUIFile() { return PENDING("fishing: TsuriProfileUI"), nullptr; }
};
