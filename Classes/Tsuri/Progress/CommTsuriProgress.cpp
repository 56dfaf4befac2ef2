// Requests and replies about fishing's achievements, quests and missions, its mailbox and its boosts.
#include "Base/EnvMgr.h"
#include "Base/STR.h"
#include "Comm/CommReply.h"
#include "Comm/CommSend.h"
#include "Farm/Stage.h"
#include "Platform/StatisticsMgr.h"
#include "Progress/DailyMissionMgr.h"
#include "Toolkit/MsgBox.h"
#include "Tsuri/Core/CommTsuri.h"
#include "Tsuri/Core/StageTsuri.h"
#include "Tsuri/Core/TsuriMgr.h"
#include "Tsuri/Progress/TsuriAchieveMgr.h"
#include "Tsuri/Progress/TsuriDailyMissionMgr.h"
#include "Tsuri/Progress/TsuriDailyMissionUI.h"
#include "Tsuri/Progress/TsuriHUD.h"
#include "Tsuri/Progress/TsuriMailMgr.h"
#include "Tsuri/Progress/TsuriMailUI.h"
#include "engine/Json.h"

namespace {

// Key of the attachment that tsuriDailyMissionGet writes and processTsuriDailyMissionGet reads
// back.
constexpr const char* kMissions = "tsuri_dailymission";

} // namespace

// --- Achievements, and catches that are shown to friends ---------------------------------------------------

bool Comm::tsuriGetAchieve()
{
    return sendTsuriAction("tsuri_achieve_get", aboutPlayer());
}

void Comm::processTsuriGetAchieve(Json::Value& value)
{
    traceReply(__func__, value);
    // If the request is being asked again, this reply is dropped: no achievement is updated and
    // the stage hears nothing.
    if (isAskedAgain(value))
        return;
    for (const Json::Value& result : json::list(value, "result_list"))
        TsuriAchieveMgr::instance()->updateAchieveInfo(json::list(result, "achieve_list"));
    // Told only after all lists are stored, so that it finds the new state. Without a fishing
    // stage the achievements are updated all the same.
    if (StageTsuri* stage = StageTsuri::g_stageTsuri)
        stage->onGetTsuriAchieve();
}

// Whether the claim was shared goes along as is_timeline, and the reply's handler looks for the
// same field in each result.
bool Comm::tsuriGetAchieveReward(int achievementId, int step, bool timelinePost)
{
    Json::Value claim;
    claim["achieve_id"] = achievementId;
    claim["user_id"] = EnvMgr::instance()->userId;
    claim["step"] = step;
    claim["is_timeline"] = timelinePost;
    return sendTsuriAction("tsuri_achieve_reward", only("achieve_info", claim));
}

void Comm::processTsuriGetAchieveReward(Json::Value& value)
{
    confirmEach(__func__, value, {}, [](const Json::Value& result) {
        // A claim without a timeline post ends here; the message and the report of the bonus gems
        // are for shared ones.
        if (!json::flag(result, "is_timeline"))
            return;
        MsgBox::show(STR::get("TIMELINE_SHARE_COMPLETED"));
        StatisticsMgr::reportGain(
            PlumvexCaller::MONEY_G_TSURI_ACHIEVEMENT_REWARD_TsuriAchievementReward,
            {.type = "CURRENCY", .id = CURRENCY_GEM, .value = TsuriMgr::instance()->getTimelineRewardGem()},
            "TsuriAchievementTimeLineBonus");
    });
}

bool Comm::tsuriFishTimeLine(int fishId, int value, const std::string& timelineObjectId)
{
    Json::Value post;
    post["type"] = "TSURI_FISHPRIDE";
    post["obs_oid"] = timelineObjectId;
    post["id"] = fishId;
    post["value"] = value;
    return sendTsuriAction("tsuri_timeline_fishpride_send", listOf("tsuri_timeline_list", post));
}

void Comm::processTsuriFishTimeLine(Json::Value& value)
{
    // The name is written out and not taken from __func__, so it does not follow if the method is
    // renamed.
    confirm("processTsuriTimeLine", value, {"Tsuri TimeLine failure."});
}

// --- Quests and missions -----------------------------------------------------------------------------------

bool Comm::tsuriGetSpotQuestReward(int questId)
{
    return sendTsuriAction("tsuri_spot_quest_reward", only("quest_id", questId));
}

void Comm::processTsuriGetSpotQuestReward(Json::Value& value)
{
    confirm(__func__, value);
}

void Comm::processTsuriSpotCompleteReward(Json::Value& value)
{
    confirm(__func__, value);
}

// Puts the request together by hand because it carries an attachment. The wish to open the screen
// travels with it and is read from the reply, so no member has to remember it, and a silent
// request cannot be mistaken for an awaited one. Returns true in every case.
bool Comm::tsuriDailyMissionGet(bool openTheScreenAfter)
{
    Json::Value body;
    body["name"] = "tsuri_daily_mission_get";
    body["attachment"][kMissions]["open_ui"] = openTheScreenAfter;
    request(zunoDefaults::ZUNOCURL_ACTION_URL(), body, true);
    return true;
}

