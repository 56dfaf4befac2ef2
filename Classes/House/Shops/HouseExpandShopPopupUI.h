// The questions about another size of the room: first whether the player wants to buy it, then whether to
// move in. Who has bought one is asked the second at once, and may still move in later.
#pragma once

#include "Data/ObjectPrice.h"
#include "Toolkit/MakeObjectInterface.h"
#include "Toolkit/UILayerModal.h"
#include "engine/Label.h"

struct HouseRoomInfo;

/// What both show, and what they are about. The master data may come anew while one is open.
class HouseExpandShopPopup : public UILayerModal
{
public:
    bool open() override;

protected:
    void setRoom(const HouseRoomInfo& room);
    const HouseRoomInfo* room() const;
    void onUILoaded() override;
    virtual void onBuy() = 0;

    int m_houseId = 0;
    int m_expandId = 0;

private:
    Named<Label> m_name{this, "name"};
    Named<Picture> m_icon{this, "icon"};
};

class HouseExpandShopBuyUI : public HouseExpandShopPopup,
                             public MakeObjectInterface,
                             public ObjectPriceInterface
{
public:
    static Ref<HouseExpandShopBuyUI> createFromUIFile(const HouseRoomInfo& room);

    PriceList getInsufficientPrices(bool forDelete) const override;
    bool checkStillOnSale() override;
    void objectPurchased(bool paid) override;
    /// What the analytics call it: the house and its size.
    std::string code() const;

private:
    void onBuy() override;
    void pickHouseExpandShop(bool useCost);

    Named<Picture> m_priceIcon{this, "price_icon"};
    Named<Label> m_priceLabel{this, "price"};
    ObjectPrice m_price; ///< as it is shown
};

class HouseExpandShopChangeUI : public HouseExpandShopPopup
{
public:
    static Ref<HouseExpandShopChangeUI> createFromUIFile(const HouseRoomInfo& room);

private:
    void onBuy() override;

    Named<Label> m_warning{this, "title2"};
};
