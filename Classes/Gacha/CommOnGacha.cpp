// What the server answers to a pull. The prize is booked here, once, and then a screen shows it. A resident
// comes as a result of his own, which follows.
#include "Base/STR.h"
#include "Base/ScreenLog.h"
#include "Data/CurrencyInfo.h"
#include "Data/DataMgr.h"
#include "Data/GachaInfo.h"
#include "Data/Item.h"
#include "Data/Object.h"
#include "Data/ResidentInfo.h"
#include "Events/EventMgr.h"
#include "Farm/Stage.h"
#include "Gacha/GachaEvents.h"
#include "Gacha/PullPayment.h"
#include "Gacha/pullReplies.h"
#include "Inventory/InventoryMgr.h"
#include "Inventory/award.h"
#include "Mail/MailMgr.h"
#include "Platform/AdjustCaller.h"
#include "Progress/AchieveMgr.h"
#include "Residents/ResidentDetailUI.h"
#include "engine/Device.h"

#include <utility>

// Undoes a pull that brought no prize. The payment goes back first, then come the screens that
// depend on it, and at the end the server is asked for the currencies, the counts and the rest, so
// that its state replaces what was guessed here.
void takePullBack(const Json::Value& reply)
{
    // The popups send PullPayment::attachment() along with the request, and the reply's attachment
    // tells here what to give back. This comes before the HUD is refreshed, which is then drawn
    // with the restored amounts.
    PullPayment::giveBack(attachmentOf(reply));
    if (StageInterface* stage = StageInterface::m_instance)
        stage->refreshHUD(false);
    // EventGachaPull::count() may have set this when the last pull of an event was sent. Left set,
    // it would hold for the prize screen of some later pull.
    ResidentDetailUI::setNeedOneBtn(false); // that was for its prize
    endWait();
    GachaStrip::tellIsOver();
    Comm::instance()->getUserCurrency(); // gems that were paid for have come back as free ones
    AchieveMgr::instance()->fetchCounts();
    Comm::instance()->fetchAgain(); // what has come back is no gain
}

// Gives the text by which the statistics know a prize: the name of a resident, the code of an item
// or object, the money tag of anything else. An id that the data lacks gives an empty text.
std::string reportedPrize(const Reward& prize)
{
    const DataMgr* data = DataMgr::instance();
    const int id = static_cast<int>(prize.id);
    if (prize.type == "RESIDENT") {
        const ResidentInfo* resident = data->getResidentInfo(id);
        // A side effect beside the text: asking twice for the same prize would send the event
        // twice. As reportPull() asks only when something was paid, a resident from an unpaid pull
        // is not sent.
        if (resident)
            AdjustCaller::instance()->sendGameEvent(AdjustCaller::GACHA);
        return resident ? resident->name : "";
    }
    if (prize.type == "ITEM")
        return data->getItem(id) ? data->getItem(id)->code : "";
    if (prize.type == "OBJECT")
        return data->getObject(id) ? data->getObject(id)->code : "";
    // The call fills in the tag and both amounts, but only the tag is used. If it returns false,
    // the tag means nothing and the text stays empty.
    StatisticsMgr::MONEY_TAG tag{};
    int paid = 0, free = 0;
    return StatisticsMgr::plumvex_MakeTagAndValue(prize, tag, paid, free, 0)
               ? PlumvexCaller::moneyTAG2String(tag)
               : "";
}

