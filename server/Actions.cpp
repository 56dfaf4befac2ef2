#include "server/Actions.h"

#include "engine/Log.h"

#include <map>

namespace server {
namespace {

std::map<std::string, NamedAction>& table()
{
    static std::map<std::string, NamedAction> actions; // sources add to it before main() begins
    return actions;
}

} // namespace

AddActions::AddActions(std::initializer_list<NamedAction> actions)
{
    for (const NamedAction& action : actions) {
        if (!table().emplace(action.name, action).second)
            engine::Log::write(std::string("Server: two actions are called ") + action.name);
    }
}

const NamedAction* findAction(const std::string& name)
{
    const auto found = table().find(name);
    return found == table().end() ? nullptr : &found->second;
}

Json::Value good()
{
    Json::Value entry;
    entry["result"] = true;
    return entry;
}

Json::Value resultList(Json::Value entry)
{
    Json::Value data;
    data["result_list"].append(std::move(entry));
    return data;
}

} // namespace server
