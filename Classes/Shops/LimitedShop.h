// The shop that is there for a short time, its cards, and the popup that sells what they show.
#pragma once

#include "Shops/EventShop.h"

class LimitedShopItem : public EventShopCard
{
protected:
    void showPrices(const PriceList& prices, bool isAffordable) override;

private:
    Named<Label> m_price{this, "price_1"};
    Named<Picture> m_priceIcon{this, "price_icon_1"};
    Named<Label> m_greyPrice{this, "price_2"};
    Named<Picture> m_greyPriceIcon{this, "price_icon_2"};
};

class LimitedShop : public EventShop
{
public:
    static Ref<LimitedShop> createFromUIFile();
    LimitedShop();

    bool open() override;
    /// Lets the currency that was just bought fly to its balance, where it is counted already.
    void showEffect();

protected:
    const NodeLoader* cardLoader() const override { return loaderFor<LimitedShopItem>(); }
    ListLayout shelves() const override;
    EventInfo* event() const override;
    std::vector<EventShopOffer> offers() const override;
    std::string balanceText(int currency) const override;
    void choose(const EventShopOffer& offer) override;
    bool order(EventInfo& event, const EventShopOffer& offer) override;

private:
    Reward m_purchased; ///< until the server has confirmed it, and the player has read so
};

class LimitedShopBuyPopup : public EventShopBuyPopup
{
public:
    static Ref<LimitedShopBuyPopup> createFromUIFile()
    {
        return readUI<LimitedShopBuyPopup>("limit_shop_buy_popup");
    }

protected:
    void showPrices(const PriceList& prices) override;

private:
    Named<Picture> m_priceIcon{this, "price_icon"};
    Named<Label> m_price{this, "price"};
};
