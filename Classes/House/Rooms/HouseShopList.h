// The shop of the house: what it lists, and which of it is new. An entry keeps its address until the list
// changes, which any purchase may do: screens keep its id.
#pragma once

#include "House/Rooms/HouseRecords.h"

#include <json/value.h>

#include <set>
#include <vector>

class HouseShopList
{
public:
    // --- Things for the room -------------------------------------------------------------------------------
    /// As the shop shows it, a row of four after the other. A category begins a new row; blank entries fill
    /// the last one.
    const std::vector<HouseShopItem>& getShopItems() const { return m_shopItems; }
    HouseShopItem* getShopItem(int objectId);
    HouseShopItem* getShopItemIdx(int index);
    bool isUnlockedItem(int objectId, int level) const;
    /// One that the shop does not sell is listed while the player has some in the store.
    void arrangeInvisibleObject(const HouseObject* kind, int stored);

    // --- Goods for room coins ------------------------------------------------------------------------------
    const std::vector<HouseShopItem>& getRoomCoinShopItems() const { return m_roomCoinItems; }
    HouseShopItem* getRoomCoinShopItem(int shopId);
    /// From a reply. They hold until that time.
    void setRoomCoinShopItems(const Json::Value& result);
    std::int64_t m_roomCoinResetTime = 0; ///< server seconds

    // --- What is new ---------------------------------------------------------------------------------------
    // What the master data call new bears a mark until the player has seen it in the shop, and so does the
    // shop's button.
    void checkNewMarkList();
    void refreshNewMarkList();
    void saveNewMarkList() const;
    /// He has seen it, but nothing is saved yet.
    void addCheckedNewMarkList(int id);
    void setObjectNew(int objectId, bool isNew);
    /// The player leaves the shop. What he has not scrolled to stays new.
    void clearNewMarks();
    std::set<int> m_newIds; ///< until they have been seen

protected:
    void setShopItems(const Json::Value& list);
    void forgetNewIds();

private:
    void setShopItemList(std::vector<HouseShopItem> items);
    void showShopNewMark() const;

    std::vector<HouseShopItem> m_shopItems;
    std::vector<HouseShopItem> m_roomCoinItems;
    std::set<int> m_seenNewIds;
};
