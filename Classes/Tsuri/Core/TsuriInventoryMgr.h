// What the player owns for fishing. The server keeps the books: its answer to Comm::getUserTsuri() fills all
// of it. In between, the game makes each change at once and tells the server.
//
// Pointers to rods, baits and boosts hold until the next change: screens keep ids.
#pragma once

#include "Base/Singleton.h"
#include "Inventory/Guarded.h"
#include "Inventory/Purse.h"
#include "Tsuri/Core/TsuriItems.h"

#include <json/value.h>

#include <deque>
#include <utility>
#include <vector>

struct Reward;

class TsuriInventoryMgr : public Singleton<TsuriInventoryMgr>
{
public:
    void clear();

    // --- Level ---------------------------------------------------------------------------------------------

    int getLevel() const { return m_level; }
    void setLevel(int level) { m_level = level; }
    /// Since the present level.
    std::int64_t getExp() const { return m_exp; }
    void setExp(std::int64_t exp) { m_exp = exp; }
    /// Gives the experience before any level is taken from it.
    std::int64_t addExp(std::int64_t amount, bool checkLevel);
    /// Goes up as many levels as the experience reaches. False when it reaches none.
    bool checkLevelUp();

    // --- Money ---------------------------------------------------------------------------------------------
    // Gems are those of the farm.

    int getCurrency(CURRENCY_TYPE type) const;
    void setCurrency(CURRENCY_TYPE type, int amount);
    /// Gives the new amount. A silent change counts for no mission.
    int addCurrency(CURRENCY_TYPE type, int amount, int paid = 0, bool silent = false);
    /// The counters go through every total.
    int getTsuriCoinFromQueue() { return m_purse.takeTotal(CURRENCY_FISH_COIN); }
    int getTsuriFishBallQueue() { return m_purse.takeTotal(CURRENCY_FISH_BALL); }
    bool isQueueEmpty(CURRENCY_TYPE type) const { return !m_purse.hasTotals(type); }
    /// Experience and currencies. All else comes another way.
    void addReward(const Reward& reward);

    // --- Rods ----------------------------------------------------------------------------------------------
    // The getters give null for what the player does not own.

    /// Those that the tool box shows.
    std::vector<TsuriRod> getRodItems() const;
    /// Whether he may have one more, or so many.
    bool hasRoomForRod(int count = 1) const;
    void addRod(const TsuriRod& rod);
    void selectRod(int instanceId);
    void repairRod(int instanceId);
    /// Its accessories stay.
    void removeRod(int instanceId);
    /// True when the rod has gained a level.
    bool addRodExp(int instanceId, int amount);
    /// The same for a copy: how far would it come? At the last level, the rest is lost.
    static bool teach(TsuriRod& rod, int exp);
    int getRodNeedExp(int instanceId) const;
    const TsuriRod* getRodByInstanceId(int instanceId) const;
    const TsuriRod* getSelectedRod() const;
    /// Then it hits with a part of its strength only.
    static bool isWornOut(const TsuriRod& rod);

    // --- Baits ---------------------------------------------------------------------------------------------

    /// Without those for a BAIT_FISH_TYPE; -1 for all.
    std::vector<TsuriBait> getBaitItems(int fishType = -1) const;
    void addBait(int baitId, int count, bool silent);
    void selectBait(int baitId);
    void selectInfiniteBait();
    const TsuriBait* getSelectedBait() const;
    const TsuriBait* getBaitByInstanceId(int baitId) const;
    bool isBigBaitEmpty() const { return getBigBaitCount() == 0; }
    bool isBossBaitEmpty() const;
    int getBigBaitCount() const;

    // --- Accessories ---------------------------------------------------------------------------------------

