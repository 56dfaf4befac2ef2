// The secret shop, once its missions are done.
#pragma once

#include "Toolkit/UILayerModal.h"
#include "engine/Log.h"

class SecretShopUI : public UILayerModal
{
public:
    static Ref<SecretShopUI> createUIFile() { return PENDING("event shops: SecretShopUI"), nullptr; }
    bool keepsMoneyInUse() const override { return true; }
};
