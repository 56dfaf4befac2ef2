// What the cards of the farm's shop and of the house's have in common: a kind of thing, and under its picture
// what it costs, how many are in store, or from which level on it is for sale.
#pragma once

#include "Toolkit/NewMark.h"
#include "Toolkit/PbTableView.h"
#include "engine/Label.h"
#include "engine/Named.h"
#include "engine/Picture.h"

class ObjectKind;

class ShopCard : public PbTableItem
{
public:
    /// While a finger rests on it.
    void showPressed(bool pressed);
    /// Neither locked nor sold out.
    bool isAvailable() const { return m_state == State::ForSale || m_state == State::Stocked; }

protected:
    enum class State
    {
        Locked,
        ForSale,
        Stocked,
        SoldOut
    };
    struct Offer
    {
        State state;
        int unlockLevel = 0;
        int stored = 0;
        bool isNew = false;
    };
    void showOffer(const ObjectKind& kind, const Offer& offer);
    /// The sequence while no finger rests on it.
    virtual const char* restingLook() const { return "normal"; }

private:
    static constexpr int kPriceSlots = 4;
    void showPrices(const ObjectKind& kind);

    Named<Picture> m_image{this, "image"};
    Named<NewMark> m_newMark{this, "new"};
    Named<Node> m_priceNode{this, "price_node"};
    Numbered<Picture, kPriceSlots> m_priceIcons{this, "sprite_price_{n}"};
    Numbered<Label, kPriceSlots> m_prices{this, "price_{n}"};
    Named<Node> m_lockNode{this, "lock_node"};
    Named<Label> m_unlockLevel{this, "unlock_level"};
    Named<Node> m_stockNode{this, "stock_node"};
    Named<Label> m_stockCount{this, "stock_count"};

    State m_state = State::Locked;
};
