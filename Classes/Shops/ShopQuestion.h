// Asks whether the player wants the thing that he has tapped in a shop. It looks at no wallet: he pays when
// he sets the thing down. One that waits in his store is placed for nothing.
#pragma once

#include "Toolkit/JellButton.h"
#include "Toolkit/UILayerModal.h"
#include "engine/Label.h"

class ObjectKind;

class ShopQuestion : public UILayerModal
{
public:
    bool open() override;
    /// Without popping up, and unnoticed by those who wait for its opening.
    void showAtRest();

protected:
    void onUILoaded() override;
    virtual void onBuy() = 0;
    void ask(const ObjectKind& kind, const std::string& name, int stored);

    Named<IndicatorNode> m_buyIndicator{this, "buy_indicator"};

private:
    void showStock(int count);

    Named<Label> m_title{this, "title"};
    Named<Label> m_name{this, "name"};
    Named<Picture> m_icon{this, "icon"};
    Named<Picture> m_priceIcon{this, "price_icon"};
    Named<Label> m_price{this, "price"};
    Named<Label> m_buy{this, "buy"};
    Named<JellButton> m_buyBtn{this, "buy_btn"};
    Named<JellButton> m_cancelBtn{this, "cancel_btn"};
};
