// Requests about the raid. None is urgent: start and end of a battle may leave together.
#include "Comm/CommSend.h"

#include "Battle/BattleCombatEvent.h"
#include "Battle/BattleCombatResidentMgr.h"
#include "Events/EventMgr.h"

namespace {

const BattleCombatEvent* runningRaid()
{
    return EventMgr::instance()->getValidBattleCombatEvent();
}

Json::Value partyOf(const BattleCombatEvent& raid)
{
    Json::Value party;
    // Both ends are included, and the slot's number, as text, becomes the key.
    for (int slot = BattleCombatResidentMgr::kSupporterSlot; slot <= BattleCombatResidentMgr::kLastSlot;
         ++slot)
        party[std::to_string(slot)] = raid.partySlots[static_cast<std::size_t>(slot)];
    return party;
}

// The start and the end of a battle both name their robot through this, so the two requests agree
// as long as the raid's appearance stays the same in between.
Json::Value aboutRobot(const BattleCombatEvent& raid)
{
    Json::Value data;
    data["event_id"] = raid.eventId;
    data["idx"] = raid.appearance.idx;
    return data;
}

} // namespace

bool Comm::battleCombatStart()
{
    const BattleCombatEvent* raid = runningRaid();
    // Without a valid event, or before it has its state, nothing is sent and the caller gets
    // false.
    if (!raid || !raid->hasState)
        return false;
    Json::Value battle = aboutRobot(*raid);
    battle["client_start_time"] = EnvMgr::instance()->serverNow();
    battle["resident_info"] = partyOf(*raid);
    return sendFarmAction("battle_combat_start", listOf("data", battle), false);
}

// The raid comes from the caller and not from runningRaid(), so a battle can still be reported
// when its event is no longer the valid one.
bool Comm::battleCombatEnd(const BattleCombatEvent& raid, std::int64_t playTime, int damage, int clickCount,
                           int skillActionCount)
{
    Json::Value battle = aboutRobot(raid);
    battle["end_time"] = EnvMgr::instance()->serverNow();
    battle["play_time"] = playTime;
    battle["damage"] = damage;
    battle["click_count"] = clickCount;
    battle["skill_action_count"] = skillActionCount;
    // Read from the raid at this moment, unlike the other counts, which are arguments.
    battle["skill_activate_count"] = raid.skillCharge;
    return sendFarmAction("battle_combat_end", listOf("data", battle), false);
}

bool Comm::battleCombatResidentSet()
{
    const BattleCombatEvent* raid = runningRaid();
    if (!raid || !raid->hasState)
        return false;
    // This one names the event but no robot, and its list goes under another key than that of the
    // battles.
    Json::Value party;
    party["event_id"] = raid->eventId;
    party["resident_info"] = partyOf(*raid);
    return sendFarmAction("battle_combat_resident_poll", listOf("resident_list", party), false);
}
