/*
 * Turns events of fishing into progress of achievements. The handlers translate an event into a
 * type name and an amount, or a condition of their own, and pass it to onAchieve, reach or
 * countWhere. For a step, announce reports it to the platform, shows a notice and updates the
 * HUD's mark.
 */
#include "Tsuri/Progress/TsuriAchieveMgr.h"

#include "Base/ScreenLog.h"
#include "Inventory/InventoryMgr.h"
#include "Platform/PlumvexCaller.h"
#include "Tsuri/Core/TsuriInventoryMgr.h"
#include "Tsuri/Core/TsuriMgr.h"
#include "Tsuri/Progress/TsuriAchieveNotice.h"
#include "Tsuri/Progress/TsuriHUD.h"

void TsuriAchieveMgr::announce(const TsuriAchieveInfo& info, int step)
{
    // The level sent is that of InventoryMgr, while onLevelup takes the one of TsuriInventoryMgr.
    PlumvexCaller::getInstance()->ACHIEVEMENT_EventOccured(
        PlumvexCaller::ACHIEVEMENT_TSURI, InventoryMgr::instance()->getLevel(), info.id, step);
    TsuriAchieveNotice::showAchieveNotice(info.id, step);
    showNews();
}

void TsuriAchieveMgr::showNews()
{
    // Also takes the mark away once no reward is left to claim.
    if (TsuriHUD* hud = TsuriHUD::g_tsuriHUD)
        hud->showAchieveNewMark(existRewardable());
}

void TsuriAchieveMgr::onFishCatch(int fishId, int count)
{
    const FishInfo* fish = TsuriMgr::instance()->getFishInfo(fishId);
    if (!fish)
        return logAssert("Invalid FishInfo");
    // One catch can count for four types, each with its own value. Fish 12 from spot 3 counts for
    // FISH_CATCH_COUNT with 12 and FISH_CATCH_COUNT_BY_SPOT_ID with 3, but not for the latter with
    // 5.
    const std::pair<std::string_view, int> about[] = {{"FISH_CATCH_COUNT", fishId},
                                                      {"FISH_CATCH_COUNT_BY_SPOT_ID", fish->spot_id},
                                                      {"FISH_CATCH_COUNT_BY_COLOR_ID", fish->color_id},
                                                      {"FISH_CATCH_COUNT_BY_RARITY_ID", fish->rare_id}};
    countWhere(
        [&about](const TsuriAchieveInfo& info) {
            return std::ranges::count(about, std::pair{std::string_view(info.type), info.condition_value}) >
                   0;
        },
        count);
}

void TsuriAchieveMgr::onSpotUnlock(int spotId)
{
    ScreenLog::instance()->trace("TsuriAchieveMgr::onSpotUnlock id:%d", spotId);
    // The id is only traced; any spot adds one.
    onAchieve("SPOT_UNLOCK", 1);
}

void TsuriAchieveMgr::onSpotComplete(int spotId)
{
    ScreenLog::instance()->trace("TsuriAchieveMgr::onSpotComplete id:%d", spotId);
    onAchieve("SPOT_FISH_BOOK_COMPLETE", 1);
}

void TsuriAchieveMgr::onLevelup()
{
    // Passes the level attained, not an amount to add.
    reach("LEVEL_UP", TsuriInventoryMgr::instance()->getLevel());
}

void TsuriAchieveMgr::onFishCoinGet(int amount)
{
    // Zero and negative amounts are dropped, so a loss cannot reduce the count.
    if (amount > 0)
        onAchieve("FISH_COIN_GAIN", amount);
}

void TsuriAchieveMgr::onFishballGain(int amount)
{
    if (amount > 0)
        onAchieve("FISHBALL_GAIN", amount);
}

// Call it while the rod is still in the inventory: the count by rarity is skipped if the rod is
// not found, and only the general one is made.
void TsuriAchieveMgr::countRod(const std::string& type, int instanceId)
{
    onAchieve(type, 1);
    if (const TsuriRod* rod = TsuriInventoryMgr::instance()->getRodByInstanceId(instanceId))
        onAchieve(type + "_BY_RARITY_ID", 1, TsuriMgr::instance()->getRodRarity(rod->rod_id));
}
