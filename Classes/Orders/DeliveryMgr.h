// The errand boy who fetches goods for the player.
#pragma once

#include "Base/Singleton.h"
#include "engine/Log.h"

#include <json/value.h>

class DeliveryMgr : public Singleton<DeliveryMgr>
{
public:
    void clear() { PENDING("delivery: DeliveryMgr::clear"); }
    /// What he can fetch depends on the level.
    void refreshItemList() { PENDING("delivery: DeliveryMgr::refreshItemList"); }
    void setDelivery(const Json::Value&) { PENDING("delivery: DeliveryMgr::setDelivery"); }
};
