// Sells an order that pays a ribbon for a building. It takes the place of another order on the board.
#pragma once

#include "Base/Singleton.h"
#include "Toolkit/JellButton.h"
#include "Toolkit/UILayerModal.h"
#include "engine/Label.h"

#include <cstdint>

class MapObject;

class MasteryOrderBuyPopup : public UILayerModal
{
public:
    /// There is only one, which is used again.
    static Ref<MasteryOrderBuyPopup> createFromUIFile();
    void setMapObject(const MapObject* building);
    /// The screen that closes with it after a purchase.
    void setOwner(UILayer* screen) { m_owner = screen; }
    bool open() override;

    /// The order that the player will miss least: one still to come, one that he cannot fill, or any; one
    /// with ribbons only if there is no other.
    static int chooseSlot();

    static inline auto& g_MasteryOrderBuyPopup = classWide<Ref<MasteryOrderBuyPopup>>();

private:
    void onUILoaded() override;
    void onOk();

    Named<Label> m_priceLabel{this, "price"};
    Named<JellButton> m_buyBtn{this, "buy_btn"};
    Named<JellButton> m_cancelBtn{this, "cancel_btn"};
    Weak<UILayer> m_owner;
    std::int64_t m_buildingId = 0;
    int m_price = 0;
};
