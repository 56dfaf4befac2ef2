// What the residents of a farm and the lodgers of a house have in common. One who has a place is about to
// bring a reward, and each that he has brought takes him towards his next grade. What his kind brings stands
// in a row of the master data.
#pragma once

#include "server/Actions.h"
#include "server/Calendar.h"

#include <algorithm>

namespace server {

/// What he has brought last for an event.
struct EventGift
{
    Id event = 0;
    Time at = 0;

    void fields(auto&& field)
    {
        field("event_id", event);
        field("at", at);
    }
};

struct Dweller
{
    static constexpr int kNoSlot = -1;

    int id = 0; ///< of his kind: nobody is there twice
    Time cameAt = 0;
    int grade = 1;
    int gathered = 0; ///< rewards since he last rose
    int slot = kNoSlot;
    Time rewardFrom = 0;
    Time rewardAt = 0;
    Time eventFrom = 0; ///< since when he could be bringing what events have for him
    std::vector<EventGift> eventGifts = {};

    bool isInStore() const { return slot == kNoSlot; }

    void fields(auto&& field)
    {
        field("reg_time", cameAt);
        field("grade", grade);
        field("levelup_exp", gathered);
        field("slot", slot);
        field("autogen_start_time", rewardFrom);
        field("autogen_end_time", rewardAt);
        field("event_start_time", eventFrom);
        field("event_gifts", eventGifts);
    }
};

/// From a table of his kind that has an entry for each grade.
const Json::Value& atGrade(const Json::Value& kind, const Dweller& dweller, const char* table);
Goods rewardOf(const Json::Value& kind, const Dweller& dweller);
bool canRise(const Json::Value& kind, const Dweller& dweller);
/// He has brought one more reward.
void grow(const Json::Value& kind, Dweller& dweller);

/// He has been given a place or a work at that time, or has left it.
void startRewards(const Json::Value& kind, Dweller& dweller, Time from);
void stopRewards(Dweller& dweller);
/// For the next reward of his own.
void startWait(const Json::Value& kind, Dweller& dweller, Time from);
/// For a sample player's file, in which "autogen_end_time" counts from now; without one, the wait begins now.
void settleRewards(const Json::Value& kind, Dweller& dweller, Time now);
/// Gives the time of the gathering, at which the next wait begins. He must have a place or a work.
Time requireDue(const Call& call, const Dweller& dweller, Time due);

// --- In the list of all whom the player has ----------------------------------------------------------------

/// Null when he does not have that one.
template <class One>
One* find(std::vector<One>& all, int id)
{
    const auto found = std::ranges::find(all, id, &One::id);
    return found == all.end() ? nullptr : &*found;
}

/// Into the place that the game names, of so many.
template <class One>
void takePlace(const Call& call, const std::vector<One>& all, One& one, const Json::Value& kind, int places)
{
    const int slot = call.number("slot");
    require(one.isInStore(), kNotNow, "He is not in store.");
    require(slot >= 1 && slot <= places, kNoRoom, "There is no such place.");
    require(std::ranges::count(all, slot, &One::slot) == 0, kNoRoom, "The place is taken.");
    one.slot = slot;
    startRewards(kind, one, call.startTime("reg_time"));
}
void leavePlace(const Call& call, Dweller& dweller);

template <class One>
Json::Value dwellerRecord(const Json::Value& kind, const One& one)
{
    Json::Value told = toJson(one);
    told["autogen_reward"] = toJson(rewardOf(kind, one));
    told.removeMember("event_start_time");
    told.removeMember("event_gifts");
    return told;
}
/// The result, followed by that record and more keys of it as another action.
Json::Value followedByRecord(Json::Value result, const char* action, Json::Value told,
                             const Json::Value& more);

/// What visits have brought a player on the last day on which they did.
struct VisitGifts
{
    Time day = 0;
    std::int64_t amount = 0;

    std::int64_t today(Player player) const { return day == player.world().now() / kDay ? amount : 0; }
    void add(const Call& call, Currency currency, std::int64_t more, std::int64_t mostADay);
};

// --- What some events have for some of them ----------------------------------------------------------------

/// Where an event lists them, and where the player's state in it does.
struct EventList
{
    const char* eventType;
    const char* offers;
    const char* states;
};

inline constexpr EventList kOfLimitedShop{"LIMITED_SHOP", "event_resident_list", "event_resident_info"};

/// Null when the event has nothing for him.
const Json::Value* offerOf(const EventList& list, const Event& event, int id);
/// From the event that the request names, else from the first of these that has something for him. Gives its
/// new state.
Json::Value gatherForEvent(const Call& call, Dweller& dweller, std::initializer_list<EventList> lists);
Json::Value eventStateOf(const Dweller& dweller, const Event& event, const Json::Value& offer);

/// Of all to whom such an event gives something.
template <class One>
void addEventStates(const std::vector<One>& all, const Event& event, std::initializer_list<EventList> lists,
                    Json::Value& state)
{
    for (const EventList& list : lists)
        for (const One& one : all)
            if (const Json::Value* offer = offerOf(list, event, one.id); offer && !one.isInStore())
                state[list.states].append(eventStateOf(one, event, *offer));
}

} // namespace server
