// The laboratory that mixes the item which admits to the raid.
#pragma once

#include "Toolkit/UILayerModal.h"
#include "engine/Log.h"

class ComposeUI : public UILayerModal
{
public:
    static Ref<ComposeUI> createFromUIFile() { return PENDING("mini events: ComposeUI"), nullptr; }
    void refreshResultItem() { PENDING("mini events: ComposeUI::refreshResultItem"); }
    void resetLock() { PENDING("mini events: ComposeUI::resetLock"); }
};
