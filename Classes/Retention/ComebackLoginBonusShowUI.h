// Presents today's reward for coming back.
#pragma once

#include "Toolkit/UILayerModal.h"
#include "engine/Log.h"

class ComebackLoginBonusShowUI : public UILayerModal
{
public:
    static Ref<ComebackLoginBonusShowUI> createFromUIFile()
    {
        return PENDING("login rewards: ComebackLoginBonusShowUI"), nullptr;
    }
};