    /// The newest first.
    std::vector<TsuriAccessoryRef> getAccessoryItems() const;
    void addAccessory(int accessoryId);
    void removeAccessory(std::int64_t clientActionId);
    /// Takes it out of the rod before, and another one out of the slot. 0 for no rod.
    void setAccessoryEquip(std::int64_t clientActionId, int rodBefore, int rod, int slot);
    void setAccessoryUnEquip(std::int64_t clientActionId, int rod);
    TsuriAccessoryRef getAccessoryByClientActionId(std::int64_t clientActionId) const;
    void repairAcc(std::int64_t clientActionId);
    /// A fish has bitten: each in the rod's slots that is not worn out wears, once for each cast. The server
    /// has counted it since the cast, and what it has told in between holds it already.
    void wearAccessories(int rodInstanceId);

    // --- Catching ------------------------------------------------------------------------------------------

    /// The server has taken the cast: it costs one bait.
    void processCast();
    /// After every fight, won or lost: the rod wears, and the boss comes nearer or leaves.
    void processFinish(bool success);
    void setNextFish(int fishId, int length, const std::string& timelineObsOid);
    const TsuriNextFish& getnextFish() const { return m_nextFish; }

    // --- Fish book and spots -------------------------------------------------------------------------------

    void updateTsuriBook(int fishId, int length);
    bool isNewFish(int fishId) const { return !getFishInfo(fishId); }
    bool isBestLength(int fishId, int length) const;
    /// The fish's page in the book; null when he has never caught one.
    const TsuriBook* getFishInfo(int fishId) const;
    const std::vector<TsuriBook>& getBookItems() const { return m_book; }
    bool isSpotComplete(int spotId) const;
    int getCaughtEntityCount() const { return static_cast<int>(m_book.size()); }
    const TsuriSpotStatus& getSpotStatus(int spotId);
    /// A full book pays once, also when new fish are added to it later. False when it has.
    bool takeSpotReward(int spotId) { return !std::exchange(spotStatus(spotId).is_complete_reward, true); }

    // --- Boosts --------------------------------------------------------------------------------------------

    void addBoost(int boostId, int count, std::int64_t startTime);
    const TsuriBoost* getTsuriBoost(int boostId) const;
    const TsuriBoost* getTsuriExpBoost() const;
    void useBoost(int boostId);
    void endBoost(int boostId);
    bool isExpBoostRunning() const;

    // --- What is new in the tool box -----------------------------------------------------------------------

    void resetNewItem();
    /// Of the last thing that came; the tool box opens there.
    TSURI_ITEM_TYPE newItemType = TSURI_ITEM_NONE;

    // --- The sections of the server's answer ---------------------------------------------------------------
    // The rods come before the accessories, which go into their slots.

    void setTsuriStatus(const Json::Value& status);
    void setTsuriCurrency(const Json::Value& currency);
    void setRodInventory(const Json::Value& list);
    void setBaitInventory(const Json::Value& list);
    void setTsuriBookList(const Json::Value& list);
    void setSpotStatus(const Json::Value& list);
    void setTsuriBoost(const Json::Value& list);
    void setAccessoryInventory(const Json::Value& list);

private:
    using Accessory = std::shared_ptr<TsuriAccessory>;

    TsuriRod* rod(int instanceId);
    Accessory accessory(std::int64_t clientActionId) const;
    /// Out of its slot, and out of the rod's list.
    void takeOut(TsuriAccessory& accessory, int rodInstanceId);
    void sortAccessories();
    TsuriSpotStatus& spotStatus(int spotId);
    void markNew(TSURI_ITEM_TYPE type);

    Guarded<int> m_level;
    Guarded<std::int64_t> m_exp;
    Purse m_purse{CurrencyInfo::Fishing};
    std::vector<TsuriRod> m_rods;
    std::vector<TsuriBait> m_baits;
    std::vector<Accessory> m_accessories;
    std::vector<TsuriBook> m_book;
    std::vector<TsuriBoost> m_boosts;
    std::deque<TsuriSpotStatus> m_spots; ///< a new one moves none of the others
    TsuriNextFish m_nextFish;
    int m_activeBoostBits = 0; ///< the kinds that run
    bool m_isWearDue = false;  ///< of the accessories, for the present cast
};
