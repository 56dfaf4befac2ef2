// The farm asks what waits in the house.
#include "Comm/CommSend.h"

bool Comm::houseAlarmGet()
{
    return sendFarmAction("house_alarm_get");
}
