// Sells for the currencies that the event's building earns. Products can have two prices, and some wait until
// others have been bought.
#pragma once

#include "Events/EventCurrency.h"
#include "Shops/EventShop.h"

// Declares the event's shop, its card and its two popups as special forms of the general event
// shop. The shop supplies offers and carries out orders, the card adds a lock and a second price,
// and the popups show the same prices again. The quoted names tie members to nodes of the layouts,
// so both must be renamed together.
struct EventBuildingEventItem;

class EventBuildingShopTableItem : public EventShopCard
{
public:
    void show(const EventShopOffer& offer) override;

private:
    void showPrices(const PriceList& prices, bool isAffordable) override;

    Named<Node> m_resident{this, "resident"};
    Named<Node> m_first{this, "first"};
    Named<Node> m_second{this, "second"};
    Named<Node> m_greyFirst{this, "first_gray"};
    Named<Node> m_greySecond{this, "second_gray"};
    // Two places are enough, since the event reads at most two prices for a product.
    Numbered<Label, 2> m_prices{this, "price_{n}"};
    Numbered<Picture, 2> m_priceIcons{this, "price_icon_{n}"};
    Numbered<Label, 2> m_greyPrices{this, "price_{n}_gray"};
    Numbered<Picture, 2> m_greyPriceIcons{this, "price_icon_{n}_gray"};
    Named<Node> m_lock{this, "lock"};
    Named<Label> m_missing{this, "unlock_count_left"};
    Named<Node> m_opensOther{this, "check"}; ///< buying it opens something else
};

class EventBuildingShop : public EventShop
{
public:
    static Ref<EventBuildingShop> createFromUIFile();
    EventBuildingShop() : EventShop(EVENT_BUILDING_1) {}

private:
    const NodeLoader* cardLoader() const override { return loaderFor<EventBuildingShopTableItem>(); }
    ListLayout shelves() const override;
    EventInfo* event() const override;
    std::vector<EventShopOffer> offers() const override;
    void choose(const EventShopOffer& offer) override;
    // The event must be an EventBuildingEvent, as event() returns: it is cast without a check.
    bool order(EventInfo& event, const EventShopOffer& offer) override;
};

class EventBuildingShopBuyPopup : public EventShopBuyPopup
{
public:
    static Ref<EventBuildingShopBuyPopup> createFromUIFile();

private:
    void showPrices(const PriceList& prices) override;

    Named<Node> m_first{this, "first"};
    Named<Node> m_second{this, "second"};
    Numbered<Label, 2> m_prices{this, "price_{n}"};
    Numbered<Picture, 2> m_priceIcons{this, "price_icon_{n}"};
};

/// Tells what a product costs, when the player has too little for it.
class EventBuildingShopErrorPopup : public EventBuildingShopBuyPopup
{
public:
    // Reads another layout, which needs the same price nodes, because showPrices is inherited from
    // the buy popup.
    static Ref<EventBuildingShopErrorPopup> createFromUIFile();

private:
    void onUILoaded() override;
};
