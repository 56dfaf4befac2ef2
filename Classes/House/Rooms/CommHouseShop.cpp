// Requests and replies about the gachas of the house, and about its goods for room coins.
#include "Base/STR.h"
#include "Base/ScreenLog.h"
#include "Comm/CommReply.h"
#include "Data/CurrencyInfo.h"
#include "Events/EventMgr.h"
#include "Gacha/GachaEvents.h"
#include "House/Rooms/CommHouse.h"
#include "House/Rooms/HouseInventoryMgr.h"
#include "House/Rooms/HouseMgr.h"
#include "House/Rooms/StageHouse.h"
#include "Platform/AdjustCaller.h"
#include "Platform/StatisticsMgr.h"
#include "Progress/AchieveMgr.h"
#include "Shops/LimitedShopMissionMgr.h"
#include "engine/Json.h"

namespace {

// These two refusals leave the session running: takePulls() handles the first,
// processHouseShopRoomCoinBuy() the second. With another code, those handlers restart it.
constexpr int kGachaIsOver = 90004;
constexpr int kGoodsHaveChanged = 312003;
// The key under which a purchase is attached to its request and found again in the reply. Both
// sides must use the same one.
constexpr const char* kBoughtGoods = "buy_roomcoin_item";

/// What a reply tells the analytics of a pull.
enum class Report
{
    Pull,      ///< tickets too
    GemPull,   ///< money only
    EventPull, ///< gems by name, any other money without
};

// Starts the loading display. Whoever calls it relies on a reply handler to reach endWait(), or on
// the result of a resident, which ends it in its own way.
void wait()
{
    if (StageInterface* stage = StageInterface::m_instance)
        stage->showPacketLoading();
}

// More than a lookup: for a known resident it also sends the gacha event to Adjust, so a second
// call for the same prize would send it twice. Other types and unknown ids give an empty name.
std::string nameOf(const Reward& prize)
{
    const int id = static_cast<int>(prize.id);
    if (prize.type == "HOUSE_OBJECT") {
        const HouseObject* object = HouseMgr::instance()->getObject(id);
        return object ? object->code : "";
    }
    const HouseResidentInfo* lodger =
        prize.type == "HOUSE_RESIDENT" ? HouseMgr::instance()->getHouseResidentInfo(id) : nullptr;
    if (!lodger)
        return "";
    AdjustCaller::instance()->sendGameEvent(AdjustCaller::GACHA);
    return lodger->name;
}

void report(const Reward& prize, Report kind)
{
    StatisticsMgr* statistics = StatisticsMgr::instance();
    // What the last payment changed, as StatisticsMgr has noted it. Paid and free amounts are
    // reported apart.
    const MoneyVariation paid = statistics->getMoneyVariation();
    const int level = HouseInventoryMgr::instance()->getLevel();
    if (paid.kind != CURRENCY_NONE) {
        const CurrencyInfo* currency = CurrencyInfo::find(paid.kind);
        // The tag is 0 for an unknown currency, and in an EventPull for all but gems. A Pull paid
        // in some other known currency still carries that currency's own tag.
        const int tag =
            currency && (kind != Report::EventPull || paid.kind == CURRENCY_GEM) ? currency->moneyTag : 0;
        PlumvexCaller::MONEY_U_ROOM_GACHA_RoomGacha(level, PlumvexCaller::MONEY_TAG{tag}, nameOf(prize), "",
                                                    paid.paidChange, paid.paidAfter, paid.freeChange,
                                                    paid.freeAfter);
    } else if (paid.shareDataId > 0 && kind != Report::GemPull) {
        // Reached only when no currency was paid and a shared item was used, such as a ticket. A
        // Pull names the prize, an EventPull leaves the name empty, and a GemPull reports nothing
        // here.
        PlumvexCaller::SHAREDATA_U_ROOM_GACHA_RoomGacha(
            level, paid.shareDataId, kind == Report::Pull ? nameOf(prize) : "", "", paid.paidChange,
            paid.paidAfter, paid.freeChange, paid.freeAfter);
    }
    // Cleared even when nothing was reported, so that this payment is not told again with the next
    // result or the next pull.
    statistics->clearMoneyVariation();
}

/// A resident has a result of his own, which ends the wait.
void showPrize(const Reward& prize)
{
    if (prize.type == "HOUSE_RESIDENT")
        return;
    endWait();
    // The prize belongs to the reply handler and lives only as long as this call, so the pointer
    // is not to be kept.
    if (StageHouse* stage = StageHouse::g_stageHouse)
        stage->openHouseGachaOpenUI(&prize);
}

/// Only a step-up pull brings one.
void noteCountReward(const Json::Value& result)
{
    if (json::member(result, "event_count_reward").empty())
        return;
    // An event that is no longer valid gives null, and then nothing is marked.
    if (auto* event = EventMgr::instance()->getValidHouseGachaStepUpEvent(json::number(result, "gacha_id")))
        event->isCountRewardPending = true;
}

/// Hands on the good results up to the first refusal. A gacha that has ended is no fault.
template <class Take>
void takePulls(const char* handler, const Json::Value& reply, Take take)
{
    // Results are taken in their order, and a refusal ends the loop whatever its code. Of good,
    // refused, good only the first is taken. A good result for an unknown gacha is logged, and the
    // loop goes on with the next.
    traceReply(handler, reply);
    for (const Json::Value& result : json::list(reply, "result_list")) {
        if (json::flag(result, "result")) {
            noteCountReward(result); // it is his even when the game does not know the gacha
            if (!HouseMgr::instance()->getGachaInfoById(json::number(result, "gacha_id")))
                logAssert(std::string(handler) + " : Invalid gacha id");
            else
                take(result);
            continue;
        }
        if (json::number(result, "error_code") != kGachaIsOver)
            return restartSession(handler, result, {});
        // No prize will be shown to end the wait, so it is ended here. Then the currencies are
        // asked for anew, the gachas are refreshed and the player is told why.
        endWait();
        Comm::instance()->getUserCurrency(); // the game has paid already
        if (StageHouse* stage = StageHouse::g_stageHouse) {
            stage->refreshGacha();
            stage->showMessage(STR::getError(kGachaIsOver).description, 0, 0);
        }
        return;
    }
}

void takePlainPulls(const char* handler, const Json::Value& reply, Report kind)
{
    takePulls(handler, reply, [kind](const Json::Value& result) {
        // Here the result itself is the reward; a step-up pull keeps its reward in a member called
        // event_reward.
        const Reward prize = Reward::read(result);
        showPrize(prize);
        report(prize, kind);
    });
}

bool sendPull(const char* action, Json::Value data, bool forGems)
{
    // The wait begins before the request leaves. The pull counts for the achievements once for
    // each request, however many gacha ids it holds, and for the shop missions only when it is
    // paid with gems.
    wait();
    sendHouseAction(action, std::move(data));
    AchieveMgr::instance()->onHouseGachaPick();
    if (forGems)
        LimitedShopMissionMgr::instance()->onGacha();
    return true;
}

} // namespace

