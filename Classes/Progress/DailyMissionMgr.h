// The missions of the day, and what the player has done for them.
#pragma once

#include "Base/Singleton.h"
#include "engine/Json.h"
#include "engine/Log.h"

class Item;
class Object;

// PENDING missions: the other fields of a mission
struct DailyMission
{
    int goal = 0;
    int value = 0;
};

class DailyMissionMgr : public Singleton<DailyMissionMgr>
{
public:
    void setMissionInfo(const Json::Value& /*list*/) { PENDING("missions: DailyMissionMgr::setMissionInfo"); }
    const DailyMission* getMissionByType(const std::string& /*type*/) const
    {
        return PENDING("missions: DailyMissionMgr::getMissionByType"), nullptr;
    }

    void onGatherItem(const Object*, const Item*) { PENDING("missions: DailyMissionMgr::onGatherItem"); }
    void onMakeObject(const Object*) { PENDING("missions: DailyMissionMgr::onMakeObject"); }
    void onNpcDelivered(int /*npcId*/) { PENDING("missions: DailyMissionMgr::onNpcDelivered"); }
    void onFillMassOrderBox(int /*coin*/) { PENDING("missions: DailyMissionMgr::onFillMassOrderBox"); }
    void onOrderDelivered() { PENDING("missions: DailyMissionMgr::onOrderDelivered"); }
    void onMassDelivered() { PENDING("missions: DailyMissionMgr::onMassDelivered"); }
    void onHelpTree() { PENDING("missions: DailyMissionMgr::onHelpTree"); }
    void onBuyRoadShop() { PENDING("missions: DailyMissionMgr::onBuyRoadShop"); }
    void onRegisterRoadShop() { PENDING("missions: DailyMissionMgr::onRegisterRoadShop"); }
    void onOpenMysteryBox() { PENDING("missions: DailyMissionMgr::onOpenMysteryBox"); }
    void onGacha() { PENDING("missions: DailyMissionMgr::onGacha"); }
    void onLevelup() { PENDING("missions: DailyMissionMgr::onLevelup"); }
    void onExpand() { PENDING("missions: DailyMissionMgr::onExpand"); }
    void onMasteryMax() { PENDING("missions: DailyMissionMgr::onMasteryMax"); }
};
