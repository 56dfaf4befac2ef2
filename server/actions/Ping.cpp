// Counts how often a player has asked: the shortest proof that the server answers and remembers.
#include "engine/Json.h"
#include "server/Actions.h"

namespace server {
namespace {

Json::Value ping(const Call& call)
{
    Json::Value& count = call.player()["pings"];
    count = engine::json::integer(count) + 1;
    Json::Value entry;
    entry["count"] = count;
    entry["server_time"] = call.world.now();
    return resultList(std::move(entry));
}

const AddActions kActions{{"ping", ping, For::Anybody}};

} // namespace
} // namespace server
