// What the running events change about a lottery.
#include "Events/EventMgr.h"

#include "Base/ScreenLog.h"
#include "Data/DataMgr.h"
#include "Data/GachaInfo.h"
#include "Events/EventFields.h"
#include "Farm/Stage.h"
#include "Gacha/GachaEvents.h"
#include "House/Rooms/HouseMgr.h"

#include <algorithm>

using enum EventList;

namespace {

// The test takes the base GachaEvent, so one function serves all lottery lists. With the default
// Record the caller sees only the base fields; to read more, it must name the class that the list
// is filled with. The functions that answer a bool just test the pointer for null.
template <class Record = GachaEvent>
Record* runningFor(const EventMgr& events, EventList list, int gachaId)
{
    return events.firstRunning<Record>(list,
                                       [=](const GachaEvent& event) { return event.gachaId == gachaId; });
}

/// The one whose result screen is open.
template <class Record = GachaCountEvent>
Record* drawn(const EventMgr& events, EventList list)
{
    // The event must still run as well: one that ends while its result screen is open is no longer
    // found.
    return events.firstRunning<Record>(list, [](const GachaCountEvent& event) { return event.isDrawn; });
}

// The fallback ignores the lottery that was asked for. The event returned may belong to another
// one, so a caller that needs the lottery must read gachaId from the event.
template <class Record>
Record* runningForOrDrawn(const EventMgr& events, EventList list, int gachaId)
{
    Record* event = runningFor<Record>(events, list, gachaId);
    return event ? event : drawn<Record>(events, list);
}

// The reverse of looking up a change by its own lottery. If lottery 5 is replaced by 9,
// runningFor() finds the event for 5, and this finds it for 9.
const GachaChangeEvent* bringing(const EventMgr& events, int gachaId)
{
    return events.firstRunning<GachaChangeEvent>(
        GACHA_CHANGE, [=](const GachaChangeEvent& event) { return event.eventGachaId == gachaId; });
}

/// Of the farm or the house; no two have one id.
const GachaInfo* gachaWithId(int id)
{
    const GachaInfo* gacha = DataMgr::instance()->getGachaInfoById(id);
    return gacha ? gacha : HouseMgr::instance()->getGachaInfoById(id);
}

// Accepts null, so the result of a search can be passed in directly. The usual file also stands in
// when the event names none.
std::string detailFile(const GachaCountEvent* event, const std::string& usual)
{
    return event && !event->detailUIFile.empty() ? event->detailUIFile : usual;
}

std::string popupFile(const GachaCountEvent* event, const char* usual)
{
    return event && !event->popupUIFile.empty() ? event->popupUIFile : usual;
}

} // namespace

// --- Which event runs --------------------------------------------------------------------------------------

bool EventMgr::isEnableGachaNewEvent(int gachaId) const
{
    return runningFor(*this, GACHA_NEW, gachaId);
}

bool EventMgr::isEnableGachaChangeEvent(int gachaId) const
{
    return runningFor(*this, GACHA_CHANGE, gachaId);
}

bool EventMgr::isEnableGachaLimitEvent(int gachaId) const
{
    return runningFor(*this, GACHA_LIMIT_COUNT, gachaId);
}

bool EventMgr::isEnableGachaNonOverlapEvent(int gachaId) const
{
    return runningFor(*this, GACHA_NON_OVERLAP, gachaId);
}

bool EventMgr::isEnableGachaStepUpEvent(int gachaId) const
{
    return runningFor(*this, GACHA_STEP_UP, gachaId);
}

bool EventMgr::isEnableHouseGachaStepUpEvent(int gachaId) const
{
    return runningFor(*this, HOUSE_GACHA_STEP_UP, gachaId);
}

bool EventMgr::isEnableGachaDisCountEvent(int gachaId) const
{
    return runningFor(*this, GACHA_DISCOUNT, gachaId);
}

bool EventMgr::isEnableGachaChoiceEvent(int gachaId) const
{
    return runningFor(*this, GACHA_CHOICE, gachaId);
}

bool EventMgr::isEnableGachaBonusRewardEvent(int gachaId) const
{
    return runningFor(*this, GACHA_BONUS_REWARD, gachaId);
}

GachaChoiceEvent* EventMgr::getValidGachaChoiceEvent(int gachaId) const
{
    return runningFor<GachaChoiceEvent>(*this, GACHA_CHOICE, gachaId);
}

GachaBonusRewardEvent* EventMgr::getValidGachaBonusRewardEvent(int gachaId) const
{
    return runningFor<GachaBonusRewardEvent>(*this, GACHA_BONUS_REWARD, gachaId);
}

