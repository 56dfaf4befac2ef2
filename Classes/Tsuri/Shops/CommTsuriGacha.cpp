// Pulls of fishing's gachas. The reply credits the prize, and then a screen shows it. A rod comes as a result
// of its own, which follows.
#include "Base/ScreenLog.h"
#include "Comm/CommSend.h"
#include "Data/CurrencyInfo.h"
#include "Data/GachaInfo.h"
#include "Gacha/pullReplies.h"
#include "Inventory/InventoryMgr.h"
#include "Inventory/Payment.h"
#include "Modes/StageInterface.h"
#include "Shops/LimitedShopMissionMgr.h"
#include "Tsuri/Core/CommTsuri.h"
#include "Tsuri/Core/StageTsuri.h"
#include "Tsuri/Core/TsuriMgr.h"
#include "Tsuri/Progress/TsuriAchieveMgr.h"
#include "Tsuri/Progress/TsuriDailyMissionMgr.h"
#include "Tsuri/Shops/TsuriGachaOpenUI.h"

namespace {

bool sendPull(const char* action, const std::vector<int>& gachaIds, const Json::Value& paid)
{
    if (StageInterface* stage = StageInterface::m_instance)
        stage->showPacketLoading();
    TsuriGachaOpenUI::setNeedOneBtn(false); // that was for an earlier prize, whose screen never came
    sendTsuriAction(action, listOfAll("gacha_id_list", gachaIds), paid);
    // Missions and achievements count the pull when it is sent, not when the reply comes, and once
    // for a call however many ids it holds.
    TsuriDailyMissionMgr::instance()->onGacha();
    TsuriAchieveMgr::instance()->onGacha();
    return true;
}

/// For what was paid, if anything: gems may have made up for all of it.
void reportPull(const Reward& prize, bool isInGems)
{
    StatisticsMgr* statistics = StatisticsMgr::instance();
    // The payment is taken out of the statistics and cleared before the check below, so that
    // leaving early does not hand it to the next report.
    const MoneyVariation paid = statistics->getMoneyVariation();
    statistics->clearMoneyVariation();
    const CurrencyInfo* currency = CurrencyInfo::find(paid.kind);
    if (!currency)
        return;
    // A TSURI_ROD prize with id 12 is reported as 12 either way. A CURRENCY prize is reported by
    // its id only when isInGems is false; otherwise reportedPrize words it.
    const bool hasNumber =
        prize.type.starts_with("TSURI_") || (!isInGems && prize.type.starts_with("CURRENCY"));
    const auto report = isInGems && paid.kind == CURRENCY_FISH_BALL
                            ? PlumvexCaller::MONEY_U_USE_GACHA_Gacha
                            : PlumvexCaller::MONEY_U_TSURI_GACHA_TsuriGacha;
    report(InventoryMgr::instance()->getLevel(), PlumvexCaller::MONEY_TAG{currency->moneyTag},
           hasNumber ? std::to_string(prize.id) : reportedPrize(prize), "", paid.paidChange, paid.paidAfter,
           paid.freeChange, paid.freeAfter);
}

// isInGems only steers the report; how a prize is credited and shown depends on its gacha.
void takeFishingPulls(const char* handler, const Json::Value& reply, bool isInGems)
{
    takePulls(handler, reply, [=](const Json::Value& result) {
        const int gachaId = json::number(result, "gacha_id");
        const GachaInfo* gacha = TsuriMgr::instance()->getGachaInfoById(gachaId);
        // Unless the assert stops the game, a prize with an unknown gacha id goes on like one from
        // a gacha without fish balls: it is credited and shown.
        if (!gacha)
            logAssert(std::string(handler) + " : Invalid gacha id");
        const Reward prize = Reward::read(result);
        reportPull(prize, isInGems);
        endWait();
        const bool isForFishBalls = gacha && gacha->gachaType == "TSURI_FISHBALL";
        // Outside the fish ball gacha every prize is credited. From it, an accessory is credited
        // here while a rod is not.
        if (!isForFishBalls || prize.type == "TSURI_ACCESSORY") // all else waits in the mailbox
            payment::credit(prize);
        StageTsuri* stage = StageTsuri::g_stageTsuri;
        // Crediting is over by now, so a player who has left the fishing stage misses only the
        // screen.
        if (!stage)
            return;
        if (isForFishBalls)
            stage->openTsuriFishballGachaOpenUI(prize);
        else
            stage->openTsuriGachaOpenUI(prize, gachaId);
    });
}

} // namespace

bool Comm::tsuriGachaPick(const std::vector<int>& gachaIds, const Json::Value& paid)
{
    return sendPull("tsuri_gacha_pick", gachaIds, paid);
}

bool Comm::tsuriGachaPickCost(const std::vector<int>& gachaIds, const Json::Value& paid)
{
    // Unlike tsuriGachaPick, this pull also counts for the limited shop's missions.
    LimitedShopMissionMgr::instance()->onGacha();
    return sendPull("tsuri_gacha_pick_cost", gachaIds, paid);
}

void Comm::processTsuriGachaPick(Json::Value& value)
{
    // __func__ is read here and not in the shared function, so that messages name this reply.
    takeFishingPulls(__func__, value, false);
}

void Comm::processTsuriGachaPickCost(Json::Value& value)
{
    takeFishingPulls(__func__, value, true);
}
