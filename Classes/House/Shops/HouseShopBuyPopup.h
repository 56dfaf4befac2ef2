// The question before a thing of the house's shop goes into the room.
#pragma once

#include "House/Shops/HouseObjectGains.h"
#include "Shops/ShopQuestion.h"

class HouseShopBuyPopup : public ShopQuestion
{
public:
    static Ref<HouseShopBuyPopup> createFromUIFile();

    /// A lesson's finger goes on to the button when it has pointed at the thing.
    void setItem(const HouseObject& kind, bool isPointedAt);

private:
    void onUILoaded() override;
    void onBuy() override;
    void onSetList();

    Named<Picture> m_rank{this, "rank"};
    Named<HouseObjectGains> m_gains{this, "gains"};
    Named<JellButton> m_setBtn{this, "set_btn"};
    int m_objectId = 0;
};
