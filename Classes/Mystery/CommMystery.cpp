// Requests about the mystery box.
#include "Comm/CommSend.h"

bool Comm::mysteryBoxOpen(const std::vector<std::int64_t>& serverActionIds)
{
    return sendFarmAction("mystery_box_open", listOfAll("server_action_id_list", serverActionIds));
}

bool Comm::mysteryBoxClose(const std::vector<std::int64_t>& serverActionIds)
{
    return sendFarmAction("mystery_box_close", listOfAll("server_action_id_list", serverActionIds));
}
