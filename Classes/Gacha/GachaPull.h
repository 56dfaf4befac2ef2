// Asks for one pull of a gacha: shows its price, takes it, and sends the request. What the player lacks he is
// offered for gems, or he is told. Farm, fishing and house derive their popups from it, and each kind says
// what differs: the price, whether it is still on offer, and its request.
//
//     class GachaPopupDisCount : public GachaPull
//     {
//         Price price() const override { return discounted(m_gacha->price); }
//         bool isOffered() const override { return event(); }
//         void send(bool) override { Comm::instance()->gachaDisCountCost(event()->eventId,
//         {m_gacha->gachaId}); }
//     };
#pragma once

#include "Data/GachaInfo.h"
#include "Data/ObjectPrice.h"
#include "Toolkit/MakeObjectInterface.h"
#include "Toolkit/UILayerModal.h"
#include "engine/Label.h"

class GachaPull : public UILayerModal, public MakeObjectInterface, public ObjectPriceInterface
{
public:
    /// Before open().
    void setGachaInfo(const GachaInfo* gacha) { m_gacha = gacha; }
    const GachaInfo* gachaInfo() const { return m_gacha; }

    /// The price is worked out here, and stays the same while the popup is open.
    bool open() override;

    PriceList getInsufficientPrices(bool) const override;
    bool checkStillOnSale() override;
    void objectPurchased(bool paid) override;

protected:
    /// The names that the UI file gives to the price and its icon.
    explicit GachaPull(const char* priceName = "price_1", const char* iconName = "sprite_price_1")
        : m_priceLabel(this, priceName), m_priceIcon(this, iconName)
    {
    }
    /// Answers "onClose", and "onBuy" and "onPick" with a pull.
    void onUILoaded() override;
    /// The button that starts the pull.
    virtual void onBuy();

    // --- What a kind of gacha says -------------------------------------------------------------------------
    virtual Price price() const { return m_gacha->price; }
    /// Asked again before anything is taken.
    virtual bool isOffered() const { return true; }
    /// In gems: they have paid the price, or what the player lacked of it.
    virtual void send(bool inGems) = 0;
    /// The text for who lacks the price and cannot make up for it with gems. Null: he can.
    virtual const char* lackText(const Price& price) const;
    virtual void showPrice(const Price& price);

    const GachaInfo* m_gacha = nullptr;

private:
    void pull(int gemsForRest = 0);

    Named<Label> m_priceLabel;
    Named<Picture> m_priceIcon;
    ObjectPrice m_price;
    int m_gemsForRest = 0; ///< as the player was asked for them
};
