// Names today's login reward; the start of the game goes on from its button.
#pragma once

#include "Toolkit/UILayerModal.h"
#include "engine/Log.h"

class LoginBonusPopup : public UILayerModal
{
public:
    static Ref<LoginBonusPopup> createFromUIFile()
    {
        return PENDING("login rewards: LoginBonusPopup"), nullptr;
    }
};