// May return an event while isEnableGachaStepUpEvent() says false for the same lottery, since only
// this one falls back on the drawn event.
GachaStepUpEvent* EventMgr::getValidGachaStepUpEvent(int gachaId) const
{
    return runningForOrDrawn<GachaStepUpEvent>(*this, GACHA_STEP_UP, gachaId);
}

HouseGachaStepUpEvent* EventMgr::getValidHouseGachaStepUpEvent(int gachaId) const
{
    return runningForOrDrawn<HouseGachaStepUpEvent>(*this, HOUSE_GACHA_STEP_UP, gachaId);
}

GachaDisCountEvent* EventMgr::getValidGachaDisCountEvent(int gachaId) const
{
    return runningForOrDrawn<GachaDisCountEvent>(*this, GACHA_DISCOUNT, gachaId);
}

int EventMgr::getGachaChangedEventId(int gachaId) const
{
    if (const auto* event = runningFor<GachaChangeEvent>(*this, GACHA_CHANGE, gachaId))
        return event->eventGachaId;
    // Callers are expected to ask isEnableGachaChangeEvent() first; without a running event this
    // asserts. getGachaStepUpEventId() answers 0 silently instead.
    logAssert("no changed gacha event");
    return 0;
}

int EventMgr::getGachaNonOverLapEventId(int gachaId) const
{
    if (const auto* event = runningFor(*this, GACHA_NON_OVERLAP, gachaId))
        return event->eventId;
    logAssert("no NonOverLap gacha event");
    return 0;
}

int EventMgr::getGachaStepUpEventId(int gachaId) const
{
    const auto* event = runningFor(*this, GACHA_STEP_UP, gachaId);
    return event ? event->eventId : 0;
}

std::int64_t EventMgr::getGachaEventRemainTime(int gachaId) const
{
    // The first list with a match decides, even if an event in a later list ends sooner. For
    // GACHA_CHANGE the id is that of the lottery brought in, not of the one replaced. The server
    // time is read again after the check that the event runs, so the difference is kept from
    // falling below 0.
    for (const EventList list : {GACHA_NEW, GACHA_CHANGE, GACHA_LIMIT_COUNT, GACHA_NON_OVERLAP, GACHA_STEP_UP,
                                 GACHA_DISCOUNT, GACHA_CHOICE, GACHA_BONUS_REWARD, HOUSE_GACHA_STEP_UP})
        if (const GachaEvent* event =
                list == GACHA_CHANGE ? bringing(*this, gachaId) : runningFor(*this, list, gachaId))
            return std::max<std::int64_t>(event->getRemainTime(), 0);
    return 0;
}

// --- Prices and limits -------------------------------------------------------------------------------------

int EventMgr::getGachaDiscountStepPrice(int step, int gachaId) const
{
    const GachaDisCountEvent* event = getValidGachaDisCountEvent(gachaId);
    // The lottery is taken from the event and not from the argument, as the event may be the drawn
    // one of another lottery. The answer is 0 when DataMgr does not know it.
    const GachaInfo* gacha = event ? DataMgr::instance()->getGachaInfoById(event->gachaId) : nullptr;
    if (!gacha)
        return 0;
    const auto price = static_cast<float>(gacha->price.value);
    const float percent = event->percentOfStep(step);
    // The percentage is what is taken off: a price of 300 with 20 percent gives 300 - 60 = 240.
    // Fractions are cut, so 99 with 10 percent gives 89.1 and thus 89. Without a discount the
    // whole number is returned as it is, with no detour through float.
    return percent == 0 ? gacha->price.value : static_cast<int>(price + percent * price / -100);
}

int EventMgr::getGachaLeftCount(int gachaId) const
{
    const auto* event = runningFor<GachaLimitEvent>(*this, GACHA_LIMIT_COUNT, gachaId);
    if (!event)
        return 0;
    // Reaching the limit exactly is fine and leaves 0. Beyond it the answer is negative: a limit
    // of 10 with 12 picked gives -2.
    if (event->pickedCount > event->limitCount)
        logAssert("gacha picked count overflow.");
    return event->limitCount - event->pickedCount;
}

int EventMgr::increasePickedCount(int gachaId)
{
    // The room left is part of the search, so a full record is passed over for a later one of the
    // same lottery. With a limit of 10 and 9 picked the call gives 10, and the next one finds no
    // room and gives 0.
    const auto hasRoom = [=](const GachaLimitEvent& event) {
        return event.gachaId == gachaId && event.pickedCount < event.limitCount;
    };
    // At most one record is counted up, and GACHA_LIMIT_COUNT goes first. Records of
    // GACHA_NON_OVERLAP are read as GachaLimitEvent here, so that must stay a base of their class.
    for (const EventList list : {GACHA_LIMIT_COUNT, GACHA_NON_OVERLAP})
        if (auto* event = firstRunning<GachaLimitEvent>(list, hasRoom))
            return ++event->pickedCount;
    return 0;
}

