// The events that bring a lottery for a while, or change its terms.
#pragma once

#include "Data/Reward.h"
#include "Events/EventInfo.h"
#include "Events/RewardSteps.h"

#include <map>

/// An event about one lottery.
class GachaEvent : public EventInfo
{
public:
    bool setInfo(const Json::Value& event) override;

    int gachaId = 0;
};

class GachaNewEvent : public GachaEvent
{
};

/// Another lottery stands in the place of this one.
class GachaChangeEvent : public GachaEvent
{
public:
    bool setInfo(const Json::Value& event) override;

    int eventGachaId = 0;
};

/// Only so many pulls.
class GachaLimitEvent : public GachaEvent
{
public:
    bool setInfo(const Json::Value& event) override;
    void setData(const Json::Value& state);

    int limitCount = 0;
    int pickedCount = 0;
};

/// Nothing comes out twice. Its contents are its only limit.
class GachaNonOverlapEvent : public GachaLimitEvent
{
public:
    bool setInfo(const Json::Value& event) override { return GachaEvent::setInfo(event); }

    std::vector<std::int64_t> drawnIds; ///< products that have come out since the last reset
};

/// The player names the resident whom he hopes for.
class GachaChoiceEvent : public GachaLimitEvent
{
public:
    bool setInfo(const Json::Value& event) override;
    /// Never below 0.
    int getLeftCount() const;
};

/// An event whose terms change with the number of pulls, and which may bring screens of its own.
class GachaCountEvent : public GachaEvent
{
public:
    bool setInfo(const Json::Value& event) override;
    void setCount(const Json::Value& state);

    std::string detailUIFile; ///< the result screen; empty for the usual one
    std::string popupUIFile;  ///< the popup that asks for the pull; likewise
    int limitCount = 0;       ///< 0 for no limit
    int count = 0;            ///< pulls so far

    bool isDrawn = false; ///< from the reply to a pull until its result screen closes
};

/// Certain numbers of pulls earn a reward.
class GachaStepUpEvent : public GachaCountEvent
{
public:
    bool setInfo(const Json::Value& event) override;
    void setData(const Json::Value& state);
    /// Marks the steps up to this number of pulls.
    void setClaimed(int lastRewardCount) { markClaimedUpTo(countRewards, lastRewardCount); }
    void userDataReset() override { markUnclaimed(countRewards); }

    std::vector<OrderCountReward> countRewards; ///< rising
    bool isCountRewardPending = false;          ///< the result screen has yet to announce one
};

class HouseGachaStepUpEvent : public GachaStepUpEvent
{
};

struct GachaDisCount
{
    int index = 0; ///< pulls before this one
    float percent = 0;
};

/// Each of the first pulls has a discount of its own.
class GachaDisCountEvent : public GachaCountEvent
{
public:
    bool setInfo(const Json::Value& event) override;
    /// Of the next pull; 0 when the steps are used up.
    float getDisCountPersent() const { return percentOfStep(count); }
    float percentOfStep(int index) const;

    std::vector<GachaDisCount> steps;
};

/// Certain pulls bring something on top.
class GachaBonusRewardEvent : public GachaCountEvent
{
public:
    bool setInfo(const Json::Value& event) override;

    std::map<int, Reward> bonusRewards; ///< by the count that the pull reaches
};
