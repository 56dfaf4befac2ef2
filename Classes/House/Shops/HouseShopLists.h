// The shelves of the house's shop: things for the room, and goods for room coins. A card is told an id, and
// shows what that is at the moment.
#pragma once

#include "House/Shops/HouseObjectGains.h"
#include "Shops/EventShop.h"
#include "Shops/ShopCard.h"
#include "Toolkit/CardList.h"

class HouseObject;
class HouseShopItem;

class HouseShopTableItem : public ShopCard
{
public:
    /// 0 leaves the place blank.
    void setItem(int objectId);
    void refreshStatus() override;
    /// Neither locked nor sold out. A room that wears a floor needs no other piece of it.
    static bool isForSale(const HouseObject& kind);

private:
    static State stateOf(const HouseObject& kind);

    Named<Picture> m_rank{this, "rank"};
    Named<HouseObjectGains> m_gains{this, "gains"};
    int m_objectId = 0;
};

/// At today's price. What nobody may have counts as sold out.
EventShopOffer offerForRoomCoins(const HouseShopItem& item);

class HouseShopRoomCoinItem : public ExchangeCard
{
public:
    void setItem(int shopId);

private:
    Named<NewMark> m_newMark{this, "new"};
};

/// The shelf behind a row, in the colour of its category.
class HouseShopTableCell : public Layer
{
public:
    void showCategory(int row);

private:
    Named<Picture> m_categoryIcon{this, "category_icon"};
};

class HouseShopTableLayer : public CardList<HouseShopTableItem, int>
{
public:
    void setUp();
    void disabledItemTouched() override;
};

using HouseShopRoomCoinLayer = CardList<HouseShopRoomCoinItem, int>;
