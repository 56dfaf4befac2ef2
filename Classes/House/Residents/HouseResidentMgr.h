// The residents of the house that is shown. Those who have a place behind one of its doors walk in the rooms;
// all others are in store. It also keeps how far the player has come with the day's rewards for visits.
#pragma once

#include "Base/Singleton.h"
#include "Engine.h"

#include <cstdint>
#include <string>
#include <vector>

class HouseMapLayer;
class HouseResident;

class HouseResidentMgr : public Singleton<HouseResidentMgr>
{
public:
    HouseResidentMgr();
    ~HouseResidentMgr();

    // --- Who is there --------------------------------------------------------------------------------------
    /// Placed or in store.
    HouseResident* getHouseResidentFromId(int residentId) const;
    /// Null for one in store.
    HouseResident* getDisposedFromId(int residentId) const;
    HouseResident* getHouseResidentFromSlot(int slot) const;
    /// Those who live in the rooms, in the order of their placing.
    const std::vector<Ref<HouseResident>>& getHouseResidents() const { return m_placed; }
    int getHouseResidentCount() const { return static_cast<int>(m_placed.size()); }
    HouseResident* getHouseResidentFromIndex(int index) const;
    /// Those in store.
    int getUndisposedCount() const { return static_cast<int>(m_stored.size()); }
    HouseResident* getUndisposedFromIndex(int index) const;
    bool isMaxLevel(int residentId) const;
    /// His share of the room's score.
    float getScore(int residentId) const;
    /// In store, and not yet seen in a list.
    bool existNewHouseResident() const;
    void cleanNewFlag();

    // --- Coming and going ----------------------------------------------------------------------------------
    /// Writes the record of one who is known, and puts a new one into store. Null for an unknown kind.
    HouseResident* addHouseResident(int residentId, std::int64_t regTime, int grade, int levelUpExp,
                                    bool isNew);
    /// From the store to the place m_targetSlot, into the room that is shown when the house is 0. With isNew
    /// the player does it: the server is told, and it is refused on a visit and for a place that is taken or
    /// that the house does not have. The tile (-1, -1) stands for any on the residents' road.
    bool pollHouseResident(HouseResident* resident, bool isNew, int houseId = 0, int tileX = -1,
                           int tileY = -1);
    /// Back into store, and the server is told.
    bool keepHouseResident(HouseResident* resident);
    void clearAll();
    /// Only the figure. The tile kNoTile stands for any on the residents' road.
    static void putInto(HouseMapLayer& room, HouseResident& resident, bool isNew, Point tile);

    /// The places of the house, and one more for the next door while there is a next.
    int getSlotCount() const;
    /// Whether the player's level allows him that door.
    bool isSlotExpandable() const;

    /// Notes who is placed, for isResidentChange().
    void saveHouseResident();
    /// Whether somebody has come or gone since. Answers once for each note.
    bool isResidentChange();
    /// Those whose event is over bring its reward no more.
    void eventRewardEventEnd();

    /// All at once after the login; one by one when the player has given them places.
    void introduceHouseResidents(bool withOpen);
    /// The player has just logged in, and they stand still until he is there to see them.
    bool awaitsLoginGreeting() const;

    // --- Leaves that a visitor gets from them --------------------------------------------------------------
    void setVisitRewardInfo(int total, const std::string& resetDate);
    void showVisitReward();
    void hideAllVisitReward();
    /// The player has taken one: books it, and tells the server.
    void onGetVisitReward();
    /// The server has answered that. False while it has not yet heard of all that he has taken, and its total is
    /// too low.
    bool onVisitRewardAnswered();

    int m_targetSlot = 0;        ///< the place that the next pollHouseResident() fills
    int m_visitRewardTotal = 0;  ///< today
    bool m_isIntroduced = false; ///< they have greeted the player in this house

private:
    bool mayMoveIn(const HouseResident& resident, bool isNew) const;
    bool hasAllVisitRewards() const;

    std::vector<Ref<HouseResident>> m_placed;
    std::vector<Ref<HouseResident>> m_saved;
    std::vector<Ref<HouseResident>> m_stored;
    std::string m_visitRewardResetDate;
    int m_unansweredVisitRewards = 0;
};
