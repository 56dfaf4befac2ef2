// The master data of the house: its furniture, residents and rooms. A record keeps its address until its
// table is filled anew or cleared. Being the one object that every screen of the house reaches, it also has
// the score of the room, the shop's list and the room's floor and walls, each a base of its own; it knows the
// way from house to house, and holds a few values that screens hand to each other.
#pragma once

#include "Base/Singleton.h"
#include "Data/GachaTable.h"
#include "Engine.h"
#include "House/Rooms/HouseRecords.h"
#include "House/Rooms/HouseShopList.h"
#include "House/Rooms/HouseSurfaces.h"
#include "House/Rooms/RoomScore.h"
#include "engine/Geometry.h"
#include "engine/Json.h"

class HouseMgr : public Singleton<HouseMgr>, public RoomScore, public HouseShopList, public HouseSurfaces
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
    /// Whether the house can have no more residents than with this one.
    bool isMaxResidentSlotGrade(int grade) const;
    /// What belongs to it, the highest rank first.
    std::vector<const HouseObject*> getDecoSet(int setId) const;

    // --- Rooms: one for each house and each of its sizes ---------------------------------------------------
    const HouseRoomInfo* getHouseRoomInfo(int houseId, int expandId) const;
    const HouseRoomInfo* getHouseRoomInfoByIndex(int houseId, int index) const;
    int getHouseRoomInfoSize(int houseId) const;
    /// The one on the stage.
    const HouseRoomInfo* getCurrentRoomInfo() const;

    /// Marks the decorations that the player has exchanged.
    void setResidentDecoStatus(const Json::Value& list);

    /// Opens that user's house, or his farm when m_returnToFarm is set. 0 is the pending user, or the player.
    void moveStage(std::int64_t userId);

    // --- The gachas of the house (Rooms/HouseGachaList.cpp) ------------------------------------------------
    // The shop lists those that no event hides; by number or by what is in it, each is found.

    int getGachaInfoSize() const;
    /// An event may have put another in its place, or none.
    const HouseGachaInfo* getGachaInfo(int index) const;
    const HouseGachaInfo* getGachaInfoById(int gachaId) const;
    const HouseGachaInfo* getGachaInfoByHouseResidentId(std::int64_t residentId) const;
    const HouseGachaInfo* getGachaInfoByHouseThemeId(std::int64_t themeId, int houseId) const;
    /// The shop leaves these out, and no others.
    void setInvisibleGachas(const std::vector<int>& gachaIds);
    bool existNewEventGacha() const { return gachas::hasNews(m_gachas); }
    /// Server seconds; 0: never.
    std::int64_t getGachaRefreshNeedTime() const { return gachas::nextNews(m_gachas); }

    // No picture of a room is ever taken.
    std::int64_t m_nextSnapShotTime = 0; ///< server seconds
    void setSaveSnapShot(bool) {}
    bool saveSnapShot(bool) { return false; }
    bool isFirstSnapShot() const { return false; }

    // --- Tables that features walk -------------------------------------------------------------------------
    std::map<std::string, HouseObject> m_objects;              ///< by code
    std::map<int, std::vector<const HouseObject*>> m_decoSets; ///< by set id, the highest rank first
    std::vector<HouseResidentInfo> m_residents;

    HouseFactors m_factors;
    Reward m_allCompleteReward; ///< of the daily missions

    // --- What screens hand to each other -------------------------------------------------------------------
    int m_houseGrade = 0; ///< of the house that is shown
    std::int64_t m_pendingUserId = 0;
    bool m_returnToFarm = false;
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
    void setGachaList(const Json::Value& list);
    std::vector<const HouseGachaInfo*> shownGachas() const;
    void setHouseInfo(const Json::Value& list);
    HouseObject* findObject(int objectId) const;

    std::map<int, HouseObject*> m_objectsById;
    std::vector<HouseBuilingDecoReward> m_buildingDecoRewards;
    std::vector<HouseGradeInfo> m_houseResientSlot;
    GachaTable m_gachas; ///< HouseGachaInfo
    std::vector<HouseRoomInfo> m_rooms;
};
