// The board with a reward for each day on which the player comes.
#pragma once

#include "Toolkit/UILayerModal.h"
#include "engine/Log.h"

class LoginBonusUI : public UILayerModal
{
public:
    static Ref<LoginBonusUI> createFromUIFile() { return PENDING("login rewards: LoginBonusUI"), nullptr; }
};
