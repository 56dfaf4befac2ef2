// The actions that the server knows, by name. A feature keeps its actions in a source of its own under
// server/actions/ and lists them there:
//
//     const AddActions kActions{{"ping", ping}, {"pong", pong}};
#pragma once

#include "server/World.h"

#include <initializer_list>
#include <map>
#include <string>

namespace server {

using Cookies = std::map<std::string, std::string>;

/// One action of a request.
struct Call
{
    World& world;
    std::int64_t loginId;
    const Json::Value& data;
    Cookies& cookies; ///< what changes here goes back with the reply

    /// The state of the player who asks.
    Json::Value& player() const { return world.player(loginId); }
};

/// Gives the "data" of the result. What it changes in the world is kept once the whole request is done.
using Action = Json::Value (*)(const Call& call);

/// Thrown by an action that cannot be: the game gets the code, and nothing of the request is kept.
struct Refusal
{
    int errorCode;
};

enum class For
{
    Players, ///< who have logged in
    Anybody
};

struct NamedAction
{
    const char* name;
    Action carryOut;
    For who = For::Players;
    bool isRepeatable = false;
};

/// Does no harm when it is done twice. Whoever asks again, because the reply was lost, gets his answer.
constexpr NamedAction repeatable(const char* name, Action carryOut)
{
    return {name, carryOut, For::Players, true};
}

struct AddActions
{
    AddActions(std::initializer_list<NamedAction> actions);
};

/// Null for a name that nobody added.
const NamedAction* findAction(const std::string& name);

/// {"result": true}
Json::Value good();
/// The form of most results: {"result_list": [entry]}.
Json::Value resultList(Json::Value entry);

} // namespace server
