// One bingo card: the missions in its cells, its lines, what each of them earns, and how far the player is.
#pragma once

#include "Data/Reward.h"
#include "Events/EventInfo.h"

#include <map>

struct BingoCondition
{
    int mission_id = 0; ///< also the number of its pictures and its text
    std::string mission_type;
    int condition_value = 0; ///< the goal
    int progress_value = 0;
    std::int64_t start_time = 0; ///< of a mission with a deadline; 0 before it has begun
};

struct BingoLineList
{
    std::string line_id; ///< the diagonals are "d1" and "d2"
    std::vector<int> mission_id_list;
};

struct BingoReward : Reward
{
    bool is_complete = false;
    bool is_reward = false; ///< it has been claimed
};

class BingoEvent : public EventInfo
{
public:
    /// Five by five, with a free middle.
    static constexpr std::size_t kMostConditions = 24;

    bool setInfo(const Json::Value& event) override;
    /// From the player's state.
    void updateProgress(const Json::Value& state);
    void userDataReset() override;
    /// The first mission that counts this deed, or null.
    BingoCondition* getCondition(const std::string& type);

    std::vector<BingoCondition> conditions; ///< cell by cell
    std::vector<BingoLineList> lines;
    std::map<int, BingoReward> slotRewards; ///< by mission id
    std::map<std::string, BingoReward> lineRewards;
    BingoReward totalReward;
    std::int64_t level = 0;

private:
    void readCard(const Json::Value& condition);
    void readCardRewards(const Json::Value& reward);
};
