// The events that raise a reward while they run, and the small ones that give a present: for inviting
// friends, for a first purchase, for a coupon.
#pragma once

#include "Events/EventInfo.h"
#include "Events/RewardSteps.h"

enum RewardUpKind
{
    REWARD_UP_INVALID = -1,
    REWARD_UP_ORDER,
    REWARD_UP_ORDER_MASS,
    REWARD_UP_ORDER_NPC,
    REWARD_UP_DAILY_MISSION,
    REWARD_UP_FRIEND_INVITE,
    REWARD_UP_HELP,
    REWARD_UP_DELIVERY_ITEM,
    REWARD_UP_TSURI_FISH_FINISH
};

/// Multiplies one kind of reward.
class RewardUpEvent : public EventInfo
{
public:
    bool setInfo(const Json::Value& event) override;
    static RewardUpKind toRewardType(std::string_view name);
    /// An event for items is for all of them.
    bool raises(int id) const;

    RewardUpKind kind = REWARD_UP_INVALID;
    int productId = 0;
    std::string productType;
    float rate = 1;
};

struct ProductBonusList
{
    std::string bonusUpType; ///< the kind of order: "ORDER", "ORDER_NPC", "ORDER_MASS"
    std::string prdType;
    int prdId = 0;
};

/// Orders that ask for certain products pay more.
class ProductBonusEvent : public EventInfo
{
public:
    bool setInfo(const Json::Value& event) override;
    bool lists(std::string_view orderKind, int productId) const;

    std::string effectName;
    float bonusRate = 1;
    float halfBonusRate = 1;
    std::vector<ProductBonusList> bonusList;
};

struct InviteReward : Reward
{
    int goal = 0;
    bool isRandom = false; ///< then the server draws it, and the reward here is empty
    bool claimed = false;
};

class InviteEvent : public EventInfo
{
public:
    bool setInfo(const Json::Value& event) override;
    void setData(const Json::Value& state);
    /// Claims what the count has earned. False when there is nothing.
    bool check();
    bool needClaim() const;
    void setClaimed(int rewardCount) { markClaimedUpTo(steps, rewardCount); }
    void userDataReset() override { markUnclaimed(steps); }

    std::vector<InviteReward> steps; ///< as the master file lists them
    int count = 0;                   ///< friends invited
};

class BeginningGemEvent : public EventInfo
{
public:
    bool setInfo(const Json::Value& event) override;
    void setData(const Json::Value& state);
    /// The player has had the bonus as often as it is given.
    bool isUsedUp() const { return count >= goal; }

    Reward reward;
    int goal = 0;
    bool isRead = false;
    int count = 0; ///< times received
};

class CouponEvent : public EventInfo
{
public:
    bool setInfo(const Json::Value& event) override;
    void setData(const Json::Value& state);

    int limit = 0;
    int count = 0; ///< times used
};
