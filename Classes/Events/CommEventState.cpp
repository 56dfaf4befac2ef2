// Requests about the player's part in events.
#include "Comm/CommSend.h"

bool Comm::userEventAllGet()
{
    return sendFarmAction("user_event_all_get", aboutPlayer());
}

bool Comm::userEventRewardCheckByType(const std::vector<std::string>& types)
{
    return sendFarmAction("user_event_reward_check_by_type", listOfAll("event_type_list", types));
}

bool Comm::itemGetEvent(const std::string& actionId, int)
{
    Json::Value data;
    data["wpq_event_action_id"] = actionId;
    return sendFarmAction("achieve_increment", data);
}
