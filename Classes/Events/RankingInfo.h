// What the events have in common in which a score earns rewards at once, and a rank at the end.
#pragma once

#include "Data/Reward.h"
#include "Events/EventInfo.h"

struct RankingReward
{
    int rankFrom = 0;     ///< of a reward for ranks: the first of them
    int goal = 0;         ///< the score that earns it, or the last rank that does
    bool claimed = false; ///< of a reward for a score
    std::vector<Reward> rewards;
};

/// One row of a ranking.
struct RankingPerson
{
    std::int64_t userId = 0;
    std::string mid;
    std::string nickname;
    int level = 0;
    int ranking = 0;
    int score = 0;
    std::string imgUrl;
};

class RankingInfo : public EventInfo
{
public:
    /// Null for an id that names no such event.
    static RankingInfo* find(int eventId);

    /// The score that earns the next reward.
    virtual int getNextScore() const = 0;
    /// Whether the score has earned a reward that is not claimed.
    bool needClaim() const;
    void setClaimed(int lastRewardScore);
    void userDataReset() override;

    std::vector<RankingReward> scoreRewards;   ///< rising
    std::vector<RankingReward> rankingRewards; ///< from the first rank down
    int conditionLevel = 0;
    int score = 0;
    int myRank = 0;
    std::vector<RankingPerson> topList;  ///< the leading places
    std::vector<RankingPerson> nearList; ///< those around the player's own

protected:
    /// From one element of "event_detail": the level, and more rewards of both kinds.
    void readDetail(const Json::Value& detail, std::string_view scoreRewardKey = "score_reward");
    /// Claims what the score has earned. False when there is nothing.
    bool claim(const std::string& type);
    /// 0 when all are claimed.
    int firstUnclaimedScore() const;
};
