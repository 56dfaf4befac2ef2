// The kinds of things and people in the house, as the master data lists them.
#pragma once

#include "Base/STR.h"
#include "Data/Object.h"
#include "Data/ResidentInfo.h"
#include "engine/Log.h"

#include <map>
#include <string>
#include <vector>

/// One kind of thing that can be placed in a room.
class HouseObject : public ObjectPriceInterface
{
public:
    const std::string& getName() const { return STR::getHouse(id); }
    PriceList getInsufficientPrices(bool /*forDelete*/) const override
    {
        return PENDING("house rooms: HouseObject::getInsufficientPrices"), PriceList();
    }

    int id = 0;
    std::string code;     ///< its icon is the code and "_icon.png"
    std::string uiFile;   ///< base name
    std::string type;     ///< "HOUSE_TILE", "HOUSE_WALL_DECO" …
    std::string rankType; ///< "S", then "A" to "D"
    int parentObjectId = 0;
    bool visible = false; ///< in the shop
    Object::PRICE_RULE makePriceRule = Object::NO_RULE;
    Object::PRICE_RULE deletePriceRule = Object::NO_RULE;
    int unlockLevel = 0;
    PriceList makePrices;
    PriceList deletePrices;
    std::vector<ObjectUnlock> unlocks; ///< sorted
    int layerSeq = 0;
    std::string decoType;
    std::string decoPurchaseType;
    int decoSize = 0;
    int decoSetId = 0;
    int decoPoint = 0;
};

/// What a decoration yields, one reward of its list after the other.
class HouseBuilingDecoReward : public AutoGenReward
{
public:
    void regenerate(std::int64_t startTime)
    {
        AutoGenReward::regenerate(startTime);
        currentIndex = 0;
        if (!rewardList.empty())
            static_cast<Reward&>(*this) = rewardList.front();
    }
    void clear()
    {
        AutoGenReward::clear();
        currentIndex = 0;
    }

    int houseObjectId = 0;
    int currentIndex = 0;
    std::vector<Reward> rewardList;
    int unlockLevel = 0;
};

// --- Residents ---------------------------------------------------------------------------------------------

struct HouseResidentBonusReward
{
    int bonusGrade = 0;
    std::vector<Reward> rewards; ///< by the unlock level of their items
};

/// A decoration that a resident can be exchanged for.
struct HouseResidentDeco
{
    int houseResidentId = 0;
    int exchangeId = 0;
    int price = 0;
    int level = 0;
    int orderSeq = 0;
    std::vector<Reward> rewards; ///< one
    bool exchanged = false;      ///< changes while playing
};

class HouseResidentInfo
{
public:
    int houseResidentId = 0;
    std::string uiFile; ///< base name
    bool isNew = false; ///< changes while playing
    int maxGrade = 0;
    bool isInGacha = false;
    std::string rank;
    std::string name;
    std::map<int, AutoGenReward> autoGenRewards; ///< by grade
    std::vector<int> levelUpExps;
    std::map<int, HouseResidentBonusReward> bonusRewards; ///< by grade
    std::vector<HouseResidentDeco> decoList;
};

// --- Factors and the tables of the room score --------------------------------------------------------------

/// Each is named after its name in the master data.
struct HouseFactors
{
    int socialVisitResidentRewardMin = 0;
    int socialVisitResidentRewardMax = 0;
    int socialVisitResidentRewardLeaf = 0;
    int socialVisitResidentRewardMaxLeaf = 0; ///< a day
    int recommendUserRefreshTime = 0;         ///< seconds
    int roomScoreSetItemCount = 0;
    int timelineRewardGem = 0;
};

template <class Key, class Value>
struct HouseScore
{
    Key key;
    Value value;

    bool operator==(const HouseScore&) const = default;
};

using HouseScoreDeco = HouseScore<std::string, float>;     ///< by decoration type
using HouseScoreDecoType = HouseScore<std::string, int>;   ///< by purchase type
using HouseScoreResident = HouseScore<std::string, float>; ///< by rank
using HouseScoreResidentLevel = HouseScore<int, float>;
using HouseScoreSet = HouseScore<int, int>; ///< by set id
