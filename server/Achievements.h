// Goals for a lifetime, each in steps that are claimed one after another: how they are kept, counted and
// claimed. A feature has its own list of them in the master data, keeps what a player has begun, and pays the
// rewards.
#pragma once

#include "server/Actions.h"
#include "server/Deeds.h"

#include <algorithm>
#include <vector>

namespace server {

struct Achievement
{
    int id = 0;
    int value = 0;
    int claimedSteps = 0;

    void fields(auto&& field)
    {
        field("achieve_id", id);
        field("achieve_value", value);
        field("reward_step", claimedSteps);
    }
};

/// Begun at the first look.
template <class Progress>
Progress& progressOf(std::vector<Progress>& begun, int id)
{
    const auto found = std::ranges::find(begun, id, &Progress::id);
    if (found != begun.end())
        return *found;
    begun.emplace_back().id = id;
    return begun.back();
}

/// Refuses any step but the next, and that one until its goal is reached.
void claimStep(Achievement& progress, int step, const std::vector<int>& goals);

// For lists whose rows hold goals and rewards in "achieve_detail", such as "tsuri/achieve_list":

/// The answer to a player who asks for his own; the call's data are the id of the one asked about.
Json::Value tellAchievements(const Call& call, const char* list, std::vector<Achievement>& begun);
/// The step that the call names is claimed. Gives its rewards, as the master data spell them.
const Json::Value& claimAchievement(const Call& call, const char* list, std::vector<Achievement>& begun);
void countForAchievements(World& world, const char* list, std::vector<Achievement>& begun, const Deed& deed);
/// For what is not added up, such as a level or a score: the deed's amount is how high it now stands.
void raiseAchievements(World& world, const char* list, std::vector<Achievement>& begun, const Deed& deed);

} // namespace server
