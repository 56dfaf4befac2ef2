// Requests for draws. The game counts a draw as it asks for it, and does not take that back.
#include "Base/ScreenLog.h"
#include "Base/make_string.h"
#include "Comm/CommSend.h"
#include "Data/DataMgr.h"
#include "Data/GachaInfo.h"
#include "Events/EventMgr.h"
#include "Modes/StageInterface.h"
#include "Progress/AchieveMgr.h"
#include "Residents/ResidentDetailUI.h"
#include "Shops/LimitedShopMissionMgr.h"

namespace {

constexpr const char* kEventDraws = "event_gacha_list";

void beginDraw()
{
    // Without a stage the draw is still counted and sent, just with no loading sign.
    if (StageInterface* stage = StageInterface::m_instance)
        stage->showPacketLoading();
    ResidentDetailUI::setNeedOneBtn(false); // that was for an earlier prize, which had no such screen
    AchieveMgr::instance()->onGacha();
}

void beginDrawForGems()
{
    beginDraw();
    // Draws for gems count towards the missions of the limited shop once per request, however many
    // gachas it names. Coupons are counted separately in gachaPick().
    LimitedShopMissionMgr::instance()->onGacha();
}

void countAgainstLimits(const std::vector<int>& gachaIds)
{
    // An id that occurs twice is counted twice. The result is used only for the trace.
    for (const int id : gachaIds)
        if (const int picked = EventMgr::instance()->increasePickedCount(id); picked >= 1)
            ScreenLog::instance()->trace("GACHA_LIMIT_COUNT picked count : %d", picked);
}

/// Each entry also has the keys of the common part.
Json::Value eventDraws(int eventId, const std::vector<int>& gachaIds, Json::Value common = {})
{
    // common is a copy of the caller's value, so it can be filled here. For event 7 and gachas 3
    // and 4 the list gets two entries, both with event_id 7, one with gacha_id 3 and one with 4.
    // Without ids there is no list at all.
    common["event_id"] = eventId;
    Json::Value data;
    for (const int id : gachaIds)
        data[kEventDraws].append(common)["gacha_id"] = id;
    return data;
}

/// The reply learns which gacha it was, and what to give back when the server refuses.
bool sendPull(const char* action, Json::Value data, const std::vector<int>& gachaIds, Json::Value attachment)
{
    // The reply gets a single id, the last: 8 for {5, 8}, and -1 for an empty list. It is added to
    // what the payment attached, which is kept for a refund.
    attachment["gacha_id"] = gachaIds.empty() ? -1 : gachaIds.back();
    return sendAttached(action, std::move(data), std::move(attachment));
}

} // namespace

bool Comm::gachaPick(const std::vector<int>& gachaIds, const Json::Value& paid)
{
    beginDraw();
    countAgainstLimits(gachaIds);
    // Counted once for each coupon gacha: two of them among three ids give two calls. beginDraw()
    // leaves this count out, so nothing is counted twice.
    for (const int id : gachaIds)
        if (const GachaInfo* gacha = DataMgr::instance()->getGachaInfoById(id);
            gacha && gacha->gachaType == "COUPON")
            LimitedShopMissionMgr::instance()->onGacha();
    return sendPull("gacha_pick", listOfAll("gacha_id_list", gachaIds), gachaIds, paid);
}

bool Comm::gachaPickCost(const std::vector<int>& gachaIds, const Json::Value& paid)
{
    beginDrawForGems();
    countAgainstLimits(gachaIds);
    return sendPull("gacha_pick_cost", listOfAll("gacha_id_list", gachaIds), gachaIds, paid);
}

bool Comm::gachaNonOverlapPickCost(int eventId, const std::vector<int>& gachaIds, const Json::Value& paid)
{
    beginDrawForGems();
    countAgainstLimits(gachaIds);
    // The payment travels as an attachment, beside the data for the server and not in it.
    return sendPull("gacha_non_overlap_pick_cost", eventDraws(eventId, gachaIds), gachaIds, paid);
}

bool Comm::gachaNonOverlapReset(int eventId, const std::vector<int>& gachaIds)
{
    // A reset is no draw: it raises no counter, shows no loading sign here and has no payment to
    // give back.
    return sendFarmAction("gacha_non_overlap_reset", eventDraws(eventId, gachaIds));
}

bool Comm::gachaStepUpPickCost(int eventId, const std::vector<int>& gachaIds, const Json::Value& paid)
{
    // Unlike the plain draws and those without overlap, draws of this kind are not counted against
    // the limits; the same goes for the discount and the choice below.
    beginDrawForGems();
    return sendPull("gacha_step_up_pick_cost", eventDraws(eventId, gachaIds), gachaIds, paid);
}

bool Comm::gachaDisCountCost(int eventId, const std::vector<int>& gachaIds, const Json::Value& paid)
{
    beginDrawForGems();
    return sendPull("gacha_discount_pick_cost", eventDraws(eventId, gachaIds), gachaIds, paid);
}

bool Comm::gachaChoicePickCost(int eventId, const std::vector<int>& gachaIds, int residentId,
                               const Json::Value& paid)
{
    beginDrawForGems();
    Json::Value choice;
    // Goes into the common part, so the resident stands in the entry beside event_id and gacha_id.
    choice["resident_id"] = residentId;
    return sendPull("gacha_choice_pick_cost", eventDraws(eventId, gachaIds, choice), gachaIds, paid);
}

bool Comm::gachaItemMix(int eventId, int gachaId, const std::map<int, int>& inputs, const Json::Value& paid)
{
    // With nothing to mix no request is sent, and the caller still gets true.
    if (inputs.empty())
        return true;
    Json::Value mix;
    // The ranks become text, as keys of a JSON object must be: {2: 10} gives an
    // input_currency_list with 10 under "2".
    for (const auto& [rank, amount] : inputs)
        mix["input_currency_list"][make_string::formatNumber(rank)] = amount;
    Json::Value attachment = paid;
    // The inputs also go with the attachment, so that the reply knows what was put in. This
    // doesn't use sendPull(), and no draw is counted.
    attachment["gacha_item_mix"] = mix["input_currency_list"];
    attachment["gacha_id"] = gachaId;
    return sendAttached("gacha_item_mix_pick", eventDraws(eventId, {gachaId}, mix), attachment);
}

bool Comm::pickupGachaPick(std::int64_t mailId)
{
    Json::Value data;
    data["mail_id"] = mailId;
    // The ticket is named by its mail alone; no payment is attached that a refusal would have to
    // return.
    return sendFarmAction("pickup_gacha_ticket_pick", data);
}

bool Comm::getGachaNoticeUrl()
{
    return sendFarmAction("user_gacha_notice_get");
}
