// The residents of the house that is shown. Those who have a place behind one of its doors walk in the rooms;
// all others are in store.
#pragma once

#include "Base/Singleton.h"
#include "House/Residents/HouseResident.h"
#include "Map/Household.h"

class HouseResidentMgr : public Singleton<HouseResidentMgr>, public Household
{
public:
    HouseResidentMgr() : Household("HouseResident") {}

    // --- Who is there --------------------------------------------------------------------------------------
    /// Placed or in store.
    HouseResident* getHouseResidentFromId(int residentId) const
    {
        return static_cast<HouseResident*>(withId(residentId));
    }
    /// Null for one in store.
    HouseResident* getDisposedFromId(int residentId) const
    {
        return static_cast<HouseResident*>(find(m_placed, residentId));
    }
    HouseResident* getHouseResidentFromSlot(int slot) const
    {
        return static_cast<HouseResident*>(inSlot(slot));
    }
    /// Those who live in the rooms, in the order of their placing.
    auto getHouseResidents() const { return all<HouseResident>(m_placed); }
    int getHouseResidentCount() const { return static_cast<int>(m_placed.size()); }
    HouseResident* getHouseResidentFromIndex(int index) const { return at<HouseResident>(m_placed, index); }
    /// Those in store.
    HouseResident* getUndisposedFromIndex(int index) const { return at<HouseResident>(m_stored, index); }
    /// His share of the room's score.
    float getScore(int residentId) const;
    bool existNewHouseResident() const { return hasNew(); }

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

    const HouseGradeInfo* home(int gradesOn) const override;
    int getSlotCount() const override;

    /// Notes who is placed, for isResidentChange().
    void saveHouseResident();
    /// Whether somebody has come or gone since. Answers once for each note.
    bool isResidentChange();

    /// All at once after the login; one by one when the player has given them places.
    void introduceHouseResidents(bool withOpen);

    /// On a visit: some have leaves for the player, if his own house is open too.
    void showVisitReward();
    /// The player has taken a gift: books it, and tells the server.
    void onGetVisitReward(HouseResident& giver);

private:
    VisitGifts visitGifts() const override;
    bool moveInByUser(Dweller& one) override
    {
        return pollHouseResident(static_cast<HouseResident*>(&one), true);
    }
    bool moveOut(Dweller& one) override { return keepHouseResident(static_cast<HouseResident*>(&one)); }

    Dwellers m_saved;
};
