// The residents of the house that is shown.
#pragma once

#include "Base/Singleton.h"
#include "engine/Log.h"

#include <string>
#include <vector>

class HouseResident;

class HouseResidentMgr : public Singleton<HouseResidentMgr>
{
public:
    void clearAll() { PENDING("house residents: HouseResidentMgr::clearAll"); }

    HouseResident* getHouseResidentFromId(int /*residentId*/)
    {
        return PENDING("house residents: HouseResidentMgr::getHouseResidentFromId"), nullptr;
    }
    /// Those who live in the rooms.
    std::vector<HouseResident*> getHouseResidents() const
    {
        return PENDING("house residents: HouseResidentMgr::getHouseResidents"), std::vector<HouseResident*>();
    }
    int getHouseResidentCount() const { return static_cast<int>(getHouseResidents().size()); }
    /// Those who have no place.
    int getUndisposedCount() const
    {
        return PENDING("house residents: HouseResidentMgr::getUndisposedCount"), 0;
    }
    bool existNewHouseResident() const
    {
        return PENDING("house residents: HouseResidentMgr::existNewHouseResident"), false;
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

    void introduceHouseResidents(bool /*withOpen*/)
    {
        PENDING("house residents: HouseResidentMgr::introduceHouseResidents");
    }
    void eventRewardEventEnd() { PENDING("house residents: HouseResidentMgr::eventRewardEventEnd"); }

    // --- Leaves that a visitor gets from them --------------------------------------------------------------
    void setVisitRewardInfo(int total, const std::string& /*resetDate*/) { m_visitRewardTotal = total; }
    void showVisitReward() { PENDING("house residents: HouseResidentMgr::showVisitReward"); }
    void hideAllVisitReward() { PENDING("house residents: HouseResidentMgr::hideAllVisitReward"); }

    int m_visitRewardTotal = 0;  ///< today
    bool m_isIntroduced = false; ///< they have greeted the player
};
