/*
 * Turns the deeds of fishing into progress on the missions of the day, and keeps the HUD's mark in
 * step with whether a reward is waiting. Most deeds pass the result of counting to showNewsIf, so
 * that a deed no mission asks for need not touch the mark.
 */
#include "Tsuri/Progress/TsuriDailyMissionMgr.h"

#include "Comm/Comm.h"
#include "Tsuri/Core/StageTsuri.h"
#include "Tsuri/Core/TsuriInfo.h"
#include "Tsuri/Core/TsuriInventoryMgr.h"
#include "Tsuri/Progress/TsuriHUD.h"

namespace {

auto asksFor(int id)
{
    // Conditions are stored as text, so the id is turned into text once and kept by value inside
    // the predicate.
    return [wanted = std::to_string(id)](const DailyMission& mission) { return mission.condition == wanted; };
}

} // namespace

void TsuriDailyMissionMgr::setMission(const Json::Value& result)
{
    setDay(result);
    checkDailyMissionNew();
}

void TsuriDailyMissionMgr::requestDay()
{
    // Away from the fishing stage no new day is asked for.
    if (StageTsuri::g_stageTsuri)
        Comm::instance()->tsuriDailyMissionGet(false);
}

void TsuriDailyMissionMgr::checkDailyMissionNew()
{
    if (TsuriHUD* hud = TsuriHUD::g_tsuriHUD)
        hud->showDailyMissionNew(isRewardExist());
}

void TsuriDailyMissionMgr::onFishGather(const FishInfo& fish, int count)
{
    const char* deed = "onFishGather";
    // The class name is needed because the parameter count hides the inherited method.
    bool hasCounted = DailyMissionList::count("FISH_GATHER_COUNT", count, deed);
    // With |= each kind is counted even if an earlier one has succeeded; || would stop at the
    // first.
    hasCounted |= DailyMissionList::count("FISH_GATHER_COUNT_BY_RARITY", 1, deed, asksFor(fish.rare_id));
    hasCounted |= DailyMissionList::count("FISH_GATHER_COUNT_BY_ID", 1, deed, asksFor(fish.fish_id));
    showNewsIf(hasCounted);
}

void TsuriDailyMissionMgr::onFishCoinGather(int amount)
{
    if (amount > 0)
        count("FISH_COIN_GATHER", amount, "onFishCoinGather");
}

void TsuriDailyMissionMgr::onTsuriExpGather(int exp)
{
    showNewsIf(count("EXP_GATHER", exp, "onTsuriExpGather"));
}

void TsuriDailyMissionMgr::onLevelup()
{
    // Passes the level reached, not a number of rises, so the inventory must already hold the new
    // level.
    showNewsIf(reach("LEVEL_UP", TsuriInventoryMgr::instance()->getLevel(), "onLevelup"));
}

void TsuriDailyMissionMgr::onGacha()
{
    showNewsIf(count("GACHA_COUNT", 1, "onGacha"));
}

void TsuriDailyMissionMgr::onShopRod(int count)
{
    showNewsIf(DailyMissionList::count("SHOP_ROD_BUY_COUNT", count, "onShopRod"));
}

void TsuriDailyMissionMgr::onShopBait(int /*count*/)
{
    showNewsIf(count("SHOP_BAIT_BUY_COUNT", 1, "onShopBait"));
}
