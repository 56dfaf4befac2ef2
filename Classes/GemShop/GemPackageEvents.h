// The offers that the gem shop lists beside its plain gems: a product of the store that brings gems and
// rewards, sold a few times within a window that each player has for himself.
#pragma once

#include "Data/Reward.h"
#include "Events/EventInfo.h"

struct PackageReward : Reward
{
    std::string billing_item_id;
    int use_gem = 0; ///< the part of the paid gems that this reward stands for
};

class GemPackageEvent : public EventInfo
{
public:
    bool setInfo(const Json::Value& event) override;
    /// The player's window, and what he has bought.
    void setPurchases(const Json::Value& state);
    /// Whether it is offered to this player now. It is, as long as his state has not arrived.
    bool isEnable() const override;
    /// Its rewards come one a day.
    bool isTicket() const { return eventType == "SHOP_DIAMOND_TICKET_PACKAGE"; }
    /// Its gifts go to the mailbox at sea, wherever it is bought.
    bool isForFishing() const { return eventType == "TSURI_SHOP_PACKAGE"; }

    int m_needLevel = 1;
    int m_openPeriod = 0;
    std::string m_productId; ///< in the store
    std::string m_iconImg;
    std::string m_detailImg;
    std::string m_tagCategory;
    int m_paidGem = 0;
    int m_freeGem = 0;
    int m_limit = 0;
    std::vector<PackageReward> m_rewards;
    std::string m_groupId; ///< of the players to whom it is offered

    int m_boughtCount = 0;
    std::int64_t m_userStartTime = 0;
    std::int64_t m_userEndTime = 0; ///< the last second of the window, or the end of a bought ticket
    std::int64_t m_buyTime = 0;
};

struct TargetPackageEventItem
{
    int id = 0;
    int show_day = 0;   ///< days for which it is offered
    int hidden_day = 0; ///< days after those, in which nothing is
    std::string icon_img;
    std::string detail_img;
    std::string productId;
    std::string tag_category;
    int paid_gem = 0;
    int free_gem = 0;
};

/// A row of offers with pauses between them, counted from a time that the server gives each player. The last
/// one comes back again and again.
class TargetPackageEvent : public GemPackageEvent
{
public:
    bool setInfo(const Json::Value& event) override;
    void setData(const Json::Value& state);
    bool isEnable() const override;
    /// Seconds until the offer, or the pause, is over.
    std::int64_t getRemainTime() const override;

    /// Null during a pause.
    const TargetPackageEventItem* getEnableItem() const { return phase().item; }
    /// Makes that item the package, to be bought once. Answers it.
    const TargetPackageEventItem* setInheritanceData();

    std::vector<TargetPackageEventItem> m_targetItems;
    std::int64_t m_targetStartTime = 0; ///< 0: nothing is offered to this player

private:
    struct Phase
    {
        const TargetPackageEventItem* item;
        std::int64_t secondsLeft;
    };
    Phase phase() const;
};

struct GemPackageEventStepUpItem
{
    int step = 0;
    std::string subImg;
    std::string productId;
    int paid_gem = 0;
    int free_gem = 0;
    int m_limit = 0;
    PackageReward m_reward;

    int m_boughtCount = 0;
    bool m_soldOut = false;
    std::string price; ///< as the store tells it
    std::string m_displayPrice;
};

/// Offers that are bought one after the other.
class GemPackageEventStepUp : public GemPackageEvent
{
public:
    bool setInfo(const Json::Value& event) override;
    void setData(const Json::Value& state);
    /// Window, limit and group play no part here.
    bool isEnable() const override;

    /// Null when all are sold out.
    GemPackageEventStepUpItem* getCurrentStepInfo();
    bool isAllSoldOut() const;
    /// Counts one purchase.
    void purchasedComplete();
    /// Makes the first step that is not sold out the current one, and its product that of the package.
    void updateCurStepInfo();

    int m_curStep = 1;
    std::vector<GemPackageEventStepUpItem> m_steps; ///< by their numbers
};
