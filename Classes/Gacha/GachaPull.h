// The popup that asks for one pull of a gacha: it shows its price, and its button buys it. Farm, fishing and
// house each have their own, and each kind of gacha says what differs: the price, whether it is still on
// offer, and its request.
//
//     class GachaPopupDisCount : public GachaPull
//     {
//         Price price() const override { return discounted(m_gacha->price); }
//         bool isOffered() const override { return event(); }
//         void send(const PullPayment& paid) override
//         {
//             Comm::instance()->gachaDisCountCost(event()->eventId, {m_gacha->gachaId}, paid.attachment());
//         }
//     };
#pragma once

#include "Data/GachaInfo.h"
#include "Gacha/GachaPurchase.h"
#include "Toolkit/UILayerModal.h"
#include "engine/Label.h"

class GachaPull : public UILayerModal, public GachaPurchase
{
public:
    /// Before open().
    void setGachaInfo(const GachaInfo* gacha) { m_gacha = gacha; }
    const GachaInfo* gachaInfo() const { return m_gacha; }

    /// Also shows, as refresh() does later, what may change meanwhile. The price does not.
    bool open() override;
    bool close() override { return UILayerModal::close(); }

protected:
    /// The names that the UI file gives to the price and its icon.
    explicit GachaPull(const char* priceName = "price_1", const char* iconName = "sprite_price_1")
        : m_priceLabel(this, priceName), m_priceIcon(this, iconName)
    {
    }
    /// Answers "onClose", and "onBuy" and "onPick" with a pull.
    void onUILoaded() override;
    /// The button that starts the pull.
    virtual void onBuy() { buyPull(); }
    Price price() const override { return m_gacha->price; }
    virtual void showPrice(const Price& price);

    const GachaInfo* m_gacha = nullptr;

private:
    Named<Label> m_name{this, "name", kOptional};
    Named<Picture> m_icon{this, "icon", kOptional};
    Named<Node> m_timeNode{this, "time_node", kOptional};
    Named<Label> m_timeLeft{this, "time_left", kOptional};
    Named<Label> m_priceLabel;
    Named<Picture> m_priceIcon;
};
