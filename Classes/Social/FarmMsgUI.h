// Edits the message that visitors see.
#pragma once

#include "Social/FarmNameUI.h"
#include "engine/Log.h"

class FarmMsgUI : public FarmNameUI
{
public:
    static Ref<FarmMsgUI> createFromUIFile() { return PENDING("profile: FarmMsgUI"), nullptr; }
};
