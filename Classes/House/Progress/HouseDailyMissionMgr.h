// The house's missions of the day.
#pragma once

#include "Base/Singleton.h"
#include "Progress/DailyMissionList.h"

class HouseObject;

class HouseDailyMissionMgr : public DailyMissionList, public Singleton<HouseDailyMissionMgr>
{
public:
    void setMission(const Json::Value& result);
    /// Brings the mark of the HUD up to date.
    void checkDailyMissionNew();
    /// The reward for all of the day's missions waits to be claimed.
    bool isAllCompleteRewardDue() const;

    void onGetLeaf(int amount);
    /// It has been set down, whether bought or taken from the store. Null counts for nothing.
    void onMakeObject(const HouseObject* object);

    bool is_all_complete_reward = true; ///< claimed

private:
    void showNews() override { checkDailyMissionNew(); }
    void requestDay() override;
};
