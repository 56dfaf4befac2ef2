#include "Platform/AdjustCaller.h"

#include "engine/Log.h"

AdjustCaller* AdjustCaller::Instance()
{
    static AdjustCaller caller;
    return &caller;
}

#define AWAITS(operation, ...)                                                                               \
    void AdjustCaller::operation(__VA_ARGS__)                                                                \
    {                                                                                                        \
        PENDING("attribution: " #operation);                                                                 \
    }

AWAITS(start)
AWAITS(sendRegistration, KoravelManager::KORAVEL_LOGIN_TYPE)
AWAITS(sendPurchase, const std::string&, const std::string&, const std::string&)
AWAITS(sendGameEvent, EVENT_TYPE)
AWAITS(sendInvite)
AWAITS(sendLevelAchieved, int)
AWAITS(sendTruckClear, int)
AWAITS(sendTrainClear, int)
