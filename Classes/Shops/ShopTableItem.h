// One card of the object shop: a kind of object, and whether it is locked, for sale, in store or sold out.
#pragma once

#include "Data/ObjectPrice.h"
#include "Toolkit/NewMark.h"
#include "Toolkit/NodeIndicator.h"
#include "Toolkit/PbTableView.h"
#include "engine/Label.h"
#include "engine/Named.h"
#include "engine/Picture.h"

class Object;

class ShopTableItem : public PbTableItem, public IndicatorOwner
{
public:
    /// Where a tutorial points.
    enum class Guide
    {
        Nowhere,
        Here,
        Elsewhere
    };

    /// Null leaves the slot empty.
    void setObject(const Object* object, Guide guide, bool bounces);
    void refreshStatus() override;

    bool isSelected(Point world) override;
    /// While a finger rests on it.
    void showPressed(bool pressed);
    void refreshOnStocked();

    /// Null and 0 for an empty slot.
    Object* getObject() const;
    int getObjectId() const { return m_objectId; }
    Guide guide() const { return m_guide; }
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
    void createIndicator();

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
    Named<Node> m_indicatorParent{this, "indicator_parent"};

    int m_objectId = 0;
    Offer m_offer = Offer::Locked;
    Guide m_guide = Guide::Nowhere;
    bool m_bounces = false;
};
