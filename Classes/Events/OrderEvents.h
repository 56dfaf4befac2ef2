// The events about orders: those that count them, and those that add to what they pay.
#pragma once

#include "Engine.h"
#include "Events/EventInfo.h"
#include "Events/OutlineColors.h"
#include "Events/RewardSteps.h"

/// Rewards for so many orders of the board, or for so many trains.
class OrderCountEvent : public EventInfo
{
public:
    bool setInfo(const Json::Value& event) override;
    void setData(const Json::Value& state);
    /// Claims what the count has earned. False when there is nothing.
    bool check(const std::string& type);
    bool needClaim() const;
    void setClaimed(int rewardCount) { markClaimedUpTo(steps, rewardCount); }
    void userDataReset() override { markUnclaimed(steps); }
    /// Whether the player has the level for some step.
    bool checkLevel() const;
    int getMaxGoal() const { return steps.empty() ? 0 : steps.back().goal; }

    std::vector<OrderCountReward> steps; ///< as the master file lists them
    int count = 0;
};

/// A present for filling a train.
class MassOrderBonusEvent : public EventInfo
{
public:
    bool setInfo(const Json::Value& event) override;
    void setData(const Json::Value& state);

    std::string iconImage;
    std::string detailImage;
    std::vector<Reward> rewards;
    bool rewardable = false;
    bool getAlready = false;
};

/// Visitors and trains pay something more, which is marked by an outline.
class OrderBonusEvent : public EventInfo
{
public:
    bool setInfo(const Json::Value& event) override;
    /// For "order_npc_reward" or "order_mass_reward"; empty when there is none.
    Reward getReward(std::string_view orderKind) const;
    /// For "ORDER_NPC" and the like; null when the event names none.
    const Color* getBonusColor(std::string_view outlineType) const { return m_bonusColors.find(outlineType); }

    int conditionLevel = 0;

protected:
    /// Reads the level and the colours, and answers the "reward" that holds them: that of the last detail.
    const Json::Value& readLevelAndColors(const Json::Value& event);

private:
    OutlineColors m_bonusColors;
    std::vector<std::pair<std::string, Reward>> m_rewards;
};

/// The orders themselves carry the bonus, so they are fetched anew when it starts.
class OrderRewardEvent : public OrderBonusEvent
{
public:
    bool setInfo(const Json::Value& event) override;

    bool ordersRefreshed = false;
};
