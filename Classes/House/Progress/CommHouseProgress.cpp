// Requests and replies about the achievements of the house and its missions of the day.
#include "Base/STR.h"
#include "Comm/CommReply.h"
#include "House/Progress/HouseAchieveMgr.h"
#include "House/Progress/HouseDailyMissionMgr.h"
#include "House/Rooms/CommHouse.h"
#include "House/Rooms/HouseMgr.h"
#include "House/Rooms/StageHouse.h"
#include "Platform/StatisticsMgr.h"
#include "Progress/DailyMissionMgr.h"
#include "Toolkit/MsgBox.h"
#include "engine/Json.h"

namespace {

// The key of the attachment that houseDailyMissionGet() sends and its reply handler reads. Both
// have to use the same one, or open_ui would be lost on the way.
constexpr const char* kMissions = "house_dailymission";

/// The game has paid already.
void expectReward(const char* handler, const Json::Value& reply, const char* otherwise)
{
    if (!check(handler, reply, {otherwise}))
        recover();
}

} // namespace

// --- Achievements ------------------------------------------------------------------------------------------

bool Comm::houseGetAchieve()
{
    return sendHouseAction("house_achieve_get", aboutPlayer());
}

/// The loading screen waits for it, so it ends that also when it is refused.
void Comm::processHouseGetAchieve(Json::Value& value)
{
    traceReply(__func__, value);
    // Nothing is told to the stage in this case, so the loading screen goes on waiting for a later
    // reply.
    if (isAskedAgain(value))
        return;
    for (const Json::Value& result : json::list(value, "result_list"))
        HouseAchieveMgr::instance()->updateAchieveInfo(json::list(result, "achieve_list"));
    if (StageHouse* stage = StageHouse::g_stageHouse)
        stage->onGetHouseAchieve();
}

bool Comm::houseGetAchieveReward(int achieveId, int step, bool isTimeline)
{
    Json::Value data;
    Json::Value& claim = data["achieve_info"];
    claim["achieve_id"] = achieveId;
    claim["user_id"] = EnvMgr::instance()->userId;
    claim["step"] = step;
    // The reply handler reads this flag back from the result to decide whether the gem bonus for
    // sharing is due.
    claim["is_timeline"] = isTimeline;
    return sendHouseAction("house_achieve_reward", data);
}

void Comm::processHouseGetAchieveReward(Json::Value& value)
{
    confirmEach(__func__, value, {}, [](const Json::Value& result) {
        // The rewards of the step itself were reported by HouseAchieveTimelinePopupUI::pay() when
        // the claim was sent. Only the gem bonus for sharing waits for the confirmation; without
        // this return, each confirmed claim would be reported as a bonus.
        if (!json::flag(result, "is_timeline"))
            return;
        MsgBox::show(STR::get("TIMELINE_SHARE_COMPLETED"));
        StatisticsMgr::reportGain(PlumvexCaller::MONEY_G_HOUSE_ACHIEVEMENT_REWARD_HouseAchievementReward,
                                  {.type = "CURRENCY",
                                   .id = CURRENCY_GEM,
                                   .value = HouseMgr::instance()->m_factors.timelineRewardGem},
                                  "HouseAchievementTimeLineBonus");
    });
}

// --- Missions of the day -----------------------------------------------------------------------------------

bool Comm::houseDailyMissionGet(bool openUi)
{
    Json::Value attachment;
    // Travels as an attachment while the data stays empty. It is true when HouseDailyMissionUI has
    // put up a wait and wants to be opened again, and false when requestDay() asks in the
    // background.
    attachment[kMissions]["open_ui"] = openUi;
    return sendHouseAction("house_daily_mission_get", {}, attachment);
}

void Comm::processHouseDailyMissionGet(Json::Value& value)
{
    if (isAskedAgain(value))
        return;
    traceReply(__func__, value);
    HouseDailyMissionMgr* missions = HouseDailyMissionMgr::instance();
    // A refused result is passed over, so the missions known so far stay as they are.
    for (const Json::Value& result : json::list(value, "result_list"))
        if (json::flag(result, "result")) {
            missions->setMission(result);
            missions->watchEndOfDay("HouseDailyMissionGet");
        }

    const bool isAwaited = json::flag(json::member(attachmentOf(value), kMissions), "open_ui");
    StageHouse* stage = StageHouse::g_stageHouse;
    if (stage)
        stage->refreshDailyMissionUI(); // after a refused claim
    // A request from the background put up no wait, so there is none to end and no screen to open.
    if (!isAwaited)
        return;
    // Comes before the check of the stage: a player who has left the house must be freed from the
    // wait as well.
    endWait();
    if (!stage) // he has gone elsewhere
        return;
    // The round would be: open() starts the countdown, that finds the day over, onDayOver() sends
    // houseDailyMissionGet(true), and its reply arrives here again.
    if (missions->secondsLeft() > 0) // for a day that is over, the screen would ask without end
        stage->openDailyMissionUI();
    else
        MsgBox::show(STR::get("DAILY_MISSION_UNAVAILABLE"));
}

bool Comm::houseDailyMissionReward(int slot)
{
    Json::Value data;
    data["mission_info"]["slot"] = slot;
    // This claim goes out as a farm action with the id held by DailyMissionMgr, not by the house's
    // own list. The other requests here are house actions.
    data["mission_info"]["server_action_id"] = DailyMissionMgr::instance()->server_action_id;
    return sendFarmAction("house_daily_mission_reward", data);
}

void Comm::processHouseDailyMissionReward(Json::Value& value)
{
    expectReward(__func__, value, "HouseDailyMissionReward failed");
}

bool Comm::houseDailyMissionAllCompleteReward()
{
    return sendHouseAction("house_daily_mission_all_complete_reward");
}

void Comm::processHouseDailyMissionAllCompleteReward(Json::Value& value)
{
    expectReward(__func__, value, "HouseDailyMissionAllCompleteReward failed");
}
