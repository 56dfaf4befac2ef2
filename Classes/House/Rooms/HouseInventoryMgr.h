// What the player owns for his house: how many of each thing, and the sizes of the rooms. He pays there from
// the farm's purse, and what is won there goes into the farm's stores.
#pragma once

#include "Base/Singleton.h"
#include "Data/Currency.h"
#include "Inventory/InventoryMgr.h"

#include <json/value.h>

#include <map>
#include <set>
#include <utility>

struct HouseRoomInfo;

class HouseInventoryMgr : public Singleton<HouseInventoryMgr>
{
public:
    /// Before a house is loaded.
    void clear();

    // --- Things, by object id ------------------------------------------------------------------------------
    /// "house_inven_object_list"
    void deserialize(const Json::Value& list);
    /// These two are false for an unknown kind.
    bool setObjectCount(int objectId, int mapped, int mappable, int max);
    /// A thing that is set down or taken away changes the room's score, which the stage then shows.
    bool adjustObjectCount(int objectId, int mapped, int mappable, int max);
    ObjectCount getObjectCount(int objectId) const;
    /// Whether one stands in the house or waits in the store.
    bool isOwned(int objectId) const;
    int getSetObjectCountMapped(int setId) const;
    const std::map<int, ObjectCount>& getObjectCounts() const { return m_objects; }

    // --- Sizes of rooms ------------------------------------------------------------------------------------
    /// "house_expand_list"
    void setExpandItems(const Json::Value& list);
    void addExpandItem(const HouseRoomInfo* room);
    bool existExpandItem(int houseId, int expandId) const;
    /// False for one that is not owned.
    bool setCurrentExpandItem(int houseId, int expandId);
    /// Null without one.
    const HouseRoomInfo* getCurrentExpandItem() const;

    // --- The farm's purse and stores -----------------------------------------------------------------------
    int getLevel() const { return farm().getLevel(); }
    int getNeighborLevel() const { return farm().getNeighborLevel(); }
    int getCurrency(CURRENCY_TYPE type) const { return farm().getCurrency(type); }
    void setCurrency(CURRENCY_TYPE type, int amount, int paid) { farm().setCurrency(type, amount, paid); }
    int addCurrency(CURRENCY_TYPE type, int amount, int paid = 0)
    {
        return farm().addCurrency(type, amount, paid);
    }
    bool isQueueEmpty(CURRENCY_TYPE type) const { return farm().isQueueEmpty(type); }
    int getFromQueue(CURRENCY_TYPE type) { return farm().getFromQueue(type); }
    int getCount(int itemId) const { return farm().getCount(itemId); }
    int increaseCount(int itemId, int change) { return farm().increaseCount(itemId, change); }
    int decreaseCount(int itemId, int count) { return farm().decreaseCount(itemId, count); }
    bool isInventoryFull(const Item* item, int adding) const { return farm().isInventoryFull(item, adding); }
    int getUserHouseShareData(int id) const { return farm().getUserHouseShareData(id); }
    int addUserHouseShareData(int id, int change) { return farm().addUserHouseShareData(id, change); }

private:
    using RoomKey = std::pair<int, int>; ///< the house and its size

    static InventoryMgr& farm() { return *InventoryMgr::instance(); }

    std::map<int, ObjectCount> m_objects;
    std::set<RoomKey> m_expandItems;
    RoomKey m_currentExpandItem;
};
