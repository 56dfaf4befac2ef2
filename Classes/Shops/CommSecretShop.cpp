// The actions of the secret shop.
#include "Comm/Comm.h"
#include "engine/Log.h"

bool Comm::secretShopBuy(const Json::Value&)
{
    return PENDING("event shops: Comm::secretShopBuy"), false;
}

bool Comm::secretShopBuyCost(const Json::Value&)
{
    return PENDING("event shops: Comm::secretShopBuyCost"), false;
}
