// The achievements of fishing.
#pragma once

#include "Base/Singleton.h"
#include "engine/Log.h"

#include <json/value.h>

class TsuriAchieveMgr : public Singleton<TsuriAchieveMgr>
{
public:
    void setAchieveInfo(const Json::Value& /*list*/) { PENDING("fishing: TsuriAchieveMgr::setAchieveInfo"); }
    void updateAchieveInfo(const Json::Value& /*list*/)
    {
        PENDING("fishing: TsuriAchieveMgr::updateAchieveInfo");
    }

    void onFishTry() { PENDING("fishing: TsuriAchieveMgr::onFishTry"); }
    void onFishCatch(int /*fishId*/, int /*count*/) { PENDING("fishing: TsuriAchieveMgr::onFishCatch"); }
    void onFishTotalLength(int /*length*/) { PENDING("fishing: TsuriAchieveMgr::onFishTotalLength"); }
    void onSpotUnlock(int /*spotId*/) { PENDING("fishing: TsuriAchieveMgr::onSpotUnlock"); }
    void onSpotComplete(int /*spotId*/) { PENDING("fishing: TsuriAchieveMgr::onSpotComplete"); }
    void onLevelup() { PENDING("fishing: TsuriAchieveMgr::onLevelup"); }
    void onRodGet(int /*instanceId*/) { PENDING("fishing: TsuriAchieveMgr::onRodGet"); }
    void onFishCoinGet(int /*amount*/) { PENDING("fishing: TsuriAchieveMgr::onFishCoinGet"); }
    void onFishballGain(int /*amount*/) { PENDING("fishing: TsuriAchieveMgr::onFishballGain"); }
    void onFishballUse(int /*amount*/) { PENDING("fishing: TsuriAchieveMgr::onFishballUse"); }
    void onUseBait(int /*baitId*/) { PENDING("fishing: TsuriAchieveMgr::onUseBait"); }
    void onAccUse() { PENDING("fishing: TsuriAchieveMgr::onAccUse"); }
    void onGacha() { PENDING("fishing: TsuriAchieveMgr::onGacha"); }
    void onBoostUse() { PENDING("fishing: TsuriAchieveMgr::onBoostUse"); }
    void onAccRepair() { PENDING("fishing: TsuriAchieveMgr::onAccRepair"); }
    void onAccSell() { PENDING("fishing: TsuriAchieveMgr::onAccSell"); }
    void onRodLevelUp() { PENDING("fishing: TsuriAchieveMgr::onRodLevelUp"); }
    void onRodLevelMaxCount() { PENDING("fishing: TsuriAchieveMgr::onRodLevelMaxCount"); }
    void onRodComposeCount(int /*instanceId*/) { PENDING("fishing: TsuriAchieveMgr::onRodComposeCount"); }
    void onRodRepairCount(int /*instanceId*/) { PENDING("fishing: TsuriAchieveMgr::onRodRepairCount"); }
};
