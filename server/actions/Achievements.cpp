// The achievements of the farm. Each has three steps.
#include "server/Achievements.h"

namespace server {
namespace {

// Counts a player's deeds towards the farm's achievements and pays for the steps that he claims.
// Deeds come in through count, which raises every achievement of their type whose condition they
// fit; achieve_get shows the counts, and achieve_reward claims one step. All three reach the
// stored progress through progressIn, so that it is brought up to date in one place.
constexpr const char* kMaster = "base/achieve_list";
constexpr int kSteps = 3;

/// Kept under names of its own.
struct FarmAchievement : Achievement
{
    void fields(auto&& field)
    {
        field("achieve_id", id);
        field("value", value);
        field("claimed_steps", claimedSteps);
    }
};

struct Achievements
{
    static constexpr const char* kTopic = "achievements";
    std::vector<FarmAchievement> begun;

    void fields(auto&& field) { field("begun", begun); }
};

std::string keyOf(const char* name, int step)
{
    return name + std::to_string(step);
}

FarmAchievement& progressIn(Player player, const Json::Value& kind)
{
    FarmAchievement& progress =
        progressOf(player.state<Achievements>().begun, json::number(kind, "achieveId"));
    // The level is known elsewhere, so this count is overwritten with it at each look instead of
    // being added up from deeds.
    if (json::text(kind, "type") == "LEVEL_UP")
        progress.value = player.level();
    return progress;
}

Json::Value getAll(const Call& call)
{
    require(json::integer(call.data) == call.player.id(), kForbidden, "Achievements are private.");
    Json::Value list(Json::arrayValue);
    for (const Json::Value& kind : call.world.data().section(kMaster)) {
        const FarmAchievement& progress = progressIn(call.player, kind);
        Json::Value& entry = list.append(record({{"achieve_id", progress.id}, {"value", progress.value}}));
        // Steps are claimed from the first on, so one number tells them all: with 2 claimed,
        // "is_reward1" and "is_reward2" are true and "is_reward3" is false.
        for (int step = 1; step <= kSteps; ++step)
            entry[keyOf("is_reward", step)] = step <= progress.claimedSteps;
    }
    return record({{"achieve_list", list}});
}

Json::Value claim(const Call& call)
{
    const MasterData& data = call.world.data();
    const Json::Value& kind = data.row(kMaster, "achieveId", call.number("achieve_id"));
    const int step = call.number("step");
    std::vector<int> goals;
    // The master data has a column for each step, "goal1" to "goal3"; claimStep gets all of them,
    // in order.
    for (int each = 1; each <= kSteps; ++each)
        goals.push_back(json::number(kind, keyOf("goal", each)));
    claimStep(progressIn(call.player, kind), step, goals);

    const bool isShared = call.flag("is_timeline");
    // Sharing adds the same number of gems at any step: a step of 10 gems with a factor of 2 pays
    // 12.
    const std::int64_t bonus = isShared ? data.factor("TIMELINE_REWARD_GEM") : 0;
    call.player.credit({Goods::of(Currency::Gem, json::integer(kind, keyOf("gem", step)) + bonus),
                        Goods::exp(json::integer(kind, keyOf("exp", step)))});
    return record({{"is_timeline", isShared}});
}

void count(Player player, const Deed& deed)
{
    for (const Json::Value& kind : player.world().data().rows(kMaster, "type", deed.type))
        if (deed.fits(json::text(kind, "condition"))) {
            int& value = progressIn(player, kind).value;
            value = raisedCount(value, deed.amount);
        }
}

const AddDeedList kList{count};
const AddActions kActions{each("achieve_get", "user_list", getAll),
                          each("achieve_reward", "achieve_list", claim)};

} // namespace
} // namespace server
