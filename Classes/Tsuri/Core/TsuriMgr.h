// The master data of fishing: areas, spots, fish and gear. Besides, it knows which spots are open to the
// player, and what he has caught so far.
#pragma once

#include "Base/Singleton.h"
#include "Data/Currency.h"
#include "Data/GachaTable.h"
#include "Tsuri/Core/TsuriInfo.h"
#include "Tsuri/Gear/RodOrder.h"
#include "Tsuri/Shops/TsuriShopItem.h"

#include <map>
#include <string>
#include <vector>

class TsuriMgr : public Singleton<TsuriMgr>
{
public:
    /// Takes the whole file. What an earlier one has left goes.
    bool initInfo(const Json::Value& root);
    void clear();
    static const TsuriFactors& factors() { return instance()->m_factors; }
    void setFactors(const Json::Value& section);

    // --- Areas and spots -----------------------------------------------------------------------------------
    // Lookups give null, 0 or an empty list for what is not there.

    int getAreaCnt() const { return static_cast<int>(m_areas.size()); }
    int getAreaId(int index) const;
    const std::vector<int>& getSpotIds(int areaId) const;
    const SpotInfo* getSpotInfo(int areaId, int index) const;
    const SpotInfo* getSpotInfoBySpotId(int spotId) const;
    int getAreaIdBySpotId(int spotId) const;
    int getSpotAreaCode(int spotId) const;
    /// Works out anew which spots are open to the player. Quietly, none of them is marked as new. True when
    /// one was.
    bool updateSpotUnlockData(bool quiet);
    /// The player has seen that the spot is open.
    void clearNewUnlock(int spotId);

    // --- Fish and baits ------------------------------------------------------------------------------------

    const FishInfo* getFishInfo(int fishId) const;
    int getFishCount() const { return static_cast<int>(m_fish.size()); }
    /// The rarest last.
    const std::vector<FishInfo>& getSpotFishInfos(int spotId) const;
    const FishMovePattern* getFishMovePattern(int patternId) const;
    const BaitInfo* getBaitInfo(int baitId) const;

    // --- Levels --------------------------------------------------------------------------------------------

    /// What the level needs to reach the next one; 0 at the last.
    int getNeedExp(int level) const;
    /// False when there are none.
    bool getLevelRewards(int level, std::vector<const Reward*>& out) const;
    /// The fishing level from which the player can have some of it.
    int getCurrencyUnlockLevel(CURRENCY_TYPE currency) const;

    // --- Rods, accessories, boosts -------------------------------------------------------------------------

    const RodInfo* getRodInfo(int rodId) const;
    int getRodRarity(int rodId) const;
    /// It never wears out.
    static bool isBasicRod(int rodId) { return rodId == 10001; }
    int getRodNeedExp(int rarity, int level) const;
    int getRodMaxLevel(int rarity) const;
    int getRodMaxLevelWithId(int rodId) const { return getRodMaxLevel(getRodRarity(rodId)); }
    int getRodComposeExp(int rarity) const;
    const TsuriAccessoryInfo* getAccessoryInfo(int accessoryId) const;
    const TsuriBoostInfo* getBoostInfo(int boostId) const;
    const TsuriBoostInfo* getExpBoostInfo() const;
    /// By how much experience is multiplied at this moment.
    float getRewardUpExpBoostRate() const;

    // --- Shops: Tsuri/Shops/TsuriMgrShops.cpp --------------------------------------------------------------
    // Offers hold until the next list comes: screens keep the shop id.

    /// The rods and baits on sale.
    void setShopItems(const Json::Value& result);
    /// What fish balls are exchanged for, and how much of it the player has had.
    void setShopItemsFishBall(const Json::Value& result);
    void setFishBallInfo(const Json::Value& info);
    /// When other things are exchanged, and all prices may change; in server seconds.
    std::int64_t getFishBallResetTime() const { return m_fishBallResetTime; }
    /// Rods as the player has filtered and ordered them; at a spot, only the baits that can be used there.
    std::vector<const TsuriShopItem*> getShopItems(TSURI_SHOP_TYPE shop) const;
    const TsuriShopItem* getShopItem(int shopId) const;
    TsuriFishBallShopInfo& getFishBallInfo(int shopId);
    /// How many more the player can exchange until the next reset.
    int getFishBallLeftCount(const TsuriShopItem& item) const;
    bool isFishBallitemSoldOut(const TsuriShopItem& item) const { return getFishBallLeftCount(item) < 1; }
    /// Whether the player's fish balls are enough for one.
    bool getFishBallCheck(const TsuriShopItem& item) const;

    const RodOrder& getRodShopOrder() const { return m_rodShopOrder; }
    void setRodShopItemColorFilter(int colorId) { m_rodShopOrder.colorId = colorId; }
    void setRodShopItemSpotTypeFilter(int spotType) { m_rodShopOrder.spotType = spotType; }
    void setRodShopItemSortType(int sortType, bool ascend);

    // --- Gachas --------------------------------------------------------------------------------------------

    /// Those on offer now, in the order of the shop.
    int getValidGachaInfoSize() const;
    const GachaInfo* getGachaInfo(int position) const;
    const GachaInfo* getGachaInfoById(int gachaId) const;
    /// The first whose name begins this one: a ticket names its gacha so.
    const GachaInfo* getGachaInfo(const std::string& name, bool isEvent) const;
    /// Whether the button to the gachas has something new to show, and when that may change next.
    bool existNewEventGacha() const;
    std::int64_t getGachaRefreshNeedTime() const;

    // --- What the player has caught ------------------------------------------------------------------------

    /// Today's catches are those of this day, also when it has just begun.
    TsuriProfile getProfile() const;
    void setProfile(const Json::Value& profile);
    void updateProfile(int fishId, int length);
    /// For a catch that he shows to his friends.
    int getTimelineRewardGem() const;

private:
    void setExpList(const Json::Value& list);
    void setSpots(const Json::Value& list);
    void setBaits(const Json::Value& list);
    void setFish(const Json::Value& list);
    void setFishMovePatterns(const Json::Value& list);
    void setRods(const Json::Value& list);
    void setRodExpMap(const Json::Value& map);
    void setRodRanks(const Json::Value& list);
    void setLevelRewards(const Json::Value& list);
    void setBoosts(const Json::Value& list);
    void setAccessories(const Json::Value& list);
    void setGachas(const Json::Value& list) { m_gachas = gachas::read(list); }
    const RodExpInfo* rodExpInfo(int rarity) const;

    std::vector<int> m_expList;
    std::vector<Reward> m_levelRewards;
    std::vector<SpotInfo> m_spots;
    std::map<int, std::vector<int>> m_areas;
    std::vector<BaitInfo> m_baits;
    std::vector<FishInfo> m_fish;
    std::map<int, std::vector<FishInfo>> m_spotFish;
    std::vector<FishMovePattern> m_fishMovePatterns;
    std::vector<RodInfo> m_rods;
    std::vector<RodExpInfo> m_rodExpInfos;
    std::vector<RodRankInfo> m_rodRanks;
    std::vector<TsuriAccessoryInfo> m_accessories;
    std::vector<TsuriBoostInfo> m_boosts;
    std::vector<TsuriShopItem> m_shopItems;
    std::vector<TsuriFishBallShopInfo> m_fishBallInfos;
    std::int64_t m_fishBallResetTime = 0;
    RodOrder m_rodShopOrder{.sortType = TSURI_SORT_RARITY};
    GachaTable m_gachas;
    TsuriFactors m_factors;
    TsuriProfile m_profile;
    std::int64_t m_profileDay = 0;
};
