// Buys one pull: takes its price and sends the request. What the player lacks he is offered for gems, or he
// is told. A popup derives from it beside its screen class, and says for its kind of gacha what differs.
#pragma once

#include "Data/ObjectPrice.h"
#include "Toolkit/MakeObjectInterface.h"

class PullPayment;

class GachaPurchase : public MakeObjectInterface, public ObjectPriceInterface
{
public:
    PriceList getInsufficientPrices(bool) const override;
    bool checkStillOnSale() override;
    void objectPurchased(bool paid) override;
    /// Of the popup.
    virtual bool close() = 0;

protected:
    /// Once, when the popup opens: the price stays the same until it closes.
    const ObjectPrice& fixPrice();
    const ObjectPrice& fixedPrice() const { return m_price; }
    void buyPull();

    // --- What a kind of gacha says -------------------------------------------------------------------------
    virtual Price price() const = 0;
    /// Asked again before anything is taken.
    virtual bool isOffered() const { return true; }
    virtual void send(const PullPayment& paid) = 0;
    /// The text for who lacks the price and cannot make up for it with gems. Null: he can.
    virtual const char* lackText(const Price& price) const;

private:
    void pull(int gemsForRest = 0);

    ObjectPrice m_price;
    int m_gemsForRest = 0; ///< as the player was asked for them
};
