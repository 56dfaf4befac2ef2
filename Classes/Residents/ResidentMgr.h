// The residents of the farm that is shown. Those who have a place in the house walk on the map; all others,
// workers among them, are in store. It also keeps what residents do together: the greeting, the walk in rows,
// and the rewards for visitors.
#pragma once

#include "Base/Singleton.h"
#include "Engine.h"
#include "Map/IsometricMapUtil.h"
#include "engine/Node.h"

#include <cstdint>
#include <string>
#include <vector>

class AutoGenReward;
class Resident;

class ResidentMgr : public Singleton<ResidentMgr>
{
public:
    ResidentMgr();
    ~ResidentMgr();

    // --- Who is there --------------------------------------------------------------------------------------
    /// Placed or in store.
    Resident* getResidentFromId(int residentId) const;
    Resident* getResidentFromSlot(int slot) const;
    /// Those on the map, in the order of their placing.
    int getResidentCount() const { return static_cast<int>(m_placed.size()); }
    Resident* getResidentFromIndex(int index) const;
    const std::vector<Ref<Resident>>& placed() const { return m_placed; }
    /// Those in store.
    int getUndisposedCount() const { return static_cast<int>(m_stored.size()); }
    Resident* getUndisposedFromIndex(int index) const;
    const std::vector<Ref<Resident>>& stored() const { return m_stored; }
    /// 0 when the player has none of this kind.
    int getResidentLevel(int residentId) const;
    bool isMaxLevel(int residentId) const;
    bool existNewResident() const;
    void cleanNewFlag();

    // --- Coming and going ----------------------------------------------------------------------------------
    /// Writes the record, but for the place of one who is known: the game moves him before the server does.
    /// One who is not there yet goes into store. Null for an unknown kind. The tile (-1, -1) stands for the
    /// yard, (0, 0) for anywhere.
    Resident* addResident(int residentId, std::int64_t regTime, int grade, int slot, int levelUpExp,
                          int tileX = -1, int tileY = -1);
    /// From the store to the place `targetSlot`. What the player does is sent to the server, and is refused
    /// on a visit, for a worker, and for a place that is taken or that the house does not have.
    bool pollResident(Resident* resident, bool byUser);
    /// Back into store, and the server is told.
    bool keepResident(Resident* resident);
    void clearAll();

    /// The places of the house, and one more for the offer while it can still grow.
    int getSlotCount() const;
    /// Whether the player's level allows a house with more places.
    bool isSlotExpandable() const;

    void setReward(Resident* resident, const AutoGenReward& reward);
    void setEventReward(Resident* resident, const AutoGenReward& reward);
    /// Those whose event is over bring its reward no more.
    void eventRewardEventEnd();

    // --- Together (ResidentRows.cpp) -----------------------------------------------------------------------
    /// All at once after the login; one by one when the player has given them places.
    void introduceResidents(bool oneByOne);
    /// The player has just logged in, and they stand still until he is there to see them.
    bool awaitsLoginGreeting() const;
    void startTrainPlayCheck();
    void stopTrainPlayCheck();
    /// One second of the switch that turns the walking in rows on and off.
    void trainPlayCheck();
    bool isTrainPlayOn() const { return m_trainPlayOn; }
    /// The leader goes to the first tile, the others to the next ones, the nearest first.
    void makeLine(int leaderId, const TileList& tiles);

    // --- On a visit (ResidentRewards.cpp) ------------------------------------------------------------------
    void setVisitRewardInfo(int pointsToday, const std::string& resetDate);
    void showVisitReward();
    bool hasAllVisitRewards() const;
    void hideAllVisitReward();
    void onGetVisitReward();

    /// The place that the next pollResident() fills.
    int targetSlot = 0;
    /// They have greeted the player; only then do they walk in rows.
    bool introduced = false;
    bool loginGreetingStarted = false;
    /// Percent that the player's own add to his score in the ranking, noted when he sets out on a visit.
    int rankingBonusAtHome = 0;
    int dailyVisitReward = 0; ///< what visiting residents have brought today

private:
    bool mayMoveIn(const Resident& resident, bool byUser) const;
    void chooseFirstTile(Resident& resident, int tileX, int tileY);
    void putOnStartTile(Resident& resident);
    void switchTrainPlay(bool on);

    std::vector<Ref<Resident>> m_placed;
    std::vector<Ref<Resident>> m_stored;

    TileList m_usedStartTiles;
    std::size_t m_startTileIndex = 0;
    bool m_secondYardTile = false;

    Ref<Node> m_trainPlayClock;
    bool m_trainPlayOn = false;
    int m_trainPlaySeconds = 0;

    std::string m_visitRewardResetDate;
};

/// Tells the tutorials who has been given a place.
class ResidentEventMgr : public Singleton<ResidentEventMgr>
{
public:
    void checkEventTrigger(int residentId);
};
