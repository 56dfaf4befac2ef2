#include "server/Finds.h"

#include "server/Actions.h"
#include "server/Production.h"

#include <utility>

namespace server {
namespace {

constexpr int kGatheringsForAFind = 15;

struct Find
{
    static constexpr const char* kTopic = "finds";
    Id id = 0;
    int item = 0;
    int count = 1;
    bool isTold = false;

    void fields(auto&& field)
    {
        field("server_action_id", id);
        field("item_id", item);
        field("item_count", count);
        field("is_told", isTold);
    }
};

Json::Value tell(const Call& call, bool newOnly)
{
    const Records<Find> finds = call.player.records<Find>();
    Json::Value list(Json::arrayValue);
    for (const Id id : finds.ids())
        if (Find& find = *finds.find(id); !std::exchange(find.isTold, true) || !newOnly)
            list.append(toJson(find));
    return record({{"item_list", list}});
}

/// The game may be collecting an older one just now, and would find it twice. What it misses with a lost
/// reply, it learns when it next loads a farm.
Json::Value tellNew(const Call& call)
{
    return tell(call, true);
}

Json::Value tellAll(const Call& call)
{
    return tell(call, false);
}

void collect(const Call& call)
{
    const Id id = call.integer("server_action_id");
    const Find* find = call.player.records<Find>().find(id);
    require(find != nullptr, kUnknown, "No such find was promised.");
    call.player.credit({Goods::item(find->item, find->count)});
    call.player.records<Find>().erase(id);
}

const AddActions kActions{unasked("item_collection_get", "user_home_get", tellAll),
                          unasked("item_collection_generate", "item_gather", tellNew),
                          each("item_collection_add", "item_list", collect)};

} // namespace

void noteGathering(const Player& player)
{
    const std::int64_t gatherings = json::integer(player["gatherings"]) + 1;
    player["gatherings"] = gatherings;
    if (gatherings % kGatheringsForAFind != 0)
        return;
    std::vector<int> findable;
    for (const Json::Value& row : player.world().data().section("finds"))
        if (const int item = json::number(row, "item_id"); isUnlocked(player, item))
            findable.push_back(item);
    if (findable.empty())
        return;
    // They take turns, so that nobody waits for one of them for ever.
    const auto turn = static_cast<std::size_t>(gatherings / kGatheringsForAFind - 1) % findable.size();
    const Id id = player.newServerId();
    player.records<Find>().put(id, {.id = id, .item = findable[turn]});
}

} // namespace server
