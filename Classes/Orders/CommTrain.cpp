// Requests about the train.
#include "Comm/CommSend.h"
#include "engine/Log.h"

bool Comm::getOrderMass(const std::vector<std::int64_t>& userIds)
{
    return sendFarmAction("order_mass_get", listOfAll("user_list", userIds));
}

bool Comm::deliverOrderMass()
{
    return PENDING("train orders: Comm::deliverOrderMass"), false;
}

bool Comm::deleteOrderMass()
{
    return PENDING("train orders: Comm::deleteOrderMass"), false;
}

bool Comm::requestOrderMassItemHelp(std::int64_t, int)
{
    return PENDING("train orders: Comm::requestOrderMassItemHelp"), false;
}

bool Comm::replyOrderMassItemHelp(std::int64_t, int)
{
    return PENDING("train orders: Comm::replyOrderMassItemHelp"), false;
}
