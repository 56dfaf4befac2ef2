// Fishing's missions of the day. Their rewards come by mail.
#pragma once

#include "Base/Singleton.h"
#include "Progress/DailyMissionList.h"

struct FishInfo;

class TsuriDailyMissionMgr : public DailyMissionList, public Singleton<TsuriDailyMissionMgr>
{
public:
    void setMission(const Json::Value& result);
    /// Brings the mark of the HUD up to date.
    void checkDailyMissionNew();

    void onFishGather(const FishInfo& fish, int count);
    /// The mark follows with the next deed.
    void onFishCoinGather(int amount);
    void onTsuriExpGather(int exp);
    void onLevelup();
    void onGacha();
    void onShopRod(int count);
    /// A pack counts once, whatever is in it.
    void onShopBait(int count);

private:
    void showNews() override { checkDailyMissionNew(); }
    void requestDay() override;
};
