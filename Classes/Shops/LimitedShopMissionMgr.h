// Counts what the player does for the missions of the limited shop.
#pragma once

#include "Base/Singleton.h"
#include "engine/Log.h"

#include <cstdint>
#include <vector>

class Item;
class Object;

class LimitedShopMissionMgr : public Singleton<LimitedShopMissionMgr>
{
public:
    void onGatherItem(const Object*, const Item*)
    {
        PENDING("event shops: LimitedShopMissionMgr::onGatherItem");
    }
    void onOrderDelivered(const std::vector<int>& /*itemIds*/)
    {
        PENDING("event shops: LimitedShopMissionMgr::onOrderDelivered");
    }
    void onOrderMass(std::int64_t /*remainSeconds*/)
    {
        PENDING("event shops: LimitedShopMissionMgr::onOrderMass");
    }
    void onHelpOrderMassCount() { PENDING("event shops: LimitedShopMissionMgr::onHelpOrderMassCount"); }
    void onGacha() { PENDING("event shops: LimitedShopMissionMgr::onGacha"); }
    void onResidentReward() { PENDING("event shops: LimitedShopMissionMgr::onResidentReward"); }
    void onVisitResidentRewardPoint(int /*points*/)
    {
        PENDING("event shops: LimitedShopMissionMgr::onVisitResidentRewardPoint");
    }
    void onLogin() { PENDING("event shops: LimitedShopMissionMgr::onLogin"); }
    void onHelpTreeCount() { PENDING("event shops: LimitedShopMissionMgr::onHelpTreeCount"); }
    void onMysteryBoxOpenCountOthers()
    {
        PENDING("event shops: LimitedShopMissionMgr::onMysteryBoxOpenCountOthers");
    }

    bool isMissionComplete() const
    {
        return PENDING("event shops: LimitedShopMissionMgr::isMissionComplete"), false;
    }
    void noticeReset() { PENDING("event shops: LimitedShopMissionMgr::noticeReset"); }
};
