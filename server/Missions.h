// What the missions of the day have in common, on the farm and elsewhere: how they are kept and counted.
#pragma once

#include "server/Deeds.h"
#include "server/Orders.h"
#include "server/Refusal.h"
#include "server/World.h"

#include <map>

namespace server {

struct Mission
{
    int slot = 0;
    int kind = 0;
    std::string condition = {};
    int goal = 0;
    int value = 0;
    bool isClaimed = false;

    void fields(auto&& field)
    {
        field("slot", slot);
        field("mission_id", kind);
        field("condition", condition);
        field("goal", goal);
        field("value", value);
        field("is_reward", isClaimed);
    }
};

inline Time nextMissionsAt(World& world)
{
    return ((world.now() + World::kClockTolerance) / kDay + 1) * kDay;
}

inline void countForMissions(std::vector<Mission>& missions, const MasterData::Rows& kinds, const Deed& deed)
{
    for (const Json::Value& kind : kinds)
        for (Mission& mission : missions)
            if (mission.kind == json::number(kind, "mission_id") && deed.fits(mission.condition))
                mission.value = raisedCount(mission.value, deed.amount);
}

/// Refuses what cannot be claimed.
inline const Mission& claimMission(std::vector<Mission>& missions, int slot)
{
    const auto mission = std::ranges::find(missions, slot, &Mission::slot);
    require(mission != missions.end(), kUnknown, "There is no such mission.");
    require(!mission->isClaimed && mission->value >= mission->goal, kNotNow, "No reward waits there.");
    mission->isClaimed = true;
    return *mission;
}

/// What the reward of a mission comes to while an event raises them.
inline Goods withEventBonus(World& world, Goods reward)
{
    const float rate = rewardUpRate(world, "DAILY_MISSION", static_cast<int>(Currency::DailyMissionPoint));
    reward.amount = static_cast<std::int64_t>(rate * static_cast<float>(reward.amount));
    return reward;
}

/// For modes that deal their missions from a table: each day one line of each slot that the level allows.
struct MissionDay
{
    Id id = 0;
    Time endsAt = 0;
    std::vector<Mission> missions;

    void fields(auto&& field)
    {
        field("server_action_id", id);
        field("next_reset_time", endsAt);
        field("mission_list", missions);
    }
    /// True when another day has begun.
    bool begin(Player player, const char* table, int level)
    {
        World& world = player.world();
        if (id == 0)
            id = player.newServerId();
        if (!world.hasCome(endsAt))
            return false;
        endsAt = nextMissionsAt(world);
        std::map<int, std::vector<Mission>> bySlot;
        for (const Json::Value& plan : world.data().section(table))
            if (level >= json::number(plan, "from_level") &&
                (!plan.isMember("to_level") || level <= json::number(plan, "to_level")))
                bySlot[json::number(plan, "slot")].push_back(fromJson<Mission>(plan));
        missions.clear();
        for (const auto& [slot, choices] : bySlot)
            missions.push_back(world.lots(table).anyOf(choices));
        return true;
    }
};

} // namespace server
