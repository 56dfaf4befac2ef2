// Pulls of the house's gachas. The reply credits the prize, and then a screen shows it. A lodger comes as a
// result of his own, which follows.
#include "Base/ScreenLog.h"
#include "Data/CurrencyInfo.h"
#include "Events/EventMgr.h"
#include "Gacha/GachaEvents.h"
#include "Gacha/pullReplies.h"
#include "House/Rooms/CommHouse.h"
#include "House/Rooms/HouseInventoryMgr.h"
#include "House/Rooms/HouseMgr.h"
#include "House/Rooms/StageHouse.h"
#include "House/Shops/HouseGachaOpenUI.h"
#include "Inventory/Payment.h"
#include "Platform/AdjustCaller.h"
#include "Progress/AchieveMgr.h"
#include "Shops/LimitedShopMissionMgr.h"

namespace {

/// What a reply tells the analytics of a pull.
enum class Report
{
    Pull,      ///< tickets too
    GemPull,   ///< money only
    EventPull, ///< gems by name, any other money without
};

// This does more than look up a name: for a known lodger it also sends the gacha event to Adjust.
// Call it at most once for each prize, as report does, or the pull is counted twice. An unknown id
// and any other type give an empty name.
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
    // What the pull cost is taken from the variation that the statistics keep, so it must have
    // been recorded before this is called.
    const MoneyVariation paid = statistics->getMoneyVariation();
    const int level = HouseInventoryMgr::instance()->getLevel();
    if (paid.kind != CURRENCY_NONE) {
        const CurrencyInfo* currency = CurrencyInfo::find(paid.kind);
        // A pull of an event keeps the tag only for gems. Paid with any other currency it is
        // reported with tag 0, as is a currency that is not found.
        const int tag =
            currency && (kind != Report::EventPull || paid.kind == CURRENCY_GEM) ? currency->moneyTag : 0;
        PlumvexCaller::MONEY_U_ROOM_GACHA_RoomGacha(level, PlumvexCaller::MONEY_TAG{tag}, nameOf(prize), "",
                                                    paid.paidChange, paid.paidAfter, paid.freeChange,
                                                    paid.freeAfter);
    } else if (paid.shareDataId > 0 && kind != Report::GemPull) {
        // Tickets have no currency kind and are known by their share data id. A GemPull does not
        // come here, and an EventPull is sent without the name, so nameOf and its event are
        // skipped.
        PlumvexCaller::SHAREDATA_U_ROOM_GACHA_RoomGacha(
            level, paid.shareDataId, kind == Report::Pull ? nameOf(prize) : "", "", paid.paidChange,
            paid.paidAfter, paid.freeChange, paid.freeAfter);
    }
    // It is cleared even when nothing was sent, or else the next pull would report this payment
    // again.
    statistics->clearMoneyVariation();
}

/// What comes by mail waits there, and a lodger has a result of his own.
void book(const Reward& prize)
{
    // The gain is reported only when the prize was really credited here.
    if (payment::credit(prize, payment::Limit::Rises))
        StatisticsMgr::reportGain(PlumvexCaller::MONEY_G_GACHA_REWARD_GachaReward, prize);
}

void takePrize(const char* handler, const Json::Value& result, const Reward& prize, Report kind)
{
    const int gachaId = json::number(result, "gacha_id");
    // An unknown gacha is only logged. The prize is still shown, credited and reported.
    if (!HouseMgr::instance()->getGachaInfoById(gachaId))
        logAssert(std::string(handler) + " : Invalid gacha id");
    HouseGachaOpenUI::setGachaId(gachaId);
    if (prize.type != "HOUSE_RESIDENT") { // his result ends the wait
        endWait();
        // Without a house on the stage no screen opens, but the prize is booked all the same.
        if (StageHouse* stage = StageHouse::g_stageHouse)
            stage->openHouseGachaOpenUI(&prize); // first, for it asks whether the prize is new
    }
    book(prize);
    report(prize, kind);
}

