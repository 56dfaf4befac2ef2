// The master data of the house: its furniture, residents and scores. A record keeps its address until its
// table is filled anew or cleared. Being the one object that every screen of the house reaches, it also holds
// a few values that they hand to each other, and knows the way from house to house.
#pragma once

#include "Base/Singleton.h"
#include "Engine.h"
#include "House/HouseRecords.h"
#include "engine/Geometry.h"
#include "engine/Json.h"

#include <set>

class HouseMgr : public Singleton<HouseMgr>
{
public:
    /// Takes the whole file. Nothing in it makes it fail.
    bool initInfo(const Json::Value& root);
    /// For a restart. Residents, factors and the rewards of decorations stay until the next file.
    void clear();

    // --- Looking up: null when there is none ---------------------------------------------------------------
    const HouseObject* getObject(int objectId) const;
    const HouseObject* getObject(const std::string& objectCode) const;
    HouseBuilingDecoReward* getBuildingDecoReward(int houseObjectId);
    HouseResidentInfo* getHouseResidentInfo(int residentId);
    /// Any that the gacha can give.
    const HouseResidentInfo* getRandHouseResidentInfo() const;
    const HouseGradeInfo* getResidentSlot(int grade) const;
    int getSetComplteBonus(int setId) const;

    /// Marks the decorations that the player has exchanged.
    void setResidentDecoStatus(const Json::Value& list);

    /// Opens that user's house, or his farm when m_returnToFarm is set. 0 is the pending user, or the player.
    void moveStage(std::int64_t userId);

    int getRoomScore(bool) const { return PENDING("house rooms: HouseMgr::getRoomScore"), 0; }

    // No picture of a room is ever taken.
    void setSaveSnapShot(bool) {}
    bool saveSnapShot(bool) { return false; }
    bool isFirstSnapShot() const { return false; }

    // --- Tables that features walk -------------------------------------------------------------------------
    std::map<std::string, HouseObject> m_objects;              ///< by code
    std::map<int, std::vector<const HouseObject*>> m_decoSets; ///< by set id, the highest rank first
    std::vector<HouseResidentInfo> m_residents;

    HouseFactors m_factors;
    std::vector<HouseScoreDeco> m_decoTypeValues;
    std::vector<HouseScoreDecoType> m_decoPurchaseTypeValues;
    std::vector<HouseScoreResident> m_residentGradeValues;
    std::vector<HouseScoreResidentLevel> m_residentLevelValues;
    std::vector<HouseScoreSet> m_setCounts;
    std::vector<HouseScoreSet> m_setCompleteBonuses;
    Reward m_allCompleteReward; ///< of the daily missions
    std::set<int> m_newIds;     ///< of what the shop marks as new

    // --- What screens hand to each other -------------------------------------------------------------------
    int m_houseGrade = 0; ///< of the house that is shown
    std::int64_t m_pendingUserId = 0;
    bool m_returnToFarm = false;
    int m_lastRoomScore = 0;
    int m_lastBonusScore = 0;
    static constexpr Point kNoOffset{-1, 0};
    Point m_shopScrollOffset = kNoOffset;

private:
    void setObjects(const Json::Value& list);
    void setSetObjectList();
    void setObjectPrices(const Json::Value& list, bool deleteList);
    void setObjectUnlockLevel(const Json::Value& list);
    void setBuildingDecoReward(const Json::Value& list);
    void setFactors(const Json::Value& factors);
    void setJsonFactors(const Json::Value& factors);
    void setResidents(const Json::Value& list);
    static void setResidentDecoList(const Json::Value& decoList, HouseResidentInfo& resident);
    void setResidentSlotList(const Json::Value& list);
    HouseObject* findObject(int objectId) const;

    std::map<int, HouseObject*> m_objectsById;
    std::vector<HouseBuilingDecoReward> m_buildingDecoRewards;
    std::vector<HouseGradeInfo> m_houseResientSlot;
};
