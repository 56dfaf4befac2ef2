// The popups of the gachas whose terms an event changes from pull to pull. The event may bring a UI file of
// its own for them.
#pragma once

#include "Gacha/GachaPopup.h"

class GachaCountEvent;
class GachaStepUpEvent;

/// At which pulls there are rewards, which of them the player has, and which pull comes next.
class GachaSteps
{
public:
    explicit GachaSteps(Layer* popup)
        : m_gifts(popup, "gift{n}"),
          m_pulls(popup, "gift_pull{n}"),
          m_checks(popup, "reward_check{n}"),
          m_next(popup, "pick_count")
    {
    }
    void show(const GachaStepUpEvent& event);

private:
    Numbered<Node, 5> m_gifts; ///< further rewards have none
    Numbered<Label, 5> m_pulls;
    Numbered<Picture, 5> m_checks;
    Named<Label> m_next;
};

/// Their files name the price and its icon alike. They ask for their event anew each time: it may end while
/// they are open.
class EventGachaPull : public FarmGachaPull
{
public:
    void refresh() override;

protected:
    EventGachaPull() : FarmGachaPull("price", "price_img") {}
    bool isOffered() const override;

    /// Null once it has ended.
    virtual GachaCountEvent* event() const = 0;
    virtual void showTerms(const GachaCountEvent& event) = 0;
    /// It may end in the instant in which the player pays. The request then names none, and the server's
    /// refusal brings the price back.
    int eventId() const;
    /// One pull more. After the last one, the screen with its prize offers no other.
    void count();
};

/// Certain pulls earn a reward: those that have are ticked.
class GachaPopupStepUp : public EventGachaPull
{
public:
    static Ref<GachaPopupStepUp> createFromUIFile(const GachaInfo& gacha);

private:
    GachaCountEvent* event() const override;
    void showTerms(const GachaCountEvent& event) override;
    void send(const PullPayment& paid) override;

    GachaSteps m_steps{this};
};

/// Each of the first pulls has a discount of its own.
class GachaPopupDisCount : public EventGachaPull
{
public:
    static Ref<GachaPopupDisCount> createFromUIFile(const GachaInfo& gacha);

private:
    GachaCountEvent* event() const override;
    void showTerms(const GachaCountEvent& event) override;
    void send(const PullPayment& paid) override;

    Numbered<Node, 5> m_steps{this, "step{n}"};
    Numbered<Node, 5> m_tags{this, "tag_{n}"};
    Named<Label> m_discount{this, "pick_disCount"};
    Named<Node> m_discountNode{this, "persentNode"};
    Named<Label> m_note{this, "note", kOptional}; ///< once there is no discount any more
};

/// Each pull brings something on top: it shows what the next one brings, and the last.
class GachaPopupBonusReward : public EventGachaPull
{
public:
    static Ref<GachaPopupBonusReward> createFromUIFile(const GachaInfo& gacha);

private:
    void onUILoaded() override;
    GachaCountEvent* event() const override;
    void showTerms(const GachaCountEvent& event) override;
    void send(const PullPayment& paid) override;

    Named<Node> m_bonusNode{this, "bonus_node"};
    Named<Node> m_lastNode{this, "last_node"};
    Point m_lastPlace;
    Named<Picture> m_bonusIcon{this, "bonus_icon"};
    Named<Picture> m_lastBonusIcon{this, "lastBonus_icon"};
    Named<Label> m_lastBonusName{this, "lastBonus_lbl"};
};
