// Requests about achievements and daily missions.
#include "Comm/CommSend.h"

bool Comm::getAchieve()
{
    return sendFarmAction("achieve_get", aboutPlayer());
}

bool Comm::dailyMissionGet()
{
    return sendFarmAction("daily_mission_get");
}
