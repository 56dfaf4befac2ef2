// The residents of the farm that is shown: those who walk on it, and those in store.
#pragma once

#include "Base/Singleton.h"
#include "engine/Log.h"

#include <string>

class Resident;

class ResidentMgr : public Singleton<ResidentMgr>
{
public:
    void clearAll() { PENDING("residents: ResidentMgr::clearAll"); }
    /// Those on the map.
    int getResidentCount() const { return PENDING("residents: ResidentMgr::getResidentCount"), 0; }
    /// Those in store.
    int getUndisposedCount() const { return PENDING("residents: ResidentMgr::getUndisposedCount"), 0; }
    Resident* getResidentFromId(int /*residentId*/) const
    {
        return PENDING("residents: ResidentMgr::getResidentFromId"), nullptr;
    }
    Resident* getResidentFromIndex(int /*index*/) const
    {
        return PENDING("residents: ResidentMgr::getResidentFromIndex"), nullptr;
    }
    /// 0 when the player has none of this kind.
    int getResidentLevel(int /*residentId*/) const
    {
        return PENDING("residents: ResidentMgr::getResidentLevel"), 0;
    }
    bool existNewResident() const { return PENDING("residents: ResidentMgr::existNewResident"), false; }

    void introduceResidents(bool /*oneByOne*/) { PENDING("residents: ResidentMgr::introduceResidents"); }
    void startTrainPlayCheck() { PENDING("residents: ResidentMgr::startTrainPlayCheck"); }
    void stopTrainPlayCheck() { PENDING("residents: ResidentMgr::stopTrainPlayCheck"); }

    void setVisitRewardInfo(int /*pointsToday*/, const std::string& /*resetDate*/)
    {
        PENDING("residents: ResidentMgr::setVisitRewardInfo");
    }
    void hideAllVisitReward() { PENDING("residents: ResidentMgr::hideAllVisitReward"); }
    void eventRewardEventEnd() { PENDING("residents: ResidentMgr::eventRewardEventEnd"); }

    /// They have greeted the player since his login.
    bool introduced = false;
    /// Percent that the player's own add to his score in the ranking, noted when he sets out on a visit.
    int rankingBonusAtHome = 0;
    int dailyVisitReward = 0; ///< what visiting residents have brought today
};
