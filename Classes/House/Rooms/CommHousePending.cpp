// Questions that the house asks when it is entered. This file leaves with the arrival of their builders.
#include "Comm/Comm.h"
#include "engine/Log.h"

#define AWAITS(operation, ...)                                                                               \
    bool Comm::operation(__VA_ARGS__)                                                                        \
    {                                                                                                        \
        return PENDING("house: Comm::" #operation), false;                                                   \
    }

AWAITS(houseGetAchieve)
AWAITS(houseDailyMissionGet, bool)
AWAITS(houseVisitorListGet, int)
AWAITS(houseFollowingGet)
AWAITS(houseFollowerGet)
AWAITS(houseRecommendUserGet)
AWAITS(houseShopRoomCoinGet)
