// Requests and replies of the fishing mode: what the player has there, and his catches.
#include "Base/EnvMgr.h"
#include "Base/ScreenLog.h"
#include "Comm/CommReply.h"
#include "Platform/StatisticsMgr.h"
#include "Tsuri/Core/CommTsuri.h"
#include "Tsuri/Core/StageTsuri.h"
#include "Tsuri/Core/TsuriInventoryMgr.h"
#include "Tsuri/Core/TsuriMgr.h"
#include "Tsuri/Core/TsuriSpot.h"
#include "Tsuri/Progress/TsuriAchieveMgr.h"
#include "Tsuri/Progress/TsuriMailMgr.h"
#include "Tsuri/Progress/TsuriSpotQuestMgr.h"
#include "engine/Json.h"

namespace {

// The pause between a reply about the status and the next request for it.
constexpr float kStatusSeconds = 60;

/// Null when the player has left it meanwhile.
TsuriSpot* openSpot()
{
    // Either the stage or its spot may be missing; callers get the same null for both.
    const StageTsuri* stage = StageTsuri::g_stageTsuri;
    return stage ? stage->getSpot() : nullptr;
}

/// The rods come before the accessories, which find their slots in them.
void takeTackle(const Json::Value& result)
{
    TsuriInventoryMgr* player = TsuriInventoryMgr::instance();
    player->setTsuriStatus(json::member(result, "tsuri_status"));
    player->setTsuriCurrency(json::member(result, "tsuri_currency"));
    player->setRodInventory(json::list(result, "inven_rod_list"));
    player->setBaitInventory(json::list(result, "inven_bait_list"));
    player->setTsuriBookList(json::list(result, "tsuri_book_list"));
    TsuriSpotQuestMgr::instance()->updateQuestInfo(json::list(result, "spot_quest_list"));
    player->setSpotStatus(json::list(result, "spot_list"));
    TsuriMgr::instance()->setProfile(json::member(result, "tsuri_profile"));
    player->setTsuriBoost(json::list(result, "inven_boost_list"));
    player->setAccessoryInventory(json::list(result, "inven_slot_accessory_list"));
    TsuriMgr::instance()->updateSpotUnlockData(true);

    EnvMgr* env = EnvMgr::instance();
    env->tsuriEnabled = true;
    env->tsuriClientActionId = json::integer(result, "tsuri_client_action_id");
    // The stage hears of it last, when the inventories, the profile and the flags above have been
    // set.
    if (StageTsuri* stage = StageTsuri::g_stageTsuri)
        stage->onGetUserTsuri();
}

} // namespace

// --- What the player has -----------------------------------------------------------------------------------

bool Comm::getUserTsuri()
{
    return sendTsuriAction("user_tsuri_get");
}

void Comm::processGetUserTsuri(Json::Value& value)
{
    constexpr const char* kList = "user_tsuri_list";
    // takeTackle gets its results only through confirmEach, and not at all when isAskedAgain says
    // yes.
    if (!isAskedAgain(value, kList))
        confirmEach(__func__, value, {.detail = kErrorName, .list = kList}, takeTackle);
}

bool Comm::tsuriStatusGet()
{
    return sendTsuriAction("tsuri_status_get");
}

void Comm::processTsuriStatusGet(Json::Value& value)
{
    checkEach(__func__, value, {}, [](const Json::Value& result) {
        TsuriMailMgr::instance()->setMailInfo(result, true);
        // Each accepted reply plans the next request, so the polling goes on as long as replies
        // are accepted and a stage is there. The timer hangs on the stage, not on Comm.
        if (StageTsuri* stage = StageTsuri::g_stageTsuri)
            stage->schedule("tsuriStatusGet", after(kStatusSeconds),
                            [](float) { Comm::instance()->tsuriStatusGet(); });
    });
}

// --- At a spot ---------------------------------------------------------------------------------------------

bool Comm::tsuriSpotEnter(int spotId, int baitId, std::int64_t enterTime)
{
    // These three end up one level down, under spot_info, in the data of the request.
    Json::Value spot;
    spot["spot_id"] = spotId;
    spot["bait_id"] = baitId;
    spot["enter_time"] = enterTime;
    return sendTsuriAction("tsuri_spot_enter", only("spot_info", spot));
}

