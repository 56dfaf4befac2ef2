// What the player owns on the farm: money, the items in silo and barn, objects, level and experience. It
// changes here first, and the server hears of it afterwards. Of a neighbour whom the player visits, only the
// level and the open features are known here.
#pragma once

#include "Base/Singleton.h"
#include "Data/Item.h"
#include "Data/Reward.h"
#include "Inventory/Purse.h"

#include <cstdint>
#include <map>
#include <optional>
#include <set>
#include <string>
#include <vector>

struct ObjectCount
{
    int mapped = 0;   ///< stand on the map
    int mappable = 0; ///< wait in the store to be placed
    int max = 0;      ///< that the player may own
};

/// An item that came with the work and still has to be shown.
struct CollectionInfo
{
    int itemId = 0;
    int count = 0;
    std::int64_t time = 0;
};

/// Features that the server opens one by one; bits of a set.
enum USER_UNLOCK : std::int64_t
{
    UNLOCK_ORDER_NPC = 4,
    UNLOCK_COUPON = 8
};

class InventoryMgr : public Singleton<InventoryMgr>
{
public:
    // --- What the server tells -----------------------------------------------------------------------------
    // Lists only add what is not there yet, so their order counts: clear(), user info, status, currencies,
    // counters, lists.

    /// Before the own farm is loaded.
    void clear();
    /// One entry of the lists of items, objects and stores.
    void deserialize(const Json::Value& entry);
    void setUserInfo(const Json::Value& info);
    void setUserStatus(const Json::Value& status);
    void setUserCurrency(const Json::Value& currency);
    /// The next currencies were asked for: they need not match what the game has counted.
    void skipCurrencyCheck() { m_checkCurrency = false; }
    void setInventory(const std::string& name, int grade, int usedCount);

    // --- Money ---------------------------------------------------------------------------------------------
    // The fishing mode keeps its own currencies.

    int getCurrency(CURRENCY_TYPE type) const { return m_purse.get(type); }
    int getFreeGem() const { return m_purse.getFreeGem(); }
    int getPaidGem() const { return m_purse.getPaidGem(); }
    /// Gems are free and paid; for all others, paid means nothing here.
    void setCurrency(CURRENCY_TYPE type, int amount, int paid) { m_purse.set(type, amount, paid); }
    /// Gives the new amount. Less than nothing changes nothing and gives 0. Paid gems are spent first.
    int addCurrency(CURRENCY_TYPE type, int amount, int paid = 0) { return m_purse.add(type, amount, paid); }

    /// Coins, gems, leaves and room coins count up step by step: the next amount to show, at last the present
    /// one.
    int getFromQueue(CURRENCY_TYPE type) { return m_purse.takeTotal(type); }
    bool isQueueEmpty(CURRENCY_TYPE type) const { return !m_purse.hasTotals(type); }
    int getCoinFromQueue() { return getFromQueue(CURRENCY_COIN); }
    int getGemFromQueue() { return getFromQueue(CURRENCY_GEM); }
    int getLeafFromQueue() { return getFromQueue(CURRENCY_LEAF); }
    int getRoomCoinFromQueue() { return getFromQueue(CURRENCY_ROOM_COIN); }
    bool isCoinQueueEmpty() const { return isQueueEmpty(CURRENCY_COIN); }
    bool isRoomCoinQueueEmpty() const { return isQueueEmpty(CURRENCY_ROOM_COIN); }

    // --- Items ---------------------------------------------------------------------------------------------

    int getCount(int itemId) const;
    int getCount(const std::string& itemCode) const;
    bool isEnough(int itemId, int count) const;
    /// Gives the new count.
    int increaseCount(int itemId, int change);
    int decreaseCount(int itemId, int count) { return increaseCount(itemId, -count); }
    /// An item that is there already keeps its count.
    void setCount(int itemId, int count);

    /// Counts by item id.
    const std::map<int, int>& getStoreItems(Item::INVENTORY_TYPE store) const { return storeOf(store).items; }
    int getStoreCount(Item::INVENTORY_TYPE store) const;
    int getStoreMaxCount(Item::INVENTORY_TYPE store) const;
    int getStoreGrade(Item::INVENTORY_TYPE store) const { return storeOf(store).grade; }
    const std::map<int, int>& getSiloItems() const { return getStoreItems(Item::SILO); }
    int getSiloCount() const { return getStoreCount(Item::SILO); }
    int getSiloMaxCount() const { return getStoreMaxCount(Item::SILO); }
    const std::map<int, int>& getBarnItems() const { return getStoreItems(Item::BARN); }
    int getBarnCount() const { return getStoreCount(Item::BARN); }
    int getBarnMaxCount() const { return getStoreMaxCount(Item::BARN); }
    bool isInventoryFull(const Item* item, int adding) const;
    /// Whether there is room for what the player is about to gather, and for what a new level would bring.
    bool checkInventory(const Item* item, bool showNotice) const;

