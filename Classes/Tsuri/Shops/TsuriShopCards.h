// The cards of the fishing shop, one kind for each tab. A card is told the number of an offer, and shows what
// that is at the moment.
#pragma once

#include "Shops/EventShop.h"
#include "Toolkit/CardList.h"
#include "Toolkit/NewMark.h"
#include "Tsuri/Shops/TsuriShopItem.h"

/// What rods and baits have in common: the price that is asked today, and how much less that is than usual.
class TsuriShopTableItem : public Layer
{
public:
    /// While a finger rests on it.
    void showPressed(bool isPressed);

protected:
    void showOffer(const TsuriShopItem& item);

private:
    Named<Picture> m_priceIcon{this, "sprite_price_1"};
    Named<Label> m_price{this, "price_1"};
    Named<Node> m_sale{this, "sale"};
    Named<Label> m_salePercent{this, "sale_percent"};
    Named<NewMark> m_new{this, "new"};
};

class TsuriShopRodItem : public TsuriShopTableItem
{
public:
    void setItem(int shopId);

private:
    Named<Picture> m_item{this, "sprite_item"};
    Named<Picture> m_rarityBg{this, "rod_rarity_bg"};
    Named<Picture> m_grade{this, "sprite_item_grade"};
    Named<Picture> m_color{this, "sprite_color"};
    Named<Label> m_name{this, "name"};
    Named<Label> m_type{this, "type"};
    Named<Label> m_attack{this, "attack"};
    Named<Label> m_critical{this, "critical"};
    Named<Label> m_level{this, "label_level"};
};

class TsuriShopBaitItem : public TsuriShopTableItem
{
public:
    void setItem(int shopId);

private:
    Named<Picture> m_item{this, "sprite_item"};
    Named<Label> m_count{this, "label_count"};
    Named<Label> m_name{this, "name"};
    Named<Label> m_type{this, "label_type"};
    Named<Label> m_description{this, "label_description"};
};

/// Also shows how much of it the player has had today.
class TsuriShopFishBallItem : public ExchangeCard
{
public:
    void setItem(int shopId);
};

/// Of shop ids.
template <class Card>
using TsuriShopList = CardList<Card, int>;
