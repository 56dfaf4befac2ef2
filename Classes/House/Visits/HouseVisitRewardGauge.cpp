/*
 * Gives the visit gauge of the base class its layout and the daily maximum for houses, which is
 * read from HouseMgr's factors whenever asked.
 */
#include "House/Visits/HouseVisitRewardGauge.h"

#include "Base/ScreenLog.h"
#include "House/Rooms/HouseMgr.h"

Ref<HouseVisitRewardGauge> HouseVisitRewardGauge::createFromUIFile()
{
    auto gauge = readUI<HouseVisitRewardGauge>("house_visit_reward_gauge");
    if (!gauge)
        logAssert("HouseVisitRewardGauge loading failed.");
    return gauge;
}

int HouseVisitRewardGauge::mostToday() const
{
    return HouseMgr::instance()->m_factors.socialVisitResidentRewardMaxLeaf;
}
