// Counts how often a player has asked: the shortest proof that the server answers and remembers.
#include "server/Actions.h"

namespace server {
namespace {

Json::Value ping(const Call& call)
{
    Json::Value& count = call.player["pings"];
    count = json::integer(count) + 1;
    return record({{"count", count}, {"server_time", call.world.now()}});
}

const AddActions kActions{once("ping", ping)};

} // namespace
} // namespace server
