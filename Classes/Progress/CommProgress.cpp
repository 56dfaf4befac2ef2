// Requests and replies about achievements, daily missions and the roulette.
#include "Base/STR.h"
#include "Base/ScreenLog.h"
#include "Comm/CommReply.h"
#include "Comm/CommSend.h"
#include "Farm/Stage.h"
#include "Inventory/award.h"
#include "Progress/AchieveMgr.h"
#include "Progress/DailyMissionMgr.h"
#include "Toolkit/MsgBox.h"
#include "engine/Json.h"

namespace {

// Starts an entry with the server_action_id that the manager holds at this moment. Mission claims
// and both kinds of spin send it, and a caller may add keys of its own.
Json::Value namingTheMissions()
{
    Json::Value entry;
    entry["server_action_id"] = DailyMissionMgr::instance()->server_action_id;
    return entry;
}

/// The game has paid or credited already, so it must fetch what the player really has.
bool isGranted(const char* handler, const Json::Value& reply, const Failure& failure)
{
    // A refusal is dealt with here by the restart, so a caller only has to stop when this returns
    // false.
    const bool isGood = check(handler, reply, failure);
    if (!isGood)
        restartAfterRefusal(reply, std::string(handler) + " failure.");
    return isGood;
}

// Shared by the replies to both kinds of spin. The spin counts as refused until the check has
// passed; only then is lastPrize awarded and the id of the next prize taken over. If there are
// several results, the id of the last one stays.
void takeSpin(const char* handler, const Json::Value& reply, const Failure& failure)
{
    DailyMissionMgr* missions = DailyMissionMgr::instance();
    missions->lastSpin = DailyMissionMgr::Spin::Refused; // before the restart closes the wheel
    if (!isGranted(handler, reply, failure))
        return;
    missions->lastSpin = DailyMissionMgr::Spin::Granted;
    award(missions->lastPrize,
          {.reason = PlumvexCaller::MONEY_G_ROULLETE_REWARD_RoulleteReward, .detail = "DailyMission"});
    const Json::Value& results = json::list(reply, "result_list");
    // With no results the loop below does nothing, and next_roulette_reward_id would keep its old
    // value without this request.
    if (results.empty()) // it was granted before, but the next prize is told only once
        Comm::instance()->dailyMissionGet();
    for (const Json::Value& result : results)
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
    // processGetAchieveReward() looks for the same key in the reply, to tell the player that the
    // sharing is done.
    claim["is_timeline"] = isTimeline;
    return sendFarmAction("achieve_reward", listOf("achieve_list", claim));
}

void Comm::processGetAchieve(Json::Value& value)
{
    traceReply(__func__, value);
    // Has to come before the records are touched: if the request is being made again, this reply
    // is not used.
    if (isAskedAgain(value))
        return;
    for (const Json::Value& result : json::list(value, "result_list"))
        AchieveMgr::instance()->updateAchieveInfo(json::list(result, "achieve_list"));
}

void Comm::processGetAchieveReward(Json::Value& value)
{
    // The farm's popup has shown the gems and experience when it sent the claim, so only the
    // message about sharing is left to do for a result.
    confirmEach(__func__, value, {}, [](const Json::Value& result) {
        if (json::flag(result, "is_timeline"))
            MsgBox::show(STR::get("TIMELINE_SHARE_COMPLETED"));
    });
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
    // Leaves before isAwaitedByScreen is cleared, so a screen that waits is still served by a
    // later reply.
    if (isAskedAgain(value))
        return;
    traceReply(__func__, value);
    DailyMissionMgr* missions = DailyMissionMgr::instance();
    bool hasCome = false;
    // Results that are not flagged as good are passed over. If none is good, hasCome stays false
    // and a waiting player gets the message instead of the screen.
    for (const Json::Value& result : json::list(value, "result_list"))
        if (json::flag(result, "result")) {
            missions->setMission(result);
            missions->watchEndOfDay(DailyMissionMgr::kDayTimer);
            hasCome = true;
        }

    // Read and cleared in one go, and before the stage is looked at. Otherwise the flag could
    // outlive this reply, and a later one that nobody waits for could open the screen.
    const bool isAwaited = std::exchange(missions->isAwaitedByScreen, false);
    Stage* stage = Stage::g_stage;
    if (!stage)
        return;
    // If the loading sign is no longer visible, neither the screen nor the message appears, even
    // though the reply was awaited.
    if (isAwaited && stage->isPacketLoadingVisible()) {
        stage->hidePacketLoading();
        if (hasCome &&
            missions->secondsLeft() > 0) // for a day that is over, the screen would ask without end
            stage->openDailyMissionUI();
        else
            MsgBox::show(STR::get("DAILY_MISSION_UNAVAILABLE"));
    }
    // Follows each reply that gets this far with a stage, whether a screen waited for it or not.
    stage->showRouletteNotice();
}

void Comm::processDailyMissionReward(Json::Value& value)
{
    // The result is not needed: there is nothing left to credit after a grant, and a refusal has
    // already led to the restart.
    isGranted(__func__, value, {"DailyMissionReward failed"});
}

void Comm::proc_daily_mission_after_ad(Json::Value& value)
{
    // The notice is refreshed only after a confirmed reply, and only while there is a stage to
    // show it.
    if (confirm("daily_mission_after_ad", value, {.detail = kErrorName}) && Stage::g_stage)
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
    // __func__ has to be taken here, since inside takeSpin() it would name that function and not
    // the handler whose reply failed.
    takeSpin(__func__, value, {"DailyMissionRoulettePlay failed"});
}

void Comm::processDailyMissionRoulettePlayCost(Json::Value& value)
{
    // Goes the same way as the reply above, prize included; only the handler's name and the
    // failure text differ.
    takeSpin(__func__, value, {"DailyMissionRoulettePlayCost failed"});
}
