/*
 * Keeps one table of actions by name for the whole process and reads the data of a call with
 * checks. AddActions fills the table, ReplaceActions swaps entries while it lives, and
 * findAction() and followersOf() hand out pointers into it. No lock guards it, so it must not
 * change while requests are served. The readers throw a Refusal on a missing key or a wrong type,
 * so an action can use what they return at once.
 */
#include "server/Actions.h"

#include "engine/Log.h"
#include "server/Session.h"

#include <algorithm>

namespace server {
namespace {

std::map<std::string, NamedAction>& table()
{
    static std::map<std::string, NamedAction> actions; // sources add to it before main() begins
    return actions;
}

const Json::Value& required(const Json::Value& data, const char* key, bool (Json::Value::*isOfType)() const)
{
    const Json::Value& value = json::member(data, key);
    if (!(value.*isOfType)())
        throw Refusal{kMalformed, std::string("\"") + key + "\" is missing or of another type."};
    return value;
}

} // namespace

std::int64_t Call::integer(const char* key) const
{
    return required(data, key, &Json::Value::isInt64).asInt64();
}

int Call::number(const char* key) const
{
    return required(data, key, &Json::Value::isInt).asInt();
}

bool Call::flag(const char* key) const
{
    return required(data, key, &Json::Value::isBool).asBool();
}

std::string Call::text(const char* key, std::size_t mostBytes) const
{
    std::string given = required(data, key, &Json::Value::isString).asString();
    if (given.size() > mostBytes)
        throw Refusal{kMalformed, std::string("\"") + key + "\" is too long."};
    return given;
}

Tile Call::tile() const
{
    constexpr int kWidestMap = 1000;
    const Tile tile{number("pos_x"), number("pos_y")};
    // The smaller and the larger coordinate stand for both: 0 to 999 pass, 1000 is refused.
    require(std::min(tile.x, tile.y) >= 0 && std::max(tile.x, tile.y) < kWidestMap, kNoRoom,
            "No map is so wide.");
    return tile;
}

Time Call::time(const char* key) const
{
    const Time when = believedDate(player, integer(key));
    noteDeed(player, when);
    return when;
}

Time Call::startTime(const char* key) const
{
    // Called for its check and its note; the wait then begins at the latest deed, not at the date
    // given.
    time(key);
    return latestDeed(player);
}

Shortfall Call::shortfall() const
{
    return name.ends_with("_cost") ? Shortfall::PaidInGems : Shortfall::Refused;
}

Shortfall Call::shortfallOfObject() const
{
    return shortfall() == Shortfall::Refused ? Shortfall::Refused : Shortfall::PaidInGemsByKind;
}

void Call::push(Id farm, const std::string& pushName, Json::Value entry) const
{
    // A null entry becomes an object with this key, so a push may come without data of its own.
    entry["result"] = true;
    Json::Value news;
    news["result_list"].append(std::move(entry));
    world.push({farm, pushName, std::move(news), player.id()});
}

AddActions::AddActions(std::initializer_list<NamedAction> actions)
{
    for (const NamedAction& action : actions) {
        // emplace() leaves the first action in place, so a second one of that name is logged and
        // dropped.
        if (!table().emplace(action.name, action).second)
            engine::Log::write(std::string("Server: two actions are called ") + action.name);
    }
}

ReplaceActions::ReplaceActions(std::initializer_list<NamedAction> actions)
{
    for (const NamedAction& action : actions) {
        const NamedAction* before = findAction(action.name);
        // The copy is taken before the table entry is overwritten. A name listed twice keeps its
        // first copy, the one from before this object.
        m_before.emplace(action.name, before ? std::optional(*before) : std::nullopt);
        table().insert_or_assign(action.name, action);
    }
}

ReplaceActions::~ReplaceActions()
{
    for (const auto& [name, before] : m_before) {
        if (before)
            table().insert_or_assign(name, *before);
        else
            table().erase(name);
    }
}

const NamedAction* findAction(const std::string& name)
{
    const auto found = table().find(name);
    return found == table().end() ? nullptr : &found->second;
}

std::vector<std::string> askedActions()
{
    std::vector<std::string> names;
    for (const auto& [name, action] : table())
        if (action.follows.empty())
            names.push_back(name);
    return names;
}

std::vector<const NamedAction*> followersOf(const std::vector<std::string>& names)
{
    std::vector<const NamedAction*> followers;
    // An action that follows nothing matches no name. One that follows several of them is still
    // added once, in the order of the table.
    for (const auto& [name, action] : table())
        if (std::ranges::find_first_of(names, action.follows) != names.end())
            followers.push_back(&action);
    return followers;
}

} // namespace server
