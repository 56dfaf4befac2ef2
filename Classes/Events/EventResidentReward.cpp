/*
 * Keeps the rewards that an event lets residents bring, and passes them on to the residents
 * themselves. setInfo builds the list from the event's details; only then can setData, or a single
 * reply through setResidentReward, fill in what is brought and since when. A state for a resident
 * who is not listed changes nothing. Farm and house residents share the one list and are told
 * apart only by which manager knows the id.
 */
#include "Events/EventResidentReward.h"

#include "Events/EventFields.h"
#include "House/Residents/HouseResident.h"
#include "House/Residents/HouseResidentMgr.h"
#include "Residents/Resident.h"
#include "Residents/ResidentMgr.h"

#include <algorithm>

namespace {

/// Some replies nest what others spell out in the state itself.
const Json::Value& nestedOrOwn(const Json::Value& state, std::string_view key)
{
    // A key that is absent or holds nothing falls back to the state itself.
    const Json::Value& nested = json::member(state, key);
    return nested.empty() ? state : nested;
}

// A template because the two managers return residents of different types. Null is normal: the
// resident need not be present.
template <class Somebody>
void handOver(const AutoGenReward& reward, Somebody* resident)
{
    if (!resident)
        return;
    resident->eventReward = reward;
    resident->resetEventReward(false);
}

} // namespace

void EventResidentReward::setResident(const Json::Value& list, int eventId)
{
    for (const Json::Value& row : list) {
        EventResident& resident = residents.emplace_back();
        resident.reward.time = json::number(row, "cool_time");
        resident.residentId = json::number(row, "resident_id");
        resident.eventId = eventId;
    }
}

void EventResidentReward::setResidentInfo(const Json::Value& list)
{
    for (const Json::Value& state : list)
        setResidentReward(state);
}

void EventResidentReward::setResidentReward(const Json::Value& state)
{
    const int residentId = json::number(nestedOrOwn(state, "event_resident"), "resident_id");
    const Reward brought = Reward::read(nestedOrOwn(state, "autogen_reward"));
    for (EventResident& resident : residents) {
        // The search goes on after a match, so an id listed twice has both entries updated.
        if (resident.residentId != residentId)
            continue;
        AutoGenReward& reward = resident.reward;
        reward.regenerate(readTime(state, "autogen_start_time"));
        reward.type = brought.type;
        reward.id = brought.id;
        reward.value = brought.value;
        // Without both a start and an end the reward stays in the list but is not handed to
        // anyone.
        if (reward.start < 1 || reward.end < 1)
            continue;
        handOver(reward, ResidentMgr::instance()->getResidentFromId(residentId));
        handOver(reward, HouseResidentMgr::instance()->getHouseResidentFromId(residentId));
    }
}

// Points into the list itself, so a change made through it is kept. Null for an id that is not
// listed.
AutoGenReward* EventResidentReward::getResident(int residentId)
{
    const auto found = std::ranges::find(residents, residentId, &EventResident::residentId);
    return found == residents.end() ? nullptr : &found->reward;
}

bool ResidentRewardEvent::setInfo(const Json::Value& event)
{
    // Comes first because it can refuse the event, and then no residents are added.
    if (!LevelledEvent::setInfo(event))
        return false;
    for (const EventDetail& detail : detailsOf(event))
        for (const char* list : {"farm_resident_list", "room_resident_list"})
            setResident(json::list(detail.reward, list), eventId);
    return true;
}

void ResidentRewardEvent::setData(const Json::Value& state)
{
    setResidentInfo(json::list(state, "user_farm_resident_list"));
    setResidentInfo(json::list(state, "user_room_resident_list"));
}