// --- Gachas ------------------------------------------------------------------------------------------------

bool Comm::houseGachaPick(const std::vector<int>& gachaIds)
{
    return sendPull("house_gacha_pick", listOfAll("house_gacha_id_list", gachaIds), false);
}

bool Comm::houseGachaPickCost(const std::vector<int>& gachaIds)
{
    return sendPull("house_gacha_pick_cost", listOfAll("house_gacha_id_list", gachaIds), true);
}

bool Comm::houseGachaStepUpPickCost(int eventId, const std::vector<int>& gachaIds)
{
    Json::Value data;
    // One entry for each id, repeated ids included: three times the same gacha gives three entries
    // with the same event_id.
    for (const int id : gachaIds) {
        Json::Value pull;
        pull["event_id"] = eventId;
        pull["gacha_id"] = id;
        data["event_gacha_list"].append(pull);
    }
    return sendPull("house_gacha_step_up_pick_cost", data, true);
}

void Comm::processHouseGachaPick(Json::Value& value)
{
    takePlainPulls(__func__, value, Report::Pull);
}

void Comm::processHouseGachaPickCost(Json::Value& value)
{
    takePlainPulls(__func__, value, Report::GemPull);
}

void Comm::processHouseGachaStepUpPickCost(Json::Value& value)
{
    takePulls(__func__, value, [](const Json::Value& result) {
        const int gachaId = json::number(result, "gacha_id");
        HouseGachaStepUpEvent* event = EventMgr::instance()->getValidHouseGachaStepUpEvent(gachaId);
        const Reward prize = Reward::read(json::member(result, "event_reward"));
        // The event may have ended while the reply was on its way; the prize is shown and reported
        // all the same. Its marks are set before showPrize(), so that they are in place when the
        // result opens.
        if (event) {
            event->isJustPicked = true;
            event->isResidentPicked = prize.type == "HOUSE_RESIDENT";
        }
        showPrize(prize);
        report(prize, Report::EventPull);
    });
}

