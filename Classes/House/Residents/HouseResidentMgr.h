// The residents of the house that is shown. Those who have a place behind one of its doors walk in the rooms;
// all others are in store. It also keeps how far the player has come with the day's rewards for visits.
#pragma once

#include "Base/Singleton.h"
#include "engine/Log.h"

#include <cstdint>
#include <string>
#include <vector>

class HouseResident;

class HouseResidentMgr : public Singleton<HouseResidentMgr>
{
public:
    // --- Who is there --------------------------------------------------------------------------------------
    /// Placed or in store.
    HouseResident* getHouseResidentFromId(int /*residentId*/) const
    {
        return PENDING("house residents: HouseResidentMgr::getHouseResidentFromId"), nullptr;
    }
    /// Null for one in store.
    HouseResident* getDisposedFromId(int /*residentId*/) const
    {
        return PENDING("house residents: HouseResidentMgr::getDisposedFromId"), nullptr;
    }
    HouseResident* getHouseResidentFromSlot(int /*slot*/) const
    {
        return PENDING("house residents: HouseResidentMgr::getHouseResidentFromSlot"), nullptr;
    }
    /// Those who live in the rooms, in the order of their placing.
    std::vector<HouseResident*> getHouseResidents() const
    {
        return PENDING("house residents: HouseResidentMgr::getHouseResidents"), std::vector<HouseResident*>();
    }
    int getHouseResidentCount() const { return static_cast<int>(getHouseResidents().size()); }
    HouseResident* getHouseResidentFromIndex(int /*index*/) const
    {
        return PENDING("house residents: HouseResidentMgr::getHouseResidentFromIndex"), nullptr;
    }
    /// Those in store.
    int getUndisposedCount() const
    {
        return PENDING("house residents: HouseResidentMgr::getUndisposedCount"), 0;
    }
    HouseResident* getUndisposedFromIndex(int /*index*/) const
    {
        return PENDING("house residents: HouseResidentMgr::getUndisposedFromIndex"), nullptr;
    }
    bool isMaxLevel(int /*residentId*/) const
    {
        return PENDING("house residents: HouseResidentMgr::isMaxLevel"), false;
    }
    /// His share of the room's score.
    float getScore(int /*residentId*/) const
    {
        return PENDING("house residents: HouseResidentMgr::getScore"), 0;
    }
    /// In store, and not yet seen in a list.
    bool existNewHouseResident() const
    {
        return PENDING("house residents: HouseResidentMgr::existNewHouseResident"), false;
    }
    void cleanNewFlag() { PENDING("house residents: HouseResidentMgr::cleanNewFlag"); }

    // --- Coming and going ----------------------------------------------------------------------------------
    /// Writes the record of one who is known, and puts a new one into store. Null for an unknown kind.
    HouseResident* addHouseResident(int /*residentId*/, std::int64_t /*regTime*/, int /*grade*/,
                                    int /*levelUpExp*/, bool /*isNew*/)
    {
        return PENDING("house residents: HouseResidentMgr::addHouseResident"), nullptr;
    }
    /// From the store to the place m_targetSlot, into the room that is shown when the house is 0. With isNew
    /// the player does it, and the server is told. The tile (-1, -1) stands for any on the residents' road.
    bool pollHouseResident(HouseResident* /*resident*/, bool /*isNew*/, int /*houseId*/ = 0,
                           int /*tileX*/ = -1, int /*tileY*/ = -1)
    {
        return PENDING("house residents: HouseResidentMgr::pollHouseResident"), false;
    }
    /// Back into store, and the server is told.
    bool keepHouseResident(HouseResident* /*resident*/)
    {
        return PENDING("house residents: HouseResidentMgr::keepHouseResident"), false;
    }
    void clearAll() { PENDING("house residents: HouseResidentMgr::clearAll"); }

    /// The places of the house, and one more for the next door while there is a next.
    int getSlotCount() const { return PENDING("house residents: HouseResidentMgr::getSlotCount"), 0; }
    /// Whether the player's level allows him that door.
    bool isSlotExpandable() const
    {
        return PENDING("house residents: HouseResidentMgr::isSlotExpandable"), false;
    }

    /// Notes who is placed, for isResidentChange().
    void saveHouseResident() { PENDING("house residents: HouseResidentMgr::saveHouseResident"); }
    /// Answers once for each note.
    bool isResidentChange() { return PENDING("house residents: HouseResidentMgr::isResidentChange"), false; }
    /// Those whose event is over bring its reward no more.
    void eventRewardEventEnd() { PENDING("house residents: HouseResidentMgr::eventRewardEventEnd"); }

    /// All at once after the login; one by one when the player has given them places.
    void introduceHouseResidents(bool /*withOpen*/)
    {
        PENDING("house residents: HouseResidentMgr::introduceHouseResidents");
    }

    // --- Leaves that a visitor gets from them --------------------------------------------------------------
    void setVisitRewardInfo(int total, const std::string& /*resetDate*/) { m_visitRewardTotal = total; }
    void showVisitReward() { PENDING("house residents: HouseResidentMgr::showVisitReward"); }
    void hideAllVisitReward() { PENDING("house residents: HouseResidentMgr::hideAllVisitReward"); }
    /// The player has taken one: books it, and tells the server.
    void onGetVisitReward() { PENDING("house residents: HouseResidentMgr::onGetVisitReward"); }

    int m_targetSlot = 0;        ///< the place that the next pollHouseResident() fills
    int m_visitRewardTotal = 0;  ///< today
    bool m_isIntroduced = false; ///< they have greeted the player
};
