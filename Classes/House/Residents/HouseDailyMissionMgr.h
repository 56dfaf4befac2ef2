// The house's missions of the day.
#pragma once

#include "Base/Singleton.h"
#include "Progress/DailyMissionList.h"
#include "engine/Log.h"

class HouseObject;

class HouseDailyMissionMgr : public DailyMissionList, public Singleton<HouseDailyMissionMgr>
{
public:
    void setMission(const Json::Value& result) { setDay(result); }
    void checkDailyMissionNew() { PENDING("house: HouseDailyMissionMgr::checkDailyMissionNew"); }

    // Takes the amount of one gain, as its namesake in HouseAchieveMgr does.
    void onGetLeaf(int /*amount*/) { PENDING("house: HouseDailyMissionMgr::onGetLeaf"); }
    void onMakeObject(const HouseObject* /*object*/) { PENDING("house: HouseDailyMissionMgr::onMakeObject"); }

private:
    // Private, as it is meant to be reached through the base. It leads to the same check that
    // others can call by its public name.
    void showNews() override { checkDailyMissionNew(); }
};
