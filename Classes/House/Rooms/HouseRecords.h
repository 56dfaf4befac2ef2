// The rooms of the house and the kinds of things and people in it, as the master data lists them.
#pragma once

#include "Base/STR.h"
#include "Data/GachaInfo.h"
#include "Data/Object.h"
#include "Data/ResidentInfo.h"
#include "Engine.h"
#include "engine/Geometry.h"

#include <json/value.h>

#include <map>
#include <string>
#include <vector>

/// One kind of thing that can be placed in a room. It is paid from the farm's purse.
class HouseObject : public ObjectKind
{
public:
    const std::string& getName() const;
    const std::string& getDescription() const;
    /// How many stars it has.
    int getRankToInt() const;
    /// Floors and walls lie under everything: a room has one of each.
    bool isFloorOrWall() const { return type == "HOUSE_TILE" || type == "HOUSE_WALL"; }

    std::string rankType; ///< "S", then "A" to "D"
    int unlockLevel = 0;
    int layerSeq = 0;
    std::string decoType;
    std::string decoPurchaseType;
    int decoSize = 0;
    int decoSetId = 0;
    int decoPoint = 0;

private:
    Copies currentCopies() const override;
    Copies nextCopies() const override;
    void reportPayment(CURRENCY_TYPE currency, int amount) const override;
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

// --- Rooms -------------------------------------------------------------------------------------------------

/// What stands in a room from the start. The player cannot move it.
struct HouseFixedObject
{
    int objectId = 0;
    Point tile;
};

/// The things in a room cover so many tiles, and each from min on costs so many percent of its score.
struct HouseRoomScorePenalty
{
    int min = 0;
    int max = 0;
    float penalty = 0;
};

/// A house in one of its sizes. Points are tiles.
struct HouseRoomInfo
{
    /// In two lines.
    const std::string& getName() const;
    std::string pictureFile() const;

    int houseId = 0;
    int expandId = 0;
    HouseFixedObject outfield;      ///< what is seen outside
    HouseFixedObject outfieldTheme; ///< the same, when a gacha shows the room
    HouseFixedObject rug;
    int tileObjectId = 0; ///< lies on the extra floor layer
    Point initPos;        ///< where the camera begins,
    Point frontDoorPos;   ///< where it shows the door
    Point purchasePos;    ///< and what was bought
    Point residentPos;
    float minZoom = 0;
    float maxZoom = 0;
    float defaultZoom = 0;
    float minCushionZoom = 0; ///< a pinch may go so far, and springs back
    float maxCushionZoom = 0;
    std::string mapHouse;         ///< base names of the map's files
    std::string mapHouseShowRoom; ///< when a gacha shows the room
    int expandSize = 0;
    Price price; ///< a currency
    int unlockLevel = 0;
    int limitBuildingTileDeco = 0;                ///< at most so many things that yield something
    std::vector<HouseRoomScorePenalty> penalties; ///< by min
};

// --- Shop --------------------------------------------------------------------------------------------------

enum HOUSE_SHOP_TYPE : int
{
    HOUSE_SHOP_DECO = 1,
    HOUSE_SHOP_ROOM_COIN = 2
};

/// What the shop of the house sells: a thing for the room, at the price of its kind, or goods for room coins.
class HouseShopItem
{
public:
    /// What so many of them cost; a sale counts.
    int priceOf(int count) const { return count * (salePrice != 0 ? salePrice : price.value); }
    /// 0 for a place that the shop leaves blank.
    int objectId() const { return static_cast<int>(goods.id); }
    /// By which the master data call it new.
    int markId() const { return kind == HOUSE_SHOP_ROOM_COIN ? shopId : objectId(); }
    bool isSoldOut() const { return kind == HOUSE_SHOP_ROOM_COIN && boughtCount >= goodsLimit; }

    HOUSE_SHOP_TYPE kind = HOUSE_SHOP_DECO;
    Reward goods;
    std::string category; ///< of a thing, its type
    int orderSeq = 0;

    // --- Goods for room coins ------------------------------------------------------------------------------
    int shopId = 0;
    ObjectPrice price;
    int salePrice = 0; ///< 0: no sale
    int salePercent = 0;
    int goodsLimit = 0; ///< purchases
    int boughtCount = 0;

    // --- These change while playing ------------------------------------------------------------------------
    bool isNew = false;
    bool isNewSeen = false;
    bool isJustBought = false;
};

// --- Gacha -------------------------------------------------------------------------------------------------

class HouseGachaInfo : public GachaInfo
{
public:
    Price changePrice;        ///< in gems, for one who has too few tickets; 0 without
    std::int64_t themeId = 0; ///< 0: without a room to look at
    int houseId = 0;
    Json::Value theme;        ///< what stands in that room, and who lives there: written as a house
    bool isInvisible = false; ///< changes while playing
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

class HouseResidentInfo : public DwellerInfo
{
public:
    /// What his rank is worth in the room's score.
    float getScore() const;

    int houseResidentId = 0;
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

/// One of the bonuses in a room's score: "set_complete_bonus", "unit_bonus" or "set_bonus".
struct HouseRoomBonus
{
    const char* kind;
    float value;
    int change = 0; ///< 1: it rose, −1: it fell
};
