/*
 * Runs the waits, rewards and grades of a dweller. His own reward is timed by rewardFrom and
 * rewardAt, while gifts from events are timed separately by eventFrom and eventGifts, so that
 * gathering one does not delay the other. Leaving a place sets these times to 0, and requireDue()
 * reads a rewardAt of 0 as having no place. gatherForEvent() joins the parts for events: it finds
 * the offer, checks the wait, notes the gift and credits the reward.
 */
#include "server/Dwellers.h"

namespace server {
namespace {

/// Several may have something for him at once, and each has its own wait.
Time eventWaitFrom(const Dweller& dweller, const Event& event)
{
    const auto last = std::ranges::find(dweller.eventGifts, event.id, &EventGift::event);
    // The latest of three counts: with a place since 100 and an event that starts at 300, the wait
    // runs from 300, and after a gift at 500 from 500.
    return std::max({dweller.eventFrom, event.start, last == dweller.eventGifts.end() ? 0 : last->at});
}

void noteGift(Dweller& dweller, const Event& event, Time when)
{
    constexpr Time kLongerThanAnyWait = 30 * kDay;
    // Leaves one entry for each event and drops old ones so the list stays short. An entry dropped
    // before its wait was over would let eventWaitFrom() fall back to an earlier time.
    std::erase_if(dweller.eventGifts, [&](const EventGift& gift) {
        return gift.event == event.id || gift.at + kLongerThanAnyWait < when;
    });
    dweller.eventGifts.push_back({event.id, when});
}

} // namespace

const Json::Value& atGrade(const Json::Value& kind, const Dweller& dweller, const char* table)
{
    return json::member(json::member(kind, table), std::to_string(dweller.grade));
}

Goods rewardOf(const Json::Value& kind, const Dweller& dweller)
{
    return Goods::read(json::member(atGrade(kind, dweller, "autogen_conf"), "reward"));
}

bool canRise(const Json::Value& kind, const Dweller& dweller)
{
    return dweller.grade < json::number(kind, "max_grade");
}

void grow(const Json::Value& kind, Dweller& dweller)
{
    const int needed = json::number(atGrade(kind, dweller, "levelup_exp"));
    // At the highest grade the || stops before the increment, so nothing more is counted. If 3 are
    // needed and he has 2, the next makes 3, which are taken off as he rises. A need below 1 never
    // raises him.
    if (!canRise(kind, dweller) || ++dweller.gathered < needed || needed < 1)
        return;
    dweller.gathered -= needed;
    ++dweller.grade;
}

void startWait(const Json::Value& kind, Dweller& dweller, Time from)
{
    // eventFrom is left alone here, so that a reward of his own does not restart his waits for
    // events.
    dweller.rewardFrom = from;
    dweller.rewardAt = from + json::integer(atGrade(kind, dweller, "autogen_conf"), "time");
}

void startRewards(const Json::Value& kind, Dweller& dweller, Time from)
{
    startWait(kind, dweller, from);
    dweller.eventFrom = from;
}

void stopRewards(Dweller& dweller)
{
    dweller.rewardFrom = dweller.rewardAt = dweller.eventFrom = 0;
}

void settleRewards(const Json::Value& kind, Dweller& dweller, Time now)
{
    const Time left = dweller.rewardAt;
    startRewards(kind, dweller, now);
    // Moves the start back so that the usual length of the wait ends at the right time. With now
    // 1000, a wait of 600 and 200 left, it starts at 600 and ends at 1200.
    if (left != 0)
        startWait(kind, dweller, now + left - (dweller.rewardAt - now));
}

Time requireDue(const Call& call, const Dweller& dweller, Time due)
{
    require(dweller.rewardAt != 0, kNotNow, "He brings nothing while he is in store.");
    const Time when = call.startTime("gather_time");
    // The game's clock may run a little ahead of the server's. The time it named is returned, so
    // the next wait begins then and not when the request arrived.
    require(when + World::kClockTolerance >= due, kNotNow, "His reward is not there yet.");
    return when;
}

void leavePlace(const Call& call, Dweller& dweller)
{
    // Without the first test, a request naming slot -1 would match a dweller who is in store.
    require(dweller.slot != Dweller::kNoSlot && dweller.slot == call.number("slot"), kNotNow,
            "He does not have that place.");
    dweller.slot = Dweller::kNoSlot;
    stopRewards(dweller);
}

Json::Value followedByRecord(Json::Value result, const char* action, Json::Value told,
                             const Json::Value& more)
{
    told["result"] = true;
    // Where both have a key, the value from more replaces the one in told.
    for (const std::string& key : more.getMemberNames())
        told[key] = more[key];
    return followedBy(std::move(result), action, record({{"result_list", toJson(std::vector{told})}}));
}

void VisitGifts::add(const Call& call, Currency currency, std::int64_t more, std::int64_t mostADay)
{
    const std::int64_t before = today(call.player);
    // Only what he had before is tested, so the last gift may go past the limit: with 90 of 100
    // had, 20 more make 110. On a new day today() starts from 0 again.
    require(before < mostADay, kNotNow, "He has had all of today's.");
    *this = {call.world.now() / kDay, before + more};
    call.player.credit({Goods::of(currency, more)});
}

const Json::Value* offerOf(const EventList& list, const Event& event, int id)
{
    if (event.type != list.eventType)
        return nullptr;
    for (const Json::Value& detail : event.details())
        for (const Json::Value& row : json::list(json::member(detail, "reward"), list.offers))
            if (json::number(row, "resident_id") == id)
                return &row;
    return nullptr;
}

Json::Value eventStateOf(const Dweller& dweller, const Event& event, const Json::Value& offer)
{
    return record({{"event_resident", record({{"resident_id", dweller.id}})},
                   {"autogen_start_time", eventWaitFrom(dweller, event)},
                   {"autogen_reward", json::member(offer, "autogen_reward")}});
}

/// The game sends it with its next batch, so the event may be over by now.
Json::Value gatherForEvent(const Call& call, Dweller& dweller, std::initializer_list<EventList> lists)
{
    const Time when = call.time("gather_time");
    const Id named = json::integer(call.data, "event_id");
    for (const EventList& list : lists)
        for (const Event& event : Calendar(call.world).listed(list.eventType)) {
            const Json::Value* offer = offerOf(list, event, dweller.id);
            // An event_id of 0 accepts any event. The first that fits decides: if its wait is not
            // over, the request is refused and no later event is tried.
            if (!offer || (named != 0 && named != event.id) || when < event.start ||
                when >= event.end + World::kClockTolerance)
                continue;
            const Time due = eventWaitFrom(dweller, event) + json::integer(*offer, "cool_time");
            // requireDue() comes first, so a refused request notes no gift. The state is built
            // after the gift is noted and so already shows the new wait.
            noteGift(dweller, event, requireDue(call, dweller, due));
            Json::Value state = eventStateOf(dweller, event, *offer);
            const Goods reward = Goods::read(json::member(*offer, "autogen_reward"));
            if (reward.amount > 0)
                call.player.credit({reward});
            return state;
        }
    throw Refusal{kNotNow, "No event has anything for him."};
}

} // namespace server
