/*
 * Finds the rows of a master data list that a deed fits, moves the player's progress on them, and
 * checks claims against the goals in those rows. Progress lives in the caller's vector, where
 * progressOf() adds an entry at first sight. Claiming gives back the rewards unpaid, so paying
 * them is left to the caller.
 */
#include "server/Achievements.h"

namespace server {
namespace {

constexpr const char* kDetail = "achieve_detail";

const Json::Value& conditionOf(const Json::Value& kind)
{
    return json::member(json::member(kind, kDetail), "condition");
}

void forEachMatch(World& world, const char* list, std::vector<Achievement>& begun, const Deed& deed,
                  auto&& change)
{
    // Each reference from progressOf() is used up before the next look, which may grow the vector
    // and move its entries.
    for (const Json::Value& kind : world.data().rows(list, "achieve_type", deed.type))
        if (deed.fits(json::text(conditionOf(kind), "value")))
            change(progressOf(begun, json::number(kind, "achieve_id")).value);
}

} // namespace

void claimStep(Achievement& progress, int step, const std::vector<int>& goals)
{
    // Steps count from 1, and this check keeps the index below within the goals. With goals 10 and
    // 50, one step claimed and a value of 60, step 2 passes and step 3 is refused.
    require(step == progress.claimedSteps + 1 && step <= std::ssize(goals), kNotNow,
            "This is not the next step.");
    require(progress.value >= goals[step - 1], kNotNow, "The goal is not reached.");
    progress.claimedSteps = step;
}

Json::Value tellAchievements(const Call& call, const char* list, std::vector<Achievement>& begun)
{
    require(json::integer(call.data) == call.player.id(), kForbidden, "Achievements are private.");
    Json::Value told(Json::arrayValue);
    for (const Json::Value& kind : call.world.data().section(list))
        told.append(toJson(progressOf(begun, json::number(kind, "achieve_id"))));
    return record({{"achieve_list", told}});
}

const Json::Value& claimAchievement(const Call& call, const char* list, std::vector<Achievement>& begun)
{
    const Json::Value& kind = call.world.data().row(list, "achieve_id", call.number("achieve_id"));
    const int step = call.number("step");
    claimStep(progressOf(begun, json::number(kind, "achieve_id")), step,
              fromJson<std::vector<int>>(json::list(conditionOf(kind), "step")));
    return json::list(json::member(json::member(kind, kDetail), "reward"), std::to_string(step));
}

void countForAchievements(World& world, const char* list, std::vector<Achievement>& begun, const Deed& deed)
{
    forEachMatch(world, list, begun, deed, [&](int& value) { value = raisedCount(value, deed.amount); });
}

void raiseAchievements(World& world, const char* list, std::vector<Achievement>& begun, const Deed& deed)
{
    // The higher value stays, so a later, lower score takes nothing back.
    forEachMatch(world, list, begun, deed,
                 [&](int& value) { value = std::max(value, raisedCount(0, deed.amount)); });
}

} // namespace server
