// The missions that open the secret shop.
#pragma once

#include "Toolkit/UILayerModal.h"
#include "engine/Log.h"

class SecretShopMissionUI : public UILayerModal
{
public:
    static Ref<SecretShopMissionUI> createFromUIFile()
    {
        return PENDING("event shops: SecretShopMissionUI"), nullptr;
    }
};
