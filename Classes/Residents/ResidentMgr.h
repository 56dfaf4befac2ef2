// The residents of the farm that is shown. Those who have a place in the house walk on the map; all others,
// workers among them, are in store. It also keeps what residents do together: the greeting, and the walk in
// rows.
#pragma once

#include "Base/Singleton.h"
#include "Map/Household.h"
#include "Residents/Resident.h"

#include <map>

class ResidentMgr : public Singleton<ResidentMgr>, public Household
{
public:
    ResidentMgr() : Household("Resident") {}
    ~ResidentMgr();

    // --- Who is there --------------------------------------------------------------------------------------
    /// Placed or in store.
    Resident* getResidentFromId(int residentId) const { return static_cast<Resident*>(withId(residentId)); }
    Resident* getResidentFromSlot(int slot) const { return static_cast<Resident*>(inSlot(slot)); }
    /// Those on the map, in the order of their placing.
    int getResidentCount() const { return static_cast<int>(m_placed.size()); }
    Resident* getResidentFromIndex(int index) const { return at<Resident>(m_placed, index); }
    auto placed() const { return all<Resident>(m_placed); }
    /// Those in store.
    Resident* getUndisposedFromIndex(int index) const { return at<Resident>(m_stored, index); }
    auto stored() const { return all<Resident>(m_stored); }
    /// 0 when the player has none of this kind.
    int getResidentLevel(int residentId) const;
    bool existNewResident() const { return hasNew(); }

    // --- Coming and going ----------------------------------------------------------------------------------
    /// Writes the record, but for his place: the game moves him before the server does. One who is not there
    /// yet goes into store. Null for an unknown kind. The tile (-1, -1) stands for the yard, (0, 0) for
    /// anywhere.
    Resident* addResident(int residentId, std::int64_t regTime, int grade, int levelUpExp, int tileX = -1,
                          int tileY = -1);
    /// From the store to the place m_targetSlot. What the player does is sent to the server, and is refused
    /// on a visit, for a worker, and for a place that is taken or that the house does not have.
    bool pollResident(Resident* resident, bool byUser);
    /// Back into store, and the server is told.
    bool keepResident(Resident* resident);
    void clearAll();

    const HouseGradeInfo* home(int gradesOn) const override;
    int getSlotCount() const override;

    void setReward(Resident* resident, const AutoGenReward& reward);
    void setEventReward(Resident* resident, const AutoGenReward& reward);
    /// The player has taken a gift: books it, and tells the server.
    void onGetVisitReward(Resident& giver);

    // --- Together (ResidentRows.cpp) -----------------------------------------------------------------------
    /// All at once after the login; one by one when the player has given them places.
    void introduceResidents(bool oneByOne);
    void startTrainPlayCheck();
    void stopTrainPlayCheck();
    /// One second of the switch that turns the walking in rows on and off.
    void trainPlayCheck();
    bool isTrainPlayOn() const { return m_trainPlayOn; }
    /// The leader goes to the first tile, the others to the next ones, the nearest first.
    void makeLine(int leaderId, const TileList& tiles);

    /// They have greeted the player; only then do they walk in rows.
    bool introduced = false;
    /// Of those placed in the player's own house, by id, noted when he sets out on a visit.
    std::map<int, int> gradesAtHome;

private:
    VisitGifts visitGifts() const override;
    bool moveInByUser(Dweller& one) override { return pollResident(static_cast<Resident*>(&one), true); }
    bool moveOut(Dweller& one) override { return keepResident(static_cast<Resident*>(&one)); }
    void chooseFirstTile(Resident& resident, int tileX, int tileY);
    void putOnStartTile(Resident& resident);
    void switchTrainPlay(bool on);

    TileList m_usedStartTiles;
    std::size_t m_startTileIndex = 0;
    bool m_secondYardTile = false;

    Ref<Node> m_trainPlayClock;
    bool m_trainPlayOn = false;
    int m_trainPlaySeconds = 0;
};

/// Tells the tutorials who has been given a place.
class ResidentEventMgr : public Singleton<ResidentEventMgr>
{
public:
    void checkEventTrigger(int residentId);
};
