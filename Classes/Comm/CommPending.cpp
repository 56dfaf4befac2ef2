// Replies whose features are still to come. Each line leaves with the arrival of its feature.
#include "Comm/Comm.h"
#include "engine/Log.h"

#define AWAITS(feature, handler)                                                                             \
    void Comm::handler(Json::Value&)                                                                         \
    {                                                                                                        \
        PENDING(feature ": Comm::" #handler);                                                                \
    }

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

// Gives way to the real one as soon as that is there.
[[gnu::weak]] bool Comm::gatherHouseResident(int, int, std::int64_t, int)
{
    return PENDING("house residents: Comm::gatherHouseResident"), false;
}