bool Comm::houseGachaThemeGet(const std::vector<std::int64_t>& gachaIds)
{
    return sendHouseAction("house_gacha_theme_get", listOfAll("house_gacha_id_list", gachaIds));
}

void Comm::processHouseGachaThemeGet(Json::Value& value)
{
    confirmEach(__func__, value, {.detail = kErrorName, .list = "house_gacha_theme_list"},
                [](const Json::Value&) {
                    PENDING("house gacha: StageHouse::onGachaThemeGet"); // nothing asks for it
                });
}

bool Comm::houseAlarmGachaOff()
{
    return sendHouseAction("house_alarm_gacha_off", Json::Value());
}

void Comm::processHouseAlarmGachaOff(Json::Value& value)
{
    confirm(__func__, value);
}

// --- Goods for room coins ----------------------------------------------------------------------------------

bool Comm::houseShopRoomCoinGet()
{
    return sendHouseAction("house_coin_shop_get");
}

void Comm::processHouseShopRoomCoinGet(Json::Value& value)
{
    checkEach(__func__, value, {}, [](const Json::Value& result) {
        // Stored before the stage is told, so that the stage finds the new goods in HouseMgr.
        HouseMgr::instance()->setRoomCoinShopItems(result);
        if (StageHouse* stage = StageHouse::g_stageHouse)
            stage->onHouseShopRoomCoinGet();
    });
}

bool Comm::houseShopRoomCoinBuy(HouseShopItem* item, int count)
{
    Json::Value data;
    data["buy_info"]["shop_id"] = item->shopId;
    data["buy_info"]["buy_count"] = count;
    // The price as the game reckons it for the whole count goes along with the request.
    data["buy_info"]["price_value"] = item->priceOf(count);
    Json::Value attachment;
    // The reply handler reads the purchase from this attachment, so the item itself need not
    // outlive the call.
    attachment[kBoughtGoods]["shop_id"] = item->shopId;
    attachment[kBoughtGoods]["item_count"] = count;
    return sendHouseAction("house_coin_shop_buy", data, attachment);
}

void Comm::processHouseShopRoomCoinBuy(Json::Value& value)
{
    traceReply(__func__, value);
    StageHouse* stage = StageHouse::g_stageHouse;
    if (const Json::Value* refused = firstRefused(value)) {
        // Changed goods are not a broken session: the shop is told and fetches its list again.
        // Without a stage there is no shop to tell, and nothing is asked for.
        if (json::number(*refused, "error_code") != kGoodsHaveChanged)
            return restartSession(__func__, *refused, {});
        if (!stage)
            return;
        // The pair of -1 stands in place of a shop id and a count, since nothing was bought.
        stage->onHouseShopRoomCoinBuy(-1, -1);
        wait(); // for the new list
        houseShopRoomCoinGet();
        return;
    }
    endWait();
    const Json::Value& bought = json::member(attachmentOf(value), kBoughtGoods);
    // Told only when the attachment has come back; without it there is no id or count to pass on.
    if (stage && !bought.empty())
        stage->onHouseShopRoomCoinBuy(json::number(bought, "shop_id"), json::number(bought, "item_count"));
}
