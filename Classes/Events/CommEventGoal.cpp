// The goal that all players share.
#include "Comm/CommSend.h"

bool Comm::eventGlobalGet(int eventId)
{
    Json::Value data;
    data["event_id"] = eventId;
    return sendFarmAction("event_global_get", data);
}
