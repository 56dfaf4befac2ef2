// The card that gets a stamp for each day on which the player comes.
#pragma once

#include "Toolkit/UILayerModal.h"
#include "engine/Log.h"

class LoginStampUI : public UILayerModal
{
public:
    static Ref<LoginStampUI> createFromUIFile() { return PENDING("login rewards: LoginStampUI"), nullptr; }
};
