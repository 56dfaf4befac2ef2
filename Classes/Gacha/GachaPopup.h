// The popups that ask for a pull on the farm, where the gacha has no event that changes its terms. The others
// are in EventGachaPopups.h.
#pragma once

#include "Gacha/GachaPull.h"

/// What the farm's popups have in common. It sends the plain pull, or the one that takes gems.
class FarmGachaPull : public GachaPull
{
public:
    void refresh() override;

protected:
    using GachaPull::GachaPull;
    /// Also answers "on_list" and "onGachaList" with the list of contents.
    void onUILoaded() override;

    Price price() const override;
    bool isOffered() const override;
    void send(const PullPayment& paid) override;

    /// Reads the popup and gives it its gacha.
    template <class Popup>
    static Ref<Popup> create(const std::string& file, const GachaInfo& gacha)
    {
        const Ref<Popup> popup = readUI<Popup>(file);
        if (popup)
            popup->setGachaInfo(&gacha);
        return popup;
    }

private:
    Named<Node> m_countNode{this, "count_node", kOptional}; ///< what the shop's card tells of its event, too
    Named<Label> m_countLeft{this, "count_left", kOptional};
};

/// For a season's gacha, and for one that gives nothing twice until the player resets it.
class GachaPopup : public FarmGachaPull
{
public:
    static Ref<GachaPopup> createFromUIFile(const GachaInfo& gacha);
    void refresh() override;

private:
    void onUILoaded() override;
    void send(const PullPayment& paid) override;
    void onBuy() override;
    bool givesNothingTwice() const { return gachaInfo()->gachaType == "NONOVERLAP"; }

    Named<Label> m_limit{this, "lbl_limit", kOptional};
    Named<ImageButton> m_buyButton{this, "buy_btn"};
};

/// Asks before all prizes go back into the gacha.
class GachaPopupConfirm : public UILayerModal
{
public:
    static Ref<GachaPopupConfirm> createFromUIFile(const GachaInfo& gacha);
    bool open() override;

private:
    void onUILoaded() override;
    void reset();

    Named<Label> m_limit{this, "lbl_limit"};
    int m_gachaId = 0;
};

/// For friendship points.
class FrptGachaUI : public FarmGachaPull
{
public:
    static Ref<FrptGachaUI> createFromUIFile(const GachaInfo& gacha);
};

/// For coupons, which the wallet calls blue marbles. Gems make up for missing ones.
class CouponGachaUI : public FrptGachaUI
{
public:
    static Ref<CouponGachaUI> createFromUIFile(const GachaInfo& gacha);
};
