// The missions of the day, and what the player has done for them.
#pragma once

#include "Base/Singleton.h"
#include "engine/Json.h"
#include "engine/Log.h"

class Item;
class Object;

class DailyMissionMgr : public Singleton<DailyMissionMgr>
{
public:
    void setMissionInfo(const Json::Value& /*list*/) { PENDING("missions: DailyMissionMgr::setMissionInfo"); }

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
