// The goal that all players work towards by handing in one item, and the time after it in which its ranking
// is shown. The score of both is what the player himself has handed in.
#pragma once

#include "Events/RankingInfo.h"

class ContributionEvent : public RankingInfo
{
public:
    /// The last one that has begun, also when it is over; null before the first.
    static ContributionEvent* latest();
    bool setInfo(const Json::Value& event) override;
    void setData(const Json::Value& state);
    int getNextScore() const override { return firstUnclaimedScore(); }
    /// Claims what the player's own count has earned. False when there is nothing.
    bool check() { return claim("ORDER_EVERY_COUNT"); }

    int itemId = 0;
    std::string itemCode;      ///< empty when the master data lacks the item
    RankingReward clearReward; ///< for everybody, when the goal is reached
    std::int64_t totalGoal = 0;
    std::int64_t globalCount = 0;
};

class ContributionViewEvent : public RankingInfo
{
public:
    bool setInfo(const Json::Value& event) override;
    int getNextScore() const override { return firstUnclaimedScore(); }

    /// The event whose result this is, with the item, the goal and the count of all; or null.
    const ContributionEvent* getEventData() const { return setEventData(); }
    /// The same, for changing.
    ContributionEvent* setEventData() const;
};
