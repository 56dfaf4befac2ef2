// Asks whether the player wants the object that he has tapped in the shop. It looks at no wallet: he pays
// when he sets the object down.
#pragma once

#include "Base/Singleton.h"
#include "Toolkit/JellButton.h"
#include "Toolkit/UILayerModal.h"
#include "engine/Label.h"

class Object;

class ShopBuyPopup : public UILayerModal
{
public:
    /// One popup serves all purchases. Null when it cannot be read.
    static Ref<ShopBuyPopup> createFromUIFile();
    /// Until Stage::clearGlobalVariable().
    static inline auto& g_shopBuyPopup = classWide<Ref<ShopBuyPopup>>();

    void setObject(const Object* object);
    bool open() override;
    /// Without popping up, and unnoticed by those who wait for its opening.
    void showAtRest();

private:
    void onUILoaded() override;
    void onBuy();
    void showStock(int count);
    void refreshIndicator();

    Named<Label> m_title{this, "title"};
    Named<Label> m_name{this, "name"};
    Named<Picture> m_icon{this, "icon"};
    Named<Picture> m_priceIcon{this, "price_icon"};
    Named<Label> m_price{this, "price"};
    Named<Label> m_buy{this, "buy"};
    Named<JellButton> m_buyBtn{this, "buy_btn"};
    Named<JellButton> m_cancelBtn{this, "cancel_btn"};
    Named<IndicatorNode> m_buyIndicator{this, "buy_indicator"};
    int m_objectId = 0;
};
