// The house's missions of the day.
#pragma once

#include "Base/Singleton.h"
#include "engine/Log.h"

#include <json/value.h>

#include <cstdint>

class HouseObject;

class HouseDailyMissionMgr : public Singleton<HouseDailyMissionMgr>
{
public:
    void setMissionInfo(const Json::Value& /*list*/)
    {
        PENDING("house: HouseDailyMissionMgr::setMissionInfo");
    }
    void setMission(const Json::Value& /*result*/) { PENDING("house: HouseDailyMissionMgr::setMission"); }
    bool isRewardExist() const { return PENDING("house: HouseDailyMissionMgr::isRewardExist"), false; }
    bool isMissionExist() const { return PENDING("house: HouseDailyMissionMgr::isMissionExist"), false; }
    /// Of the day; server seconds.
    std::int64_t getNextResetTime() const
    {
        return PENDING("house: HouseDailyMissionMgr::getNextResetTime"), 0;
    }

    void onGetLeaf(int /*amount*/) { PENDING("house: HouseDailyMissionMgr::onGetLeaf"); }
    void onMakeObject(const HouseObject* /*object*/) { PENDING("house: HouseDailyMissionMgr::onMakeObject"); }
    void onTimeEnd() { PENDING("house: HouseDailyMissionMgr::onTimeEnd"); }
};
