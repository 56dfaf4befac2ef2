// What the shops of events have in common: cards on shelves, paid for in currencies that only the event
// knows, and a popup that sells one of them. A shop derives from all three: it tells what its record offers
// at this moment, and how a purchase is sent.
#pragma once

#include "Data/ObjectPrice.h"
#include "Toolkit/ItemList.h"
#include "Toolkit/JellButton.h"
#include "Toolkit/UILayerModal.h"
#include "engine/Label.h"

#include <optional>

class EventInfo;

struct EventShopOffer
{
    bool isSoldOut() const { return limitCount > 0 && boughtCount >= limitCount; }
    bool hasPrice() const;

    int id = 0; ///< its number in the shop
    Reward product;
    std::string name = {}; ///< when it is not the usual one
    PriceList prices;
    int limitCount = 0; ///< 0 for no limit
    int boughtCount = 0;
};

class EventShopCard : public Layer
{
public:
    virtual void show(const EventShopOffer& offer);
    /// While a finger rests on it.
    void showPressed(bool isPressed);

protected:
    /// In the group that is shown: that of what the player can pay, or the greyed one.
    virtual void showPrices(const PriceList& prices, bool isAffordable) = 0;
    static void showPrice(Label& amount, Picture& icon, const Price& price, bool isAffordable);

    Named<Picture> m_icon{this, "sprite_item"};
    const char* m_restingLook = "normal";
    bool m_canBePressed = false;

private:
    Named<Node> m_available{this, "available"};
    Named<Node> m_unavailable{this, "unavailable"};
    Named<Node> m_soldOutStamp{this, "sprite_soldout"};
    Named<Label> m_exchange{this, "exchange"};
    Named<Label> m_buyCount{this, "label_buycount"};
    Named<Label> m_count{this, "lbl_count"};
};

/// For goods that all cost the same currency: its icon stands in the UI file.
class ExchangeCard : public EventShopCard
{
    void showPrices(const PriceList& prices, bool isAffordable) override;

    Named<Label> m_price{this, "price_1"};
    Named<Label> m_greyPrice{this, "price_2"};
};

class EventShop : public UILayerModal
{
public:
    bool open() override;
    void refresh() override;
    /// Only its button closes it.
    bool isBoardTouched(Touch*) override { return true; }

    /// Null when it is over.
    virtual EventInfo* event() const = 0;
    /// For the popup. What it showed may no longer be so.
    void buy(int productId);
    /// Where a currency flies to, in the world.
    Point getHudPosition(int currency) const;

protected:
    /// The event's currencies follow each other from this one on.
    explicit EventShop(int firstCurrency) : m_firstCurrency(firstCurrency) {}
    void onUILoaded() override;
    /// Of the cards that the table shows.
    virtual const NodeLoader* cardLoader() const = 0;
    virtual ListLayout shelves() const = 0;

    virtual std::vector<EventShopOffer> offers() const = 0;
    virtual std::string balanceText(int currency) const;
    /// For a tap on what is not sold out.
    virtual void choose(const EventShopOffer& offer) = 0;
    /// To be sent, and counted. False when the event has ended at this moment, and nothing is paid.
    virtual bool order(EventInfo& event, const EventShopOffer& offer) = 0;

private:
    static constexpr int kMostCurrencies = 5;

    std::optional<EventShopOffer> offerOf(int productId) const;
    void showBalances();

    Named<Layer> m_tableLayer{this, "table_layer"};
    Numbered<Picture, kMostCurrencies> m_currencies{this, "currency_{n}", 1, kOptional};
    Numbered<Label, kMostCurrencies> m_balances{this, "lbl_currency_{n}", 1, kOptional};
    Ref<ItemList<EventShopCard>> m_shelves;
    int m_firstCurrency;
};

class EventShopBuyPopup : public UILayerModal
{
public:
    void setObject(EventShop& shop, const EventShopOffer& offer);
    bool open() override;

protected:
    void onUILoaded() override;
    virtual void showPrices(const PriceList& prices) = 0;

private:
    void onBuy();

    Named<Picture> m_icon{this, "icon"};
    Named<Node> m_resident{this, "resident"};
    Named<Label> m_name{this, "name"};
    Named<Label> m_count{this, "lbl_count"};
    Weak<EventShop> m_shop;
    int m_eventId = 0; ///< the next event may sell something else under the same number
    int m_productId = 0;
};