namespace {

using Entry = const Json::Value&;

constexpr auto kReason = PlumvexCaller::MONEY_G_GACHA_REWARD_GachaReward;

/// The service knows the pulls of events by gems only, the others also by what else the farm pays with.
PlumvexCaller::MONEY_TAG tagOf(CURRENCY_TYPE paid, bool isOfEvent)
{
    const CurrencyInfo* currency = CurrencyInfo::find(paid);
    const int tag = currency ? currency->moneyTag : 0;
    // This relies on the order of the MONEY_TAG values: a tag up to the last one is kept, a higher
    // one becomes 0, as does that of an unknown currency.
    const int last = isOfEvent ? PlumvexCaller::TAG_GEM : PlumvexCaller::TAG_GACHA_RESIDENT_TICKET;
    return PlumvexCaller::MONEY_TAG{tag <= last ? tag : 0};
}

/// For what was paid, if anything. Of several prizes, the first stands for the pull.
void reportPull(const Reward& prize, bool isOfEvent)
{
    StatisticsMgr* statistics = StatisticsMgr::instance();
    // Copied before it is cleared, and cleared even if nothing was paid. A second prize in the
    // same reply thus does not find this payment again.
    const MoneyVariation paid = statistics->getMoneyVariation();
    statistics->clearMoneyVariation();
    if (paid.kind != CURRENCY_NONE)
        PlumvexCaller::MONEY_U_USE_GACHA_Gacha(
            InventoryMgr::instance()->getLevel(), tagOf(paid.kind, isOfEvent), reportedPrize(prize), "",
            paid.paidChange, paid.paidAfter, paid.freeChange, paid.freeAfter);
}

bool isResident(const Reward& prize)
{
    return prize.type == "RESIDENT";
}

/// His own result follows, and the wait ends with it.
void showPrize(const Reward& prize, int eventId = 0)
{
    if (isResident(prize))
        return;
    // Stands before the test of the stage, so that the wait ends even where no screen can open.
    endWait();
    if (Stage::g_stage)
        Stage::g_stage->openResidentDetailUI(&prize, eventId);
}

/// Friends' and coupon gachas have screens of their own.
void showPrize(const Reward& prize, const GachaInfo* gacha, int gachaId)
{
    const std::string kind = gacha ? gacha->gachaType : "";
    Stage* stage = Stage::g_stage;
    // Without a stage, too, the ordinary way is taken: it copes with a missing stage and still
    // ends the wait for anything but a resident. An unknown gacha has an empty kind and ends up
    // here as well.
    if (!stage || (kind != "FRIEND" && kind != "COUPON")) {
        ResidentDetailUI::setGachaId(gachaId);
        return showPrize(prize);
    }
    // Unlike the ordinary way, the screens below open for a resident too. His id is set for the
    // result that follows, and the wait is left for that result to end.
    if (isResident(prize))
        ResidentDetailUI::setGachaId(gachaId);
    else
        endWait();
    if (kind == "FRIEND")
        stage->openFrptGachaDetailUI(&prize);
    else
        stage->openCouponGachaDetailUI(&prize, gachaId);
}

void takePlainPulls(const char* handler, Entry reply)
{
    takePulls(handler, reply, [](Entry result) {
        const int gachaId = json::number(result, "gacha_id");
        const GachaInfo* gacha = DataMgr::instance()->getGachaInfoById(gachaId);
        // An id that the data lacks is only logged. Nothing returns here: the prize is still read
        // and booked, and showPrize() accepts a null gacha.
        if (!gacha)
            logAssert("processGachaPick : Invalid gacha id");
        const Reward prize = Reward::read(result);
        reportPull(prize, false);
        award(prize, {.reason = kReason});
        showPrize(prize, gacha, gachaId);
    });
}

/// The event learns of it first, for it may bring the screen for the prize.
template <class Note>
void takeEventPulls(const char* handler, Entry reply, const char* part, Note note)
{
    takePulls(handler, reply, [=](Entry result) {
        const int gachaId = json::number(result, "gacha_id");
        note(result, gachaId);
        // With a part, the prize is nested in the result, as "event_reward" is for step-up and
        // discount pulls. With null, the result itself is the prize.
        const Reward prize = Reward::read(part ? json::member(result, part) : result);
        reportPull(prize, true);
        award(prize, {.reason = kReason});
        ResidentDetailUI::setGachaId(gachaId);
        showPrize(prize, json::number(result, "eventId"));
        // Asked for last. What note() wrote into the event bridges the time until the answer.
        Comm::instance()->userEventGet(json::number(result, "event_id"));
    });
}

} // namespace

// --- Pulls -------------------------------------------------------------------------------------------------

void Comm::processGachaPick(Json::Value& value)
{
    // __func__ is taken here and not in the shared function, so that the log names the handler
    // that was really called.
    takePlainPulls(__func__, value);
}

void Comm::processGachaPickCost(Json::Value& value)
{
    takePlainPulls(__func__, value);
}

void Comm::processGachaNonOverlapPickCost(Json::Value& value)
{
    // Nothing in the event needs a change before the prize is shown, hence the empty function.
    takeEventPulls(__func__, value, nullptr, [](Entry, int) {});
}

