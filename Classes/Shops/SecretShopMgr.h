// The secret shop: the missions that open it, and the purchase that is being placed.
#pragma once

#include "Base/Singleton.h"
#include "engine/Log.h"

#include <cstdint>
#include <string>

class Object;

class SecretShopMgr : public Singleton<SecretShopMgr>
{
public:
    void set() { PENDING("event shops: SecretShopMgr::set"); }
    void reset() { PENDING("event shops: SecretShopMgr::reset"); }
    void updateMission(const std::string& /*type*/, int /*amount*/, const std::string& /*keyword*/)
    {
        PENDING("event shops: SecretShopMgr::updateMission");
    }
    /// Every mission is complete and claimed.
    bool shopOpenState() const { return PENDING("event shops: SecretShopMgr::shopOpenState"), false; }
    bool hasEventEnded(std::int64_t /*margin*/) const
    {
        return PENDING("event shops: SecretShopMgr::hasEventEnded"), false;
    }

    bool isSecretShopObject(int /*objectId*/)
    {
        return PENDING("event shops: SecretShopMgr::isSecretShopObject"), false;
    }
    void setItemId(int /*objectId*/) { PENDING("event shops: SecretShopMgr::setItemId"); }
    void checkSecretShopBuyFlag(const Object*)
    {
        PENDING("event shops: SecretShopMgr::checkSecretShopBuyFlag");
    }

    void setBuyItemList(int /*productId*/) { PENDING("event shops: SecretShopMgr::setBuyItemList"); }

    int eventId = 0;
    int productId = 0; ///< of what is being bought
    /// On while an object from this shop is being placed.
    bool buying = false;
};