// --- Lotteries that give nothing twice ---------------------------------------------------------------------

int EventMgr::getGachaNonOverLapCount(int gachaId) const
{
    const auto* event = runningFor<GachaNonOverlapEvent>(*this, GACHA_NON_OVERLAP, gachaId);
    const GachaInfo* gacha = event ? gachaWithId(gachaId) : nullptr;
    // Signed sizes keep the subtraction from wrapping around. With 30 contents and 12 drawn, 18
    // are left.
    return gacha ? static_cast<int>(std::ssize(gacha->probList) - std::ssize(event->drawnIds)) : 0;
}

bool EventMgr::getGachaNonOverLapItemId(int gachaId, std::int64_t contentId) const
{
    // The content id is part of the search, so every running record of the lottery is looked
    // through before the answer is false.
    return firstRunning<GachaNonOverlapEvent>(GACHA_NON_OVERLAP, [=](const GachaNonOverlapEvent& event) {
        return event.gachaId == gachaId && std::ranges::count(event.drawnIds, contentId) > 0;
    });
}

void EventMgr::setGachaNonOVerLapCount(const Json::Value& state)
{
    traceJson("setGachaNonOVerLapCount", state);
    const int gachaId = json::number(state, "gacha_id");
    // A state for a lottery without a running event of this type, or for an unknown lottery, is
    // dropped and changes nothing.
    const GachaInfo* gacha = isEnableGachaNonOverlapEvent(gachaId) ? gachaWithId(gachaId) : nullptr;
    if (!gacha)
        return;
    // Collected anew and assigned below, so reading the same state twice does not add up, and an
    // empty "condition" clears what was drawn. Ids that the lottery does not contain are left out,
    // as getGachaNonOverLapCount() subtracts the size of this list from the number of contents.
    std::vector<std::int64_t> drawnIds;
    for (const Json::Value& one : json::list(state, "condition"))
        for (const GachaOutputInfo& content : gacha->probList)
            if (content.id == json::integer(one, "id"))
                drawnIds.push_back(content.id);
    // All running records of the lottery get the list, so it does not matter which of them a later
    // search finds first.
    for (GachaNonOverlapEvent* event : records<GachaNonOverlapEvent>(GACHA_NON_OVERLAP))
        if (event->gachaId == gachaId && event->isEnable())
            event->drawnIds = drawnIds;
    // The state can arrive while there is no stage, and then there is no shop to refresh.
    if (Stage::g_stage)
        Stage::g_stage->refreshGachaShop();
}

// --- Screens of their own ----------------------------------------------------------------------------------

std::string EventMgr::getEventGachaUIFile() const
{
    // A drawn step-up event goes before a drawn discount, and the usual screen comes last. A
    // step-up event without a file of its own lets that of the discount through.
    return detailFile(drawn(*this, GACHA_STEP_UP),
                      detailFile(drawn(*this, GACHA_DISCOUNT), "resident_detail"));
}

std::string EventMgr::getHouseEventGachaUIFile() const
{
    return detailFile(drawn(*this, HOUSE_GACHA_STEP_UP), "house_gacha_detail");
}

std::string EventMgr::getEventGachaPopupUIFile(std::string_view kind, int gachaId) const
{
    // The bonus event must be that of the lottery, while the other two kinds may fall back on the
    // drawn event and so give its popup.
    if (kind == "GACHA_BONUS_REWARD")
        return popupFile(getValidGachaBonusRewardEvent(gachaId), "gacha_bonus_popup");
    if (kind == "DISCOUNT")
        return popupFile(getValidGachaDisCountEvent(gachaId), "gacha_discount_popup");
    if (kind == "STEPUP")
        return popupFile(getValidGachaStepUpEvent(gachaId), "gacha_stepup_popup");
    logAssert("UnKnown Farm Gacha Event.");
    return {};
}

std::string EventMgr::getHouseEventGachaPopupUIFile(std::string_view kind, int gachaId) const
{
    // The house knows this one kind only; "DISCOUNT" asserts here and gives an empty name.
    if (kind == "STEPUP")
        return popupFile(getValidHouseGachaStepUpEvent(gachaId), "house_gacha_stepup_popup");
    logAssert("UnKnown Hoouse Gacha Event.");
    return {};
}