// Stores the missions first, then refreshes a screen that is already open, and last opens one if
// the request asked for it. Results whose flag is false change no missions, but the later steps
// still run.
void Comm::processTsuriDailyMissionGet(Json::Value& value)
{
    if (isAskedAgain(value))
        return;
    traceReply(__func__, value);
    TsuriDailyMissionMgr* missions = TsuriDailyMissionMgr::instance();
    for (const Json::Value& result : json::list(value, "result_list"))
        if (json::flag(result, "result")) {
            missions->setMission(result);
            missions->watchEndOfDay("TsuriDailyMissionGet");
        }

    const bool isAwaited = json::flag(json::member(attachmentOf(value), kMissions), "open_ui");
    StageTsuri* stage = StageTsuri::g_stageTsuri;
    // Without a stage there is no screen either, so the missions are merely stored.
    if (auto* screen = stage ? stage->shown<TsuriDailyMissionUI>() : nullptr)
        screen->refresh(); // after a refused claim
    // A request made in the background stops here: it neither ends a wait nor opens anything.
    if (!isAwaited)
        return;
    // Comes before the test of the stage, so that the wait ends even if the player has left
    // fishing in the meantime.
    endWait();
    if (!stage) // he has gone elsewhere
        return;
    if (missions->secondsLeft() > 0) // for a day that is over, the screen would ask without end
        stage->openDailyMissionUI();
    else
        MsgBox::show(STR::get("DAILY_MISSION_UNAVAILABLE"));
}

// Unlike the other claims here, this one goes out as a farm action and carries the
// server_action_id kept by DailyMissionMgr, not by the manager of the fishing missions.
bool Comm::tsuriDailyMissionReward(int missionSlot)
{
    Json::Value claim;
    claim["slot"] = missionSlot;
    claim["server_action_id"] = DailyMissionMgr::instance()->server_action_id;
    return sendFarmAction("tsuri_daily_mission_reward", only("mission_info", claim));
}

void Comm::processTsuriDailyMissionReward(Json::Value& value)
{
    // A good reply needs nothing further; only a failed check leads to recover.
    if (!check(__func__, value, {"TsuriDailyMissionReward failed"}))
        recover();
}

// --- The mailbox -------------------------------------------------------------------------------------------

bool Comm::tsuriMailGet()
{
    return sendTsuriAction("tsuri_mail_get");
}

void Comm::processTsuriMailGet(Json::Value& value)
{
    TsuriMailMgr* box = TsuriMailMgr::instance();
    const bool isGood = confirmEach(__func__, value, {}, [box](const Json::Value& result) {
        // The box is emptied for each result, so the mails of an earlier one do not stay: after
        // two results only the second list is left. Sorting waits until that list is complete.
        box->clear();
        for (const Json::Value& mail : json::list(result, "mail_list"))
            box->insertMailInfo(MailInfo::read(mail));
        box->sortTsuriMailInfos();
    });
    // After a bad reply neither the screen nor the sign of new mail is touched.
    if (!isGood)
        return;
    if (StageTsuri* stage = StageTsuri::g_stageTsuri)
        if (auto* screen = stage->shown<TsuriMailUI>())
            screen->refresh();
    // Done whether or not the mail screen is open.
    box->showNews();
}

bool Comm::tsuriMailTakeAttach(std::int64_t mailId)
{
    // A single mail goes as a list of one, so both ways share one action and one handler.
    return tsuriMailTakeAttachAll({mailId});
}

bool Comm::tsuriMailTakeAttachAll(const std::vector<std::int64_t>& mailIds)
{
    // An empty list sends nothing and gives false.
    return !mailIds.empty() && sendTsuriAction("tsuri_mail_take_attach", listOfAll("mail_id_list", mailIds));
}

void Comm::processTsuriMailTakeAttach(Json::Value& value)
{
    confirm(__func__, value);
}

// --- Boosts ------------------------------------------------------------------------------------------------

bool Comm::tsuriBoostUse(int boostId, std::int64_t startTime, bool equipped)
{
    Json::Value use;
    use["boost_id"] = boostId;
    use["start_time"] = startTime;
    use["is_equipped"] = equipped;
    sendTsuriAction("tsuri_boost_use", only("boost_info", use));
    if (equipped) // its end is no use
        TsuriAchieveMgr::instance()->onBoostUse();
    return true;
}

void Comm::processTsuriBoostUse(Json::Value& value)
{
    confirm(__func__, value);
}

// --- A stamp rally of the portal ---------------------------------------------------------------------------

void Comm::processItemGetEventRespons(Json::Value& value)
{
    traceReply(__func__, value);
    // Stops at the first completed result, so at most one page opens even if several are complete.
    // It needs Stage and not StageTsuri; without one, nothing is opened.
    for (const Json::Value& result : json::list(value, "result_list"))
        if (json::flag(result, "wpqAchieveIsComplete")) {
            if (Stage* stage = Stage::g_stage)
                stage->openItemGetEventUI(json::text(result, "wpqStampRallyEventPageUrl"));
            return;
        }
}
