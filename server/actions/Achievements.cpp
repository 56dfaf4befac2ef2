// Goals for a lifetime, each in three steps that are claimed one after another.
#include "server/Actions.h"
#include "server/Deeds.h"

namespace server {
namespace {

constexpr const char* kMaster = "base/achieve_list";
constexpr int kSteps = 3;

struct Achievement
{
    int id = 0;
    int value = 0;
    int claimedSteps = 0;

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
    std::vector<Achievement> begun;

    void fields(auto&& field) { field("begun", begun); }
};

std::string keyOf(const char* name, int step)
{
    return name + std::to_string(step);
}

Achievement& progressOf(Player player, const Json::Value& kind)
{
    std::vector<Achievement>& begun = player.state<Achievements>().begun;
    const int id = json::number(kind, "achieveId");
    const auto found = std::ranges::find(begun, id, &Achievement::id);
    return found != begun.end() ? *found : begun.emplace_back(Achievement{.id = id});
}

int valueOf(Player player, const Json::Value& kind)
{
    return json::text(kind, "type") == "LEVEL_UP" ? player.level() : progressOf(player, kind).value;
}

Json::Value getAll(const Call& call)
{
    require(json::integer(call.data) == call.player.id(), kForbidden, "Achievements are private.");
    Json::Value list(Json::arrayValue);
    for (const Json::Value& kind : call.world.data().section(kMaster)) {
        Json::Value& entry =
            list.append(record({{"achieve_id", kind["achieveId"]}, {"value", valueOf(call.player, kind)}}));
        for (int step = 1; step <= kSteps; ++step)
            entry[keyOf("is_reward", step)] = step <= progressOf(call.player, kind).claimedSteps;
    }
    return record({{"achieve_list", list}});
}

Json::Value claim(const Call& call)
{
    const MasterData& data = call.world.data();
    const Json::Value& kind = data.row(kMaster, "achieveId", call.number("achieve_id"));
    const int step = call.number("step");
    require(step <= kSteps && step == ++progressOf(call.player, kind).claimedSteps, kNotNow,
            "This is not the next step.");
    require(valueOf(call.player, kind) >= json::number(kind, keyOf("goal", step)), kNotNow,
            "The goal is not reached.");

    const bool isShared = call.flag("is_timeline");
    const std::int64_t bonus = isShared ? data.factor("TIMELINE_REWARD_GEM") : 0;
    call.player.credit({Goods::of(Currency::Gem, json::integer(kind, keyOf("gem", step)) + bonus),
                        Goods::exp(json::integer(kind, keyOf("exp", step)))});
    return record({{"is_timeline", isShared}});
}

void count(Player player, const Deed& deed)
{
    for (const Json::Value& kind : player.world().data().rows(kMaster, "type", deed.type))
        if (deed.fits(json::text(kind, "condition"))) {
            Achievement& progress = progressOf(player, kind);
            progress.value = raisedCount(progress.value, deed.amount);
        }
}

const AddDeedList kList{count};
const AddActions kActions{each("achieve_get", "user_list", getAll),
                          each("achieve_reward", "achieve_list", claim)};

} // namespace
} // namespace server
