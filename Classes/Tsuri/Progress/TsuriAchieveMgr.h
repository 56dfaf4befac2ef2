// The achievements of fishing, and the one place to which its deeds are reported.
#pragma once

#include "Base/Singleton.h"
#include "Progress/AchieveStepList.h"

using TsuriAchieveInfo = AchieveStepInfo;

class TsuriAchieveMgr : public AchieveStepList, public Singleton<TsuriAchieveMgr>
{
public:
    // --- Catching ------------------------------------------------------------------------------------------

    /// A fight has ended, won or lost.
    void onFishTry() { onAchieve("FISHING_COUNT", 1); }
    void onFishCatch(int fishId, int count);
    void onFishTotalLength(int length) { onAchieve("FISH_TOTAL_LENGTH", length); }
    void onUseBait(int baitId) { onAchieve("USE_BAIT", 1, baitId); }
    void onAccUse() { onAchieve("ACCESSORY_USE_COUNT", 1); }
    /// A catch has opened a new spot.
    void onSpotUnlock(int spotId);
    void onSpotComplete(int spotId);
    void onLevelup();

    // --- Money ---------------------------------------------------------------------------------------------

    void onFishCoinGet(int amount);
    void onFishballGain(int amount);
    void onFishballUse(int count) { onAchieve("FISHBALL_SHOP_BUY_COUNT", count); }
    void onGacha() { onAchieve("GACHA_COUNT", 1); }

    // --- Gear ----------------------------------------------------------------------------------------------

    void onRodGet(int instanceId) { countRod("ROD_GAIN", instanceId); }
    void onRodComposeCount(int instanceId) { countRod("ROD_COMPOSE_COUNT", instanceId); }
    void onRodRepairCount(int instanceId) { countRod("ROD_REPAIR_COUNT", instanceId); }
    void onRodLevelUp() { onAchieve("ROD_LEVEL_UP", 1); }
    void onRodLevelMaxCount() { onAchieve("ROD_LEVEL_MAX_COUNT", 1); }
    void onAccRepair() { onAchieve("ACCESSORY_REPAIR_COUNT", 1); }
    void onAccSell() { onAchieve("ACCESSORY_SELL_COUNT", 1); }
    void onBoostUse() { onAchieve("BOOST_USE_COUNT", 1); }

private:
    void announce(const TsuriAchieveInfo& info, int step) override;
    void showNews() override;
    /// Once for all rods, and once for those of its rarity.
    void countRod(const std::string& type, int instanceId);
};