    // --- Objects -------------------------------------------------------------------------------------------

    ObjectCount getObjectCount(int objectId) const;
    int getObjectCountMapped(int objectId) const { return getObjectCount(objectId).mapped; }
    int getObjectCountMappable(int objectId) const { return getObjectCount(objectId).mappable; }
    int getObjectCountMax(int objectId) const { return getObjectCount(objectId).max; }
    /// Counts that are there already stay. False for an unknown object.
    bool setObjectCount(int objectId, const ObjectCount& count);
    bool adjustObjectCount(int objectId, const ObjectCount& change);
    /// The levels fill the store with all that they allow, and one of those has left it for the map.
    void countAsPlaced(int objectId);

    // --- Level ---------------------------------------------------------------------------------------------

    int getLevel() const { return m_own.level; }
    /// Since the present level.
    std::int64_t getExp() const { return m_own.exp; }
    int getNeighborLevel() const { return m_neighbor.level; }
    std::int64_t addExp(std::int64_t gained);
    /// Goes up as many levels as the experience pays for, with what they bring.
    bool checkLevelUp();
    /// Whether so much more would do.
    bool checkLevelUp(int gained) const;
    /// Whether the level has changed since the last call.
    bool takeLevelChange();

    /// On the farm that is shown.
    bool isNpcOrderUnlocked() const;
    bool isCouponUnlocked() const { return (m_own.unlockSet & UNLOCK_COUPON) != 0; }
    void unlock(USER_UNLOCK feature) { m_own.unlockSet |= feature; }

    // --- Mystery box ---------------------------------------------------------------------------------------

    void setMysteryBox(const Json::Value& box);
    bool hasMysteryBox() const { return m_mysteryBox.serverActionId != 0; }
    bool isMysteryBoxLocked() const { return m_mysteryBox.isLocked; }
    /// A locked one costs gems. False when there is none, or when the gems do not suffice.
    bool openMysteryBox();
    void closeMysteryBox();
    const std::vector<Price>& getMysteryBoxRewards() const { return m_mysteryBox.rewards; }

    // --- Collected items, groups, counters -----------------------------------------------------------------

    void addCollectionMap(int itemId, int count, std::int64_t time);
    /// Takes the oldest.
    std::optional<CollectionInfo> getCollectionItem();

    void addTargetGroupId(const std::string& id) { m_targetGroups.insert(id); }
    void resetTargetGroupIds() { m_targetGroups.clear(); }
    /// Whether the player belongs to it.
    bool getTargetGroupId(const std::string& id) const { return m_targetGroups.contains(id); }

    void setUserEventShareData(const Json::Value& list);
    int getEventShareData(EVENT_SHARE_DATA_TYPE type) const;
    int addEventShareData(EVENT_SHARE_DATA_TYPE type, int change);
    /// "EVENT_SHARE_DATA_1" …
    static EVENT_SHARE_DATA_TYPE getStringToShareData(const std::string& name);

    void setUserHouseShareData(const Json::Value& data);
    bool hasUserHouseShareData(int id) const { return m_own.houseShareData.contains(id); }
    int getUserHouseShareData(int id) const;
    /// All, by id.
    std::vector<std::pair<int, int>> getUserHouseShareData() const;
    int addUserHouseShareData(int id, int change);

private:
    struct Farmer
    {
        Guarded<int> level;
        Guarded<std::int64_t> exp;
        std::int64_t unlockSet = 0;
    };

    struct Store
    {
        std::map<int, int> items; ///< only those of which there is one
        int grade = 0;
    };

    struct Belongings : Farmer
    {
        std::map<Item::INVENTORY_TYPE, Store> stores;
        std::map<int, int> mapped, mappable, max; ///< by object id
        std::map<std::int64_t, CollectionInfo> collection;
        std::map<EVENT_SHARE_DATA_TYPE, Guarded<int>> eventShareData;
        std::map<int, Guarded<int>> houseShareData;
        bool levelChanged = false;
    };

    struct MysteryBoxInfo
    {
        std::int64_t serverActionId = 0; ///< 0: there is none
        bool isLocked = false;
        std::vector<Price> rewards;
    };

    void checkUserCurrency(const Json::Value& currency) const;
    const Store& storeOf(Item::INVENTORY_TYPE type) const;
    void refreshObjects(int level);
    void refreshItems(int level);

    Purse m_purse{CurrencyInfo::Farm};
    Belongings m_own;
    Farmer m_neighbor;
    MysteryBoxInfo m_mysteryBox;
    std::set<std::string> m_targetGroups;
    bool m_checkCurrency = false;
};
