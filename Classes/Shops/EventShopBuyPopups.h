// The popups in which a purchase from an event's shop is confirmed.
#pragma once

#include "Toolkit/UILayerModal.h"

// PENDING event shops: SecretShopBuyPopup
class SecretShopBuyPopup : public UILayerModal
{
};
