// One card of the object shop: a kind of object, and whether it is locked, for sale, in store or sold out.
#pragma once

#include "Data/ObjectPrice.h"
#include "Toolkit/NewMark.h"
#include "Toolkit/PbTableView.h"
#include "engine/Label.h"
#include "engine/Named.h"
#include "engine/Picture.h"

class Object;

class ShopTableItem : public PbTableItem
{
public:
    /// Null leaves the slot empty.
    void setObject(const Object* object, bool bounces);
    void refreshStatus() override;

    /// While a finger rests on it.
    void showPressed(bool pressed);

    /// Null and 0 for an empty slot.
    Object* getObject() const;
    int getObjectId() const { return m_objectId; }
    /// Neither locked nor sold out.
    bool isAvailable() const { return m_offer == Offer::ForSale || m_offer == Offer::Stocked; }

private:
    enum class Offer
    {
        Locked,
        ForSale,
        Stocked,
        SoldOut
    };
    static constexpr int kPriceSlots = 4;

    static Offer offerOf(const Object& object);
    void showName(const std::string& name);
    void setObjectPrice(const PriceList& prices);

    Named<Panel> m_bg{this, "bg"};
    Named<Label> m_name{this, "name"};
    Named<Picture> m_image{this, "image"};
    Named<NewMark> m_newMark{this, "new"};
    Named<Node> m_priceNode{this, "price_node"};
    Numbered<Picture, kPriceSlots> m_priceIcons{this, "sprite_price_{n}"};
    Numbered<Label, kPriceSlots> m_prices{this, "price_{n}"};
    Named<Node> m_lockNode{this, "lock_node"};
    Named<Label> m_unlockLevel{this, "unlock_level"};
    Named<Node> m_stockNode{this, "stock_node"};
    Named<Label> m_stockCount{this, "stock_count"};

    int m_objectId = 0;
    Offer m_offer = Offer::Locked;
    bool m_bounces = false;
};
