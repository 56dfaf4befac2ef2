// Requests and replies about achievements, daily missions and the roulette.
#include "Base/STR.h"
#include "Base/ScreenLog.h"
#include "Comm/CommReply.h"
#include "Comm/CommSend.h"
#include "Farm/Stage.h"
#include "Progress/AchieveMgr.h"
#include "Progress/DailyMissionMgr.h"
#include "Toolkit/MsgBox.h"
#include "engine/Json.h"

namespace {

Json::Value namingTheMissions()
{
    Json::Value entry;
    entry["server_action_id"] = DailyMissionMgr::instance()->server_action_id;
    return entry;
}

/// The game has paid or credited already, so it must fetch what the player really has.
bool isGranted(const std::string& name, const Json::Value& reply)
{
    const std::string handler = "process" + name;
    traceReply(handler.c_str(), reply);
    if (isAccepted(handler.c_str(), reply))
        return true;
    logAssert(name + " failed");
    return false;
}

void takeSpin(const std::string& name, const Json::Value& reply)
{
    DailyMissionMgr* missions = DailyMissionMgr::instance();
    missions->lastSpin = DailyMissionMgr::Spin::Refused; // before the restart closes the wheel
    if (!isGranted(name, reply))
        return;
    missions->lastSpin = DailyMissionMgr::Spin::Granted;
    for (const Json::Value& result : json::list(reply, "result_list"))
        missions->next_roulette_reward_id = json::number(result, "next_roulette_reward_id");
}

} // namespace

// --- Achievements ------------------------------------------------------------------------------------------

bool Comm::getAchieve()
{
    return sendFarmAction("achieve_get", aboutPlayer());
}

bool Comm::getAchieveReward(int achieveId, int step, bool isTimeline)
{
    Json::Value claim;
    claim["achieve_id"] = achieveId;
    claim["step"] = step;
    claim["is_timeline"] = isTimeline;
    return sendFarmAction("achieve_reward", listOf("achieve_list", claim));
}

void Comm::processGetAchieve(Json::Value& value)
{
    traceReply("processGetAchieve", value);
    if (isAskedAgain(__func__, value, &Comm::getAchieve))
        return;
    for (const Json::Value& result : json::list(value, "result_list"))
        AchieveMgr::instance()->updateAchieveInfo(json::list(result, "achieve_list"));
}

void Comm::processGetAchieveReward(Json::Value& value)
{
    traceReply("processGetAchieveReward", value);
    if (!isAccepted("processGetAchieveReward", value) || !Stage::g_stage)
        return;
    for (const Json::Value& result : json::list(value, "result_list"))
        if (json::flag(result, "is_timeline"))
            MsgBox::show(STR::get("TIMELINE_SHARE_COMPLETED"));
}

// --- Daily missions ----------------------------------------------------------------------------------------

bool Comm::dailyMissionGet()
{
    return sendFarmAction("daily_mission_get");
}

bool Comm::dailyMissionReward(int slot)
{
    Json::Value claim = namingTheMissions();
    claim["slot"] = slot;
    return sendFarmAction("daily_mission_reward", listOf("mission_list", claim));
}

void Comm::processDailyMissionGet(Json::Value& value)
{
    traceReply("processDailyMissionGet", value);
    DailyMissionMgr* missions = DailyMissionMgr::instance();
    bool hasCome = false;
    for (const Json::Value& result : json::list(value, "result_list"))
        if (json::flag(result, "result")) {
            missions->setMission(result);
            missions->watchEndOfDay("DailyMissionGet");
            hasCome = true;
        }

    const bool isAwaited = std::exchange(missions->isAwaitedByScreen, false);
    Stage* stage = Stage::g_stage;
    if (!stage)
        return;
    if (isAwaited && stage->isPacketLoadingVisible()) {
        stage->hidePacketLoading();
        if (hasCome &&
            missions->secondsLeft() > 0) // for a day that is over, the screen would ask without end
            stage->openDailyMissionUI();
        else
            MsgBox::show(STR::get("DAILY_MISSION_UNAVAILABLE"));
    }
    stage->showRouletteNotice();
}

void Comm::processDailyMissionReward(Json::Value& value)
{
    isGranted("DailyMissionReward", value);
}

void Comm::proc_daily_mission_after_ad(Json::Value& value)
{
    traceReply("daily_mission_after_ad", value);
    for (const Json::Value& result : json::list(value, "result_list"))
        if (!json::flag(result, "result"))
            return restartSession("daily_mission_after_ad failure.", json::text(result, "error_name"));
    if (Stage::g_stage)
        Stage::g_stage->refreshAdNotice();
}

// --- The roulette ------------------------------------------------------------------------------------------

bool Comm::dailyMissionRoulettePlay()
{
    return sendFarmAction("daily_mission_roulette_play", listOf("roulette_list", namingTheMissions()));
}

bool Comm::dailyMissionRoulettePlayCost()
{
    return sendFarmAction("daily_mission_roulette_play_cost", listOf("roulette_list", namingTheMissions()));
}

void Comm::processDailyMissionRoulettePlay(Json::Value& value)
{
    takeSpin("DailyMissionRoulettePlay", value);
}

void Comm::processDailyMissionRoulettePlayCost(Json::Value& value)
{
    takeSpin("DailyMissionRoulettePlayCost", value);
}
