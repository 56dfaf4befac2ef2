// Reveals a login reward that was drawn by lot.
#pragma once

#include "Toolkit/UILayerModal.h"
#include "engine/Log.h"

class LoginBonusShowUI : public UILayerModal
{
public:
    static Ref<LoginBonusShowUI> createFromUIFile()
    {
        return PENDING("login rewards: LoginBonusShowUI"), nullptr;
    }
};
