// The achievements of the farm, and the one place to which the game reports what the player does. A deed
// counts for the achievements that it matches, and is passed on, once, to the missions of the day and of the
// events. The server is told nothing of this: it counts for itself, and its values come after each login.
#pragma once

#include "Base/Singleton.h"

#include <json/value.h>

#include <cstdint>
#include <functional>
#include <string>
#include <string_view>
#include <vector>

class Item;
class Object;

/// Its steps are numbered from 1; 0 is none.
class AchieveInfo
{
public:
    struct AchieveReward
    {
        int goal = 0;
        int gem = 0;
        int exp = 0;
        bool is_reward = false; ///< claimed
        bool notified = false;
    };

    /// The first step that can be claimed.
    int getEnableReward() const;
    /// The first of those that was not announced yet. It counts as announced from now on.
    int justEnabledReward();

    int achieveId = 0;
    std::string type;      ///< what is counted, such as "ORDER_DELIVER_COUNT"
    std::string condition; ///< an object type or an item id, for the types that need one
    std::vector<AchieveReward> rewards;
    int value = 0;
};

class AchieveMgr : public Singleton<AchieveMgr>
{
public:
    /// Takes the master list. Whoever may outlive the next one keeps an id, not a pointer.
    void setAchieveInfo(const Json::Value& list);
    /// Takes the server's values. What they have reached is not announced.
    void updateAchieveInfo(const Json::Value& list);
    /// For a deed that the server has refused: asks for its counts, of missions and events too.
    void fetchCounts();
    /// Forgets the player's progress.
    void clear();

    AchieveInfo* getAchieveInfo(int achieveId);
    /// Null beyond the list.
    AchieveInfo* getAchieveInfoByIndex(std::size_t index);
    std::size_t size() const { return m_achiveList.size(); }
    bool existRewardable() const;
    /// Of steps: all, and those that are reached.
    int getAchieveCount() const;
    int getCompletedCount() const;
    /// Of the first achievement with something to claim; 0 without one.
    int getFirstAchieveIndex() const;

    /// Announces one step that has been reached.
    void checkRewardable(AchieveInfo& info);

    // --- Deeds on the farm (AchieveMgrDeeds.cpp) -----------------------------------------------------------

    void onGatherItem(const Object* object, const Item* item);
    void onMakeObject(const Object* object);
    void onPurchaseDecoration(const Object* object, int coin);
    void onDeleteObject(const Object* object);
    void onExpand();
    void onTimeSaved();
    void onMasteryMax();
    void onLevelup();
    void onOrderDelivered();
    void onNpcDelivered(int npcId);
    void onMassDelivered();
    void onFillMassOrderBox(int coin);
    void onHelpTree();
    void onBuyRoadShop();
    void onRegisterRoadShop();
    void onOpenMysteryBox();
    void onGacha();

    // --- Deeds in the house --------------------------------------------------------------------------------

    void onHouseGetLeaf(int amount);
    void onHouseGetDecoLeaf(int amount);
    void onHouseBuyShopDeco(std::int64_t objectId);
    void onHouseGachaPick();
    void onHouseResidentLevelUp(int residentId);
    void onHouseResidentMaxLevel(int residentId);

private:
    using Condition = std::function<bool(const std::string&)>;

    /// Adds to each achievement of the type whose condition passes. The deed names it in the log.
    void count(std::string_view type, int amount, const char* deed, const Condition& passes = {});
    void setValue(AchieveInfo& info, int value, const char* deed);

    std::vector<AchieveInfo> m_achiveList;
};
