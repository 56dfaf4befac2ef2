// Replies whose features are still to come. Each line leaves with the arrival of its feature.
#include "Comm/Comm.h"
#include "engine/Log.h"

#define AWAITS(feature, handler)                                                                             \
    void Comm::handler(Json::Value&)                                                                         \
    {                                                                                                        \
        PENDING(feature ": Comm::" #handler);                                                                \
    }

AWAITS("house visits", processGetUserHouse)
AWAITS("house visits", processGetRandomHouse)
AWAITS("house visits", processHouseVisitorListGet)
AWAITS("house visits", processHouseFollowingGet)
AWAITS("house visits", processHouseFollowerGet)
AWAITS("house visits", processHouseRecommendUserGet)
AWAITS("house visits", processHouseValidCheck)
AWAITS("house visits", processHouseGetVisitReward)
AWAITS("house visits", processFriendProfileGet)
AWAITS("house visits", processFollowingProfileGet)
AWAITS("house visits", processFollowerProfileGet)
AWAITS("house visits", processRecommendProfileGet)
AWAITS("house visits", processVisitorProfileGet)

AWAITS("house rooms", processHouseObjectMake)
AWAITS("house rooms", processHouseObjectMakeCost)
AWAITS("house rooms", processHouseObjectPoll)
AWAITS("house rooms", processHouseObjectKeep)
AWAITS("house rooms", processHouseObjectMove)
AWAITS("house rooms", processHouseExpandBuy)
AWAITS("house rooms", processHouseExpandBuyCost)
AWAITS("house rooms", processHouseExpandChange)
AWAITS("house rooms", processGetStaticHouseObject)
AWAITS("house rooms", processHouseSnapShotSave)

AWAITS("house residents", processGetAllHouseResident)
AWAITS("house residents", processPollHouseResident)
AWAITS("house residents", processKeepHouseResident)
AWAITS("house residents", processGatherHouseResident)
AWAITS("house residents", processGetHouseResident)
AWAITS("house residents", processHouseResidentDecoExchange)
AWAITS("house residents", processHouseResidentDecoExchangeCost)
AWAITS("house residents", processHouseResidentSlotUpgrade)
AWAITS("house residents", processHouseResidentSlotUpgradeCost)
AWAITS("house residents", processGatherHouseBuildingDeco)

AWAITS("house shops", processHouseGetAchieve)
AWAITS("house shops", processHouseGetAchieveReward)
AWAITS("house shops", processHouseGachaThemeGet)
AWAITS("house shops", processHouseGachaPick)
AWAITS("house shops", processHouseGachaPickCost)
AWAITS("house shops", processHouseGachaStepUpPickCost)
AWAITS("house shops", processHouseAlarmGachaOff)
AWAITS("house shops", processHouseDailyMissionGet)
AWAITS("house shops", processHouseDailyMissionReward)
AWAITS("house shops", processHouseDailyMissionAllCompleteReward)
AWAITS("house shops", processHouseShopRoomCoinGet)
AWAITS("house shops", processHouseShopRoomCoinBuy)

// Requests that are made already.
bool Comm::getUserHouse(std::int64_t)
{
    return PENDING("house visits: Comm::getUserHouse"), false;
}

bool Comm::houseValidCheck(std::int64_t)
{
    return PENDING("house visits: Comm::houseValidCheck"), false;
}
