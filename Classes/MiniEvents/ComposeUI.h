// The laboratory that mixes the item which admits to the raid.
#pragma once

#include "Toolkit/UILayerModal.h"
#include "engine/Log.h"

class ComposeUI : public UILayerModal
{
public:
    static Ref<ComposeUI> createFromUIFile() { return PENDING("raid: ComposeUI"), nullptr; }
    void refreshResultItem() { PENDING("raid: ComposeUI::refreshResultItem"); }
    void resetLock() { PENDING("raid: ComposeUI::resetLock"); }
};
