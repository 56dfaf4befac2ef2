// The market: what the stand of the shown farm offers, and what others advertise on the billboard.
#pragma once

#include "Base/Singleton.h"

#include <json/value.h>

#include <cstdint>
#include <map>
#include <string>
#include <vector>

/// An advert.
struct NItem
{
    int itemId = 0;
    int itemCount = 0;
    std::int64_t userId = 0;
    std::string nickname;
    std::string imgUrl;
    int itemPrice = 0;
    int itemLevel = 0;
    bool isHelp = false;
    bool visited = false; ///< the player has followed it
};

/// A listing: what lies in one slot of a stand. Times are the server's.
struct RBox
{
    static RBox fromJson(const Json::Value& listing);
    void takeSale(const Json::Value& listing);

    std::int64_t clientActionId = 0;
    int itemPrice = 0; ///< coins, for all of it
    int itemLevel = 0;
    bool isAd = false; ///< as it was when the listing arrived
    int slot = 0;      ///< from 1
    int itemId = 0;
    int itemCount = 0;
    bool isSold = false;
    std::int64_t purchaserId = 0;
    std::string purchaserImgUrl = {};
    std::string purchaserNickname = {};
    std::int64_t regTime = 0;
    std::int64_t adRegTime = 0;
    std::int64_t delTime = 0;
    std::int64_t soldTime = 0;
};

class RoadsideShopMgr : public Singleton<RoadsideShopMgr>
{
public:
    static constexpr int kUnlockLevel = 7;

    // --- The stand, known while its screen is open ---------------------------------------------------------
    void setStand(const Json::Value& stand);
    void clearStand();
    bool isLoaded() const;
    /// Null for an empty slot. It holds until the next reply or push: keep the slot.
    RBox* find(int slot);
    int getSaleCount() const;
    bool canExpand() const;

    // These keep the session's counts of listed and sold goods in step.
    /// In place of what its slot held.
    void put(const RBox& listing);
    void erase(int slot);
    /// Its goods go back into the stores.
    void removeItemToRoadshopSlot(int slot);
    void recount() const;

    int maxSlotCount = 0;
    int slotCount = 0;
    std::map<int, RBox> slots;

    // --- The billboard -------------------------------------------------------------------------------------
    /// The adverts and the resets of today, from one result of a reply.
    void setBillboard(const Json::Value& result);
    /// When the adverts may be fetched again; 0 for after the usual while.
    void setRefreshTime(std::int64_t time);
    bool hasFreshAdverts() const;
    int getResetGem() const;
    /// Seconds until a reset is cheap again.
    std::int64_t getResetRemainingTime() const;
    void resetCountReset();

    std::vector<NItem> adverts;
    int billboardResetCount = 0;
    std::int64_t nextPriceResetTime = 0;
    std::int64_t refreshTime = 0;

private:
    std::int64_t m_ownerId = 0; ///< of the stand that is known
};
