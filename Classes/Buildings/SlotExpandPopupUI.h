// Asks whether the player wants more slots for a price. The buying is the caller's: this popup looks into
// no wallet and tells no server.
#pragma once

#include "Data/Reward.h"
#include "Toolkit/UILayerModal.h"
#include "engine/Label.h"

#include <functional>

class SlotExpandPopupUI : public UILayerModal
{
public:
    static Ref<SlotExpandPopupUI> createFromUIFile();

    /// Before it is opened. A yes calls onConfirmed, once.
    void setInfo(const Price& price, std::function<void()> onConfirmed, int slotCount = 1);
    /// A price that it cannot show is not offered: it closes again.
    bool open() override;

private:
    void onUILoaded() override;
    void onUpgrade();

    Named<Label> m_title{this, "title"};
    Named<Picture> m_priceIcon{this, "sprite_price_1"};
    Named<Label> m_priceValue{this, "price_1"};
    Price m_price;
    std::function<void()> m_onConfirmed;
};