void Comm::processTsuriSpotEnter(Json::Value& value)
{
    if (check(__func__, value))
        return;
    // openSpot gives a spot only when there is a stage, so g_stageTsuri needs no check of its own
    // here.
    if (openSpot()) // the server would take his casts for some at the spot before
        StageTsuri::g_stageTsuri->showSpotMoveEffect(false, 0);
    recover();
}

bool Comm::tsuriFishCast(std::int64_t castTime, int baitId, int rodInstanceId)
{
    Json::Value cast;
    cast["cast_time"] = castTime;
    cast["bait_id"] = baitId;
    cast["rod_instance_id"] = rodInstanceId;
    cast["item_droppable"] = true;
    sendTsuriAction("tsuri_fish_cast", only("cast_info", cast));

    // Bait and accessories count towards the achievements as soon as the request is sent, not when
    // the reply accepts the cast.
    TsuriAchieveMgr::instance()->onUseBait(baitId);
    const TsuriRod* rod = TsuriInventoryMgr::instance()->getRodByInstanceId(rodInstanceId);
    // The rod may be unknown here; the cast is sent all the same, only without counting
    // accessories.
    if (rod && !rod->accessories.empty())
        TsuriAchieveMgr::instance()->onAccUse();
    return true;
}

void Comm::processTsuriFishCast(Json::Value& value)
{
    const bool isTaken = checkEach(__func__, value, {}, [](const Json::Value& result) {
        TsuriInventoryMgr* player = TsuriInventoryMgr::instance();
        // The inventory takes the cast and the next fish before the stage is told, so the stage
        // can already find them there.
        player->processCast();
        player->setNextFish(json::number(result, "fish_id"), json::number(result, "length"),
                            json::text(result, "timeline_obs_oid"));
        if (StageTsuri* stage = StageTsuri::g_stageTsuri)
            stage->processTsuriFishCast(json::list(result, "drop_reward_list"));
    });
    if (isTaken)
        return;
    // The spot hears of the refusal if it is still open; recover runs in either case.
    if (TsuriSpot* spot = openSpot())
        spot->refuseCast();
    recover();
}

bool Comm::tsuriFishFinish(int missCount, bool success, int hitCount, int criticalCount, int missHpUp,
                           std::int64_t finishTime, int fishId, int boostId)
{
    // Numbers and the flag convert into each other silently, so a caller who swaps two arguments
    // gets no error; the order of the parameters also differs from that of the keys here.
    Json::Value finish;
    finish["miss_count"] = missCount;
    finish["is_success"] = success;
    finish["hit_count"] = hitCount;
    finish["critical_count"] = criticalCount;
    finish["finish_time"] = finishTime;
    finish["fish_id"] = fishId;
    finish["miss_hp_up"] = missHpUp;
    finish["boost_id"] = boostId;
    return sendTsuriAction("tsuri_fish_finish", only("finish_info", finish));
}

void Comm::processTsuriFishFinish(Json::Value& value)
{
    // An accepted catch needs nothing more at this point; the rest deals with a refusal.
    if (check(__func__, value))
        return;
    if (TsuriSpot* spot = openSpot())
        spot->refuseCatch();
    recover("TSURI_FIGHT_REFUSED"); // the game has paid for the catch already
}

// --- More time for gems ------------------------------------------------------------------------------------

bool Comm::tsuriFishRetryCost()
{
    return sendTsuriAction("tsuri_fish_retry_cost");
}

void Comm::processTsuriFishRetryCost(Json::Value& value)
{
    const bool isGranted = checkEach(__func__, value, {}, [](const Json::Value&) {
        // The price comes from the game's own factors and not from the reply. The same number goes
        // to the statistics and off the gems: a price of 10 is added as -10. This runs only for an
        // accepted reply, so a refusal takes no gems here.
        const int price = TsuriMgr::factors().tsuriRetryFishGem;
        StatisticsMgr::reportUse(PlumvexCaller::MONEY_U_RETRY_CASTING_TsuriRetryCasting, CURRENCY_GEM, price,
                                 "TsuriCastRetry");
        TsuriInventoryMgr::instance()->addCurrency(CURRENCY_GEM, -price);
        if (StageTsuri* stage = StageTsuri::g_stageTsuri)
            stage->refreshHUD(false);
    });
    // The spot is answered for a refusal as well as for a grant, unless the player has left it.
    if (TsuriSpot* spot = openSpot())
        spot->answerRetry(isGranted);
}