void Comm::processGachaStepUpPickCost(Json::Value& value)
{
    takeEventPulls(__func__, value, "event_reward", [](Entry result, int gachaId) {
        // The event may have ended since the request was sent. Then only these notes are left out,
        // while the prize is booked all the same.
        if (GachaStepUpEvent* event = EventMgr::instance()->getValidGachaStepUpEvent(gachaId)) {
            if (!json::member(result, "event_count_reward").empty()) {
                event->isCountRewardPending = true;
                // GachaPopupStepUp::send() has already raised the count, so it is the number of
                // this very pull: 4 before the request, 5 here, and the reward claimed is that of
                // pull 5.
                event->setClaimed(event->count); // the next pull may open before the event's state is told
            }
            event->isDrawn = true;
        }
    });
}

void Comm::processGachaDisCountCost(Json::Value& value)
{
    takeEventPulls(__func__, value, "event_reward", [](Entry result, int gachaId) {
        if (GachaDisCountEvent* event = EventMgr::instance()->getValidGachaDisCountEvent(gachaId)) {
            // The count comes from the reply because GachaPopupDisCount::send() does not raise it.
            // The popup picks the next discount by it.
            event->count = json::number(result, "gacha_count");
            event->isDrawn = true;
        }
    });
}

void Comm::processGachaChoicePickCost(Json::Value& value)
{
    takeEventPulls(__func__, value, nullptr, [](Entry result, int gachaId) {
        if (GachaChoiceEvent* event = EventMgr::instance()->getValidGachaChoiceEvent(gachaId))
            event->pickedCount = json::number(result, "gacha_count");
    });
}

// --- Tickets that came by mail -----------------------------------------------------------------------------

void Comm::processPickupGachaPick(Json::Value& value)
{
    // Only a ticket whose gacha is over concerns the mail; other refusals pass by. There is no
    // return, so the same reply still goes through takePulls() below.
    if (const Json::Value* refused = firstRefused(value);
        refused && json::number(*refused, "error_code") == GachaStrip::kIsOver) {
        MailMgr::instance()->onTicketRefused();
        if (Stage::g_stage)
            Stage::g_stage->refreshMailUI(false);
    }
    takePulls(__func__, value, [](Entry result) {
        const int ticketId = json::number(result, "gacha_ticket_id");
        if (!DataMgr::instance()->getGachaTickectListInfo(ticketId))
            logAssert("processPickupGachaPick : Invalid gacha id");
        const Reward prize = Reward::read(result);
        // No reportPull() here, unlike the other pulls: a ticket from the mail was spent, no
        // currency.
        award(prize, {.reason = kReason});
        // There is no gacha id for such a pull, so 0 is passed and the ticket's id takes its
        // place.
        ResidentDetailUI::setGachaId(0, ticketId);
        showPrize(prize);
    });
}

void Comm::processMailGachaPick(Json::Value& value)
{
    logAssert("this function is not available now.");
    endWait();
    // No prize is read or booked here; the results are only checked for their type.
    confirmEach(__func__, value, {}, [](Entry result) {
        if (json::text(result, "type") != "RESIDENT")
            logAssert("Unsupported gacha type.");
    });
}

// --- Starting anew, and the odds ---------------------------------------------------------------------------

void Comm::processGachaNonOverlapReset(Json::Value& value)
{
    traceReply(__func__, value);
    endWait();
    // The first accepted result settles the matter and returns. Refused ones before it are passed
    // over in silence.
    for (Entry result : json::list(value, "result_list")) {
        if (!json::flag(result, "result"))
            continue;
        // An id of 0 does not tell which event began anew, so all of them are fetched.
        if (const int eventId = json::number(result, "event_id"))
            userEventGet(eventId);
        else
            userEventAllGet();
        if (Stage::g_stage)
            Stage::g_stage->showMessage(STR::get("GACHA_RESET_COMPLETE"), 0, 0);
        return;
    }
    // Reached only if no result was accepted, which includes an empty list.
    GachaStrip::tellIsOver();
    userEventAllGet();
}

void Comm::processGetGachaNoticeUrl(Json::Value& value)
{
    traceReply(__func__, value);
    endWait();
    for (Entry result : json::list(value, "result_list")) {
        if (json::flag(result, "result")) {
            Device::openWebAddress(json::text(result, "page_url"));
            // Goes on with the next result instead of returning: each accepted one opens its page,
            // each refused one shows the message.
            continue;
        }
        logError("processGetGachaNoticeUrl failure!");
        StageInterface::m_instance->showMessage(STR::get("REQUEST_REFUSED"), 0, 0);
    }
}
