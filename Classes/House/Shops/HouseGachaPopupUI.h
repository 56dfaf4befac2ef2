// The popups that ask for one pull of a house's gacha. From the shop they also lead to the room that shows
// the prizes; over that room they do not.
#pragma once

#include "Gacha/EventGachaPopups.h"
#include "Gacha/GachaPull.h"

class HouseGachaInfo;
class HouseGachaStepUpEvent;

class HouseGachaPopupUI : public GachaPull
{
public:
    /// Who pays with tickets also sees how many he has.
    static Ref<HouseGachaPopupUI> createFromUIFile(const HouseGachaInfo& gacha);
    bool open() override;

protected:
    using GachaPull::GachaPull;
    const HouseGachaInfo& gacha() const;

    void onUILoaded() override;
    void showPrice(const Price& price) override;
    Price price() const override;
    bool isOffered() const override;
    void send(const PullPayment& paid) override;
    const char* lackText(const Price& price) const override;

private:
    void onListBtn();

    Named<Node> m_ticketNode{this, "ticket_node", kOptional};
    Named<Label> m_tickets{this, "left_count", kOptional};
    Named<Node> m_listButton{this, "list_btn"};
    Named<Label> m_listCaption{this, "str_list"};
};

/// Certain pulls earn a reward: those that have are ticked. The event may bring a UI file of its own.
class HouseGachaPopupUIStepup : public HouseGachaPopupUI
{
public:
    static Ref<HouseGachaPopupUIStepup> createFromUIFile(const HouseGachaInfo& gacha);
    HouseGachaPopupUIStepup() : HouseGachaPopupUI("price", "price_img") {}
    void refresh() override;

private:
    /// Null once it has ended.
    HouseGachaStepUpEvent* event() const;
    bool isOffered() const override;
    void send(const PullPayment& paid) override;

    GachaSteps m_steps{this};
};
