/*
 * Counts deeds in the house towards its missions of the day and keeps the HUD's mark up to date.
 * setMission() takes over a day from the server, and the on… methods then add to the missions that
 * fit.
 */
#include "House/Progress/HouseDailyMissionMgr.h"

#include "Comm/Comm.h"
#include "House/Rooms/HouseHUD.h"
#include "House/Rooms/HouseMgr.h"
#include "House/Rooms/StageHouse.h"
#include "engine/Json.h"

void HouseDailyMissionMgr::setMission(const Json::Value& result)
{
    setDay(result);
    is_all_complete_reward = json::flag(result, "is_all_complete_reward");
    // Last, because the mark depends on both the missions and the flag set above.
    checkDailyMissionNew();
}

void HouseDailyMissionMgr::requestDay()
{
    if (StageHouse::g_stageHouse)
        Comm::instance()->houseDailyMissionGet(false);
}

void HouseDailyMissionMgr::checkDailyMissionNew()
{
    if (HouseHUD* hud = HouseHUD::g_houseHUD)
        hud->showDailyMissionNew(isRewardExist() || isAllCompleteRewardDue());
}

bool HouseDailyMissionMgr::isAllCompleteRewardDue() const
{
    // all_of() is true for an empty list, so without the second condition a reward would be due
    // before any missions have arrived.
    return !is_all_complete_reward && !missions().empty() &&
           std::ranges::all_of(missions(), &DailyMission::is_reward);
}

void HouseDailyMissionMgr::onGetLeaf(int amount)
{
    showNewsIf(count("HOUSE_GET_LEAF", amount, "onGetLeaf"));
}

void HouseDailyMissionMgr::onMakeObject(const HouseObject* object)
{
    if (!object)
        return;
    const char* deed = "onMakeObject";
    const auto isOfThis = [object](const DailyMission& mission) {
        return mission.conditionId() == object->id;
    };
    // One object can count twice: a "HOUSE_TILE" for the missions about its id and for
    // "HOUSE_TILE_POLL_COUNT".
    bool hasCounted = count("HOUSE_MAP_OBJECT_POLL_COUNT_BY_OBJECT_ID", 1, deed, isOfThis);
    for (const char* type : {"HOUSE_TILE", "HOUSE_WALL", "HOUSE_TILE_DECO", "HOUSE_WALL_DECO"})
        if (object->type == type)
            hasCounted |= count(std::string(type) + "_POLL_COUNT", 1, deed);
    showNewsIf(hasCounted);
}
