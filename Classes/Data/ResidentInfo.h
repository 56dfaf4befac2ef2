// One kind of resident, with the rewards of each of its levels, and the tables that rate residents at work.
#pragma once

#include "Data/Reward.h"

#include <cstdint>
#include <map>
#include <string>
#include <vector>

namespace engine {
class Picture;
}

/// A reward that comes again and again.
class AutoGenReward : public Reward
{
public:
    void regenerate(std::int64_t from)
    {
        start = from;
        end = from + time;
    }
    void clear() { start = end = 0; }
    /// The small icon of what it gives; a kind that has none leaves the picture as it is.
    void setRewardIcon(engine::Picture* picture) const;

    int time = 0; ///< seconds until it is there again
    std::int64_t start = 0;
    std::int64_t end = 0;
};

struct ResidentBonusReward
{
    int bonusGrade = 0;
    std::vector<Reward> bonusRewardList;
};

/// How rare a resident of that rank is: from 1 for the common ones to 5.
int rankToInt(const std::string& rank);

/// What the kinds of the farm's residents and of the house's lodgers have in common.
class DwellerInfo
{
public:
    int getRankToInt() const { return rankToInt(rank); }
    /// How many rewards are gathered at this level before the next; 0 when there is no next.
    int getLevelUpExp(int level) const;

    int maxGrade = 0;
    std::string rank;
    std::string name;
    std::string uiFile; ///< base name
    bool isInGacha = false;
    std::map<int, AutoGenReward> autoGenRewards; ///< by level
    std::vector<int> levelUpExps;
    bool isNew = false; ///< the player has won him, and not yet seen him in a list
};

class ResidentInfo : public DwellerInfo
{
public:
    static constexpr int kHighestLevel = 5;

    /// These two are null for a level that has none.
    const AutoGenReward* getReward(int level) const;
    const std::vector<Reward>* getBonusRewardList(int level) const;
    /// Which box the bonus comes in, from 1.
    int getBonusGrade(int level) const;
    /// Whether this resident is an expert there.
    bool isAdminBuilding(int objectId) const;
    /// Whether winning him is of use to a player who has him at this level; 0 stands for not at all.
    bool gainsFromAnother(int level) const { return level == 0 || level < maxGrade; }

    int residentId = 0;
    std::string attributeType;
    std::string collaboType;
    std::map<int, ResidentBonusReward> bonusRewards; ///< by level
    std::vector<int> adminBuildings;                 ///< object ids
    std::int64_t regTime = 0;                        ///< when the player got this resident
};

/// Somebody who comes with orders and missions, but never lives here.
class Character
{
public:
    /// In the player's language.
    const std::string& getName() const;

    int id = 0;
    std::string name;
};

/// How much quicker a building works with a resident of this rank and level.
struct WorkerInfo
{
    std::string rank;
    int level = 0;
    int efficiency = 0;
};
