// Fishing's missions of the day.
#pragma once

#include "Base/Singleton.h"
#include "Progress/DailyMissionList.h"
#include "engine/Log.h"

struct FishInfo;

class TsuriDailyMissionMgr : public DailyMissionList, public Singleton<TsuriDailyMissionMgr>
{
public:
    void setMission(const Json::Value& result) { setDay(result); }
    void checkDailyMissionNew() { PENDING("fishing: TsuriDailyMissionMgr::checkDailyMissionNew"); }

    void onFishGather(const FishInfo& /*fish*/, int /*count*/)
    {
        PENDING("fishing: TsuriDailyMissionMgr::onFishGather");
    }
    void onLevelup() { PENDING("fishing: TsuriDailyMissionMgr::onLevelup"); }
    void onTsuriExpGather(int /*amount*/) { PENDING("fishing: TsuriDailyMissionMgr::onTsuriExpGather"); }
    void onFishCoinGather(int /*amount*/) { PENDING("fishing: TsuriDailyMissionMgr::onFishCoinGather"); }
    void onGacha() { PENDING("fishing: TsuriDailyMissionMgr::onGacha"); }
    void onShopRod(int /*count*/) { PENDING("fishing: TsuriDailyMissionMgr::onShopRod"); }
    void onShopBait(int /*count*/) { PENDING("fishing: TsuriDailyMissionMgr::onShopBait"); }

private:
    void showNews() override { checkDailyMissionNew(); }
};