void takePlainPulls(const char* handler, const Json::Value& reply, Report kind)
{
    // Each result of the reply is itself the prize here. The step-up pulls keep theirs one level
    // deeper and so do not use this function.
    takePulls(handler, reply,
              [=](const Json::Value& result) { takePrize(handler, result, Reward::read(result), kind); });
}

bool sendPull(const char* action, Json::Value data, bool forGems, const Json::Value& paid)
{
    // The wait starts before the request goes out. takePrize ends it, except for a lodger, whose
    // own result does that.
    if (StageInterface* stage = StageInterface::m_instance)
        stage->showPacketLoading();
    sendHouseAction(action, std::move(data), paid);
    // Achievements and missions count the pull when it is sent, not when the reply comes.
    AchieveMgr::instance()->onHouseGachaPick();
    if (forGems)
        LimitedShopMissionMgr::instance()->onGacha();
    return true;
}

} // namespace

bool Comm::houseGachaPick(const std::vector<int>& gachaIds, const Json::Value& paid)
{
    // Passing false leaves the limited shop missions out. The two pulls below pass true and count
    // for them.
    return sendPull("house_gacha_pick", listOfAll("house_gacha_id_list", gachaIds), false, paid);
}

bool Comm::houseGachaPickCost(const std::vector<int>& gachaIds, const Json::Value& paid)
{
    return sendPull("house_gacha_pick_cost", listOfAll("house_gacha_id_list", gachaIds), true, paid);
}

bool Comm::houseGachaStepUpPickCost(int eventId, const std::vector<int>& gachaIds, const Json::Value& paid)
{
    Json::Value data;
    // Each pull carries its event id: event 3 with gachas 7 and 9 gives two entries, 3 with 7 and
    // 3 with 9. A gacha named twice is pulled twice.
    for (const int id : gachaIds) {
        Json::Value pull;
        pull["event_id"] = eventId;
        pull["gacha_id"] = id;
        data["event_gacha_list"].append(pull);
    }
    return sendPull("house_gacha_step_up_pick_cost", data, true, paid);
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
        // When the event is no longer valid its marks are skipped, but the prize below is still
        // taken.
        if (auto* event =
                EventMgr::instance()->getValidHouseGachaStepUpEvent(json::number(result, "gacha_id"))) {
            event->isDrawn = true; // it may bring the screen for the prize
            // A reward for the number of pulls came along. It is marked as pending, and the
            // event's present count is recorded as claimed.
            if (!json::member(result, "event_count_reward").empty()) {
                event->isCountRewardPending = true;
                event->setClaimed(event->count);
            }
        }
        // The name is written out because __func__ inside a lambda names the lambda's call
        // operator, not this method. The prize lies under event_reward, not in the result itself.
        takePrize("processHouseGachaStepUpPickCost", result,
                  Reward::read(json::member(result, "event_reward")), Report::EventPull);
    });
    userEventAllGet(); // the game has counted the pull already, also one that is refused
}

// --- What the server may tell besides ----------------------------------------------------------------------

bool Comm::houseGachaThemeGet(const std::vector<std::int64_t>& gachaIds)
{
    return sendHouseAction("house_gacha_theme_get", listOfAll("house_gacha_id_list", gachaIds));
}

void Comm::processHouseGachaThemeGet(Json::Value& value)
{
    // Each theme in the list is handed to the stage by itself. If the player has left the house by
    // then, it is dropped.
    confirmEach(__func__, value, {.detail = kErrorName, .list = "house_gacha_theme_list"},
                [](const Json::Value& result) {
                    if (StageHouse* stage = StageHouse::g_stageHouse)
                        stage->onGachaThemeGet(result);
                });
}

bool Comm::houseAlarmGachaOff()
{
    return sendHouseAction("house_alarm_gacha_off", Json::Value());
}

void Comm::processHouseAlarmGachaOff(Json::Value& value)
{
    // There is nothing to take from this reply; it is only confirmed.
    confirm(__func__, value);
}
