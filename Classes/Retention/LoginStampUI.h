// The card that gets a stamp for each day on which the player comes. It asks for the rewards of its new
// stamps when it opens, and then shows them one after another. A tap closes it once all are on the card.
#pragma once

#include "Data/Reward.h"
#include "Retention/RewardReveal.h"

#include <deque>
#include <functional>

class LoginStampEvent;

/// The stamp that comes down on a day.
class LoginStampEffect : public Layer
{
public:
    void stamp(std::function<void()> then);
    void lie();
};

/// One day. A day that the card does not have stays empty.
class LoginStampItem : public Layer
{
public:
    void setInfo(const LoginStampEvent& card, int index);
    void complete();
    void stamping(std::function<void()> then);
    Point rewardPosition() const { return m_icon->parent()->toWorld(m_icon->position()); }

private:
    Named<Label> m_name{this, "name"};
    Named<Picture> m_icon{this, "icon"};
    Named<Label> m_count{this, "count"};
    Named<Label> m_countToday{this, "count_today"};
    Named<Node> m_stampNode{this, "stamp_node"};
    Named<LoginStampEffect> m_stamp{this, "stamp"};
};

/// Reveals the money of an event, which then flies from there.
class LoginStampShowUI : public RewardReveal
{
public:
    static Ref<LoginStampShowUI> createFromUIFile()
    {
        return readUI<LoginStampShowUI>("login_stamp_item_show");
    }
    void setReward(const Reward& reward, std::function<void(Point from)> onSeen);
    bool close() override;

private:
    const Reward* reward() const override { return &m_reward; }

    Reward m_reward;
    std::function<void(Point)> m_onSeen;
};

class LoginStampUI : public UILayerModal
{
public:
    static Ref<LoginStampUI> createFromUIFile();

    bool open() override;
    /// What the card has not come to yet flies at once.
    bool close() override;
    bool isBoardTouched(Touch*) override { return false; }
    void onBg() override;

private:
    static constexpr int kDays = 5;
    struct Due
    {
        int place;
        Reward reward;
    };

    void claim(LoginStampEvent& card);
    void nextStamp();
    void showReward(const Reward& reward, Point from);

    Numbered<LoginStampItem, kDays> m_days{this, "item{n}"};
    std::deque<Due> m_due; ///< asked for, and not on the card yet
    bool m_isBusy = true;
};
