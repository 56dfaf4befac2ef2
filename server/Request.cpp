#include "server/Request.h"

#include "engine/Log.h"
#include "server/Downloads.h"
#include "server/Events.h"
#include "server/Session.h"

#include <algorithm>
#include <cctype>

namespace server {
namespace {

constexpr int kNotLoggedIn = 401;
constexpr int kStaleMasterData = 1602;
constexpr std::size_t kJournalLength = 1000;
constexpr std::size_t kLongestName = 64;
// Far beyond what a game asks at once. A short list of farms to visit would else fill the memory.
constexpr int kMostEntries = 5000;
constexpr std::size_t kMostValuesTold = 300'000;

template <class T>
void addLatest(std::deque<T>& list, T latest)
{
    list.push_back(std::move(latest));
    if (list.size() > kJournalLength)
        list.pop_front();
}

/// It goes into the journal and the log.
bool canNameAnAction(const std::string& name)
{
    return name.size() <= kLongestName &&
           std::ranges::all_of(name, [](unsigned char c) { return std::isalnum(c) || c == '_'; });
}

std::size_t valuesIn(const Json::Value& value)
{
    std::size_t count = 1;
    for (const Json::Value& inner : value)
        count += valuesIn(inner);
    return count;
}

/// In the language of his login, else in English.
std::string textForPlayer(const Call& call, int errorCode)
{
    const MasterData& data = call.world.data();
    const bool hasOwnText = !data.rows("refusals", "error_code", errorCode).empty();
    const MasterData::Rows& rows = data.rows("refusals", "error_code", hasOwnText ? errorCode : 0);
    if (rows.empty())
        return {};
    const std::string language = call.player.id() != 0 ? json::text(call.player["account"], "language") : "";
    const std::string text = json::text(rows.front().get(), language.c_str());
    return text.empty() ? json::text(rows.front().get(), "en") : text;
}

/// The game may show the "message"; the reason is for its log.
Json::Value refusedEntry(const Call& call, const Refusal& refusal)
{
    Json::Value entry = record({{"result", false},
                                {"error_code", refusal.errorCode},
                                {"message", textForPlayer(call, refusal.errorCode)},
                                {"error_name", refusal.what()}});
    if (!refusal.data.empty())
        entry["data"] = refusal.data;
    return entry;
}

void moveFollowersBehind(Json::Value& results)
{
    Json::Value followers;
    for (Json::ArrayIndex i = 0, count = results.size(); i < count; ++i)
        if (json::member(results[i], "data").isObject())
            for (Json::Value& list : results[i]["data"]) // whatever the action calls its results
                for (Json::Value& entry : list)
                    if (entry.isObject() && entry.removeMember(kFollowedBy, &followers))
                        for (const Json::Value& follower : followers)
                            results.append(follower);
}

class Request
{
public:
    Request(World& world, Journal& journal, const Json::Value& body, Cookies& cookies)
        : m_world(world),
          m_journal(journal),
          m_body(body),
          m_cookies(cookies),
          m_player(world, playerOf(world, cookies))
    {
        m_hasWithdrawn = m_player.id() != 0 && endOfAccount(m_player) != 0;
    }

    /// The envelope has the login id and the serial.
    Json::Value resultOf(const std::string& name, const Json::Value& envelope, const Json::Value& data)
    {
        if (!canNameAnAction(name))
            throw Rejection{kMalformed, "That is no name of an action."};
        const NamedAction* action = findAction(name);
        if (action && action->who == For::Anybody)
            return carryOut(action, {name, m_world, {m_world, 0}, data, m_cookies});

        if (m_player.id() == 0 || m_player.id() != json::integer(envelope, "login_id"))
            throw Rejection{kNotLoggedIn, name + " comes without a session."};
        const std::int64_t serial = json::integer(envelope, "serial");
        if (!takeSerial(m_player, serial))
            return withinLimits(repeated(name, serial));
        if (m_hasWithdrawn)
            throw Rejection{kNotLoggedIn, name + " comes from a player who has withdrawn."};
        if (isStale(m_world, m_body) || isStale(m_world, envelope))
            throw Rejection{kStaleMasterData, name + " comes from a game with other master data."};
        if (!std::exchange(m_keepsResults, true))
            forgetResultsBefore(m_player, serial);
        notePresence(m_player);

        const Json::Value result = carryOut(action, {name, m_world, m_player, data, m_cookies});
        keepResult(m_player, serial, result);
        return result;
    }

    Json::Value volunteer(const NamedAction& action)
    {
        const std::string name = action.name;
        const Json::Value none;
        return record({{"name", name}, {"data", dataOf(action, {name, m_world, m_player, none, m_cookies})}});
    }

private:
    Json::Value repeated(const std::string& name, std::int64_t serial)
    {
        m_keepsResults = true;
        const Json::Value kept = keptResult(m_player, serial);
        return json::text(kept, "name") == name ? kept : record({{"name", name}, {"error_code", kRepeated}});
    }

    Json::Value carryOut(const NamedAction* action, const Call& call)
    {
        m_journal.note(call.name);
        return record({{"name", call.name}, {"data", dataOf(action ? *action : unknown(), call)}});
    }

    static const NamedAction& unknown()
    {
        static const NamedAction action = once("", [](const Call& call) {
            throw Refusal{kUnknown, "No action is called " + call.name + "."};
        });
        return action;
    }

    Json::Value dataOf(const NamedAction& action, const Call& call)
    {
        if (!action.results)
            return withinLimits(attempt(action, call));
        Json::Value data;
        Json::Value& results = data[action.results] = Json::arrayValue;
        if (!action.entries)
            results.append(withinLimits(attempt(action, call)));
        else
            for (const Json::Value& entry : json::list(call.data, action.entries))
                results.append(
                    withinLimits(attempt(action, {call.name, m_world, call.player, entry, m_cookies})));
        return data;
    }

    Json::Value attempt(const NamedAction& action, const Call& call)
    {
        if (const auto order = std::ranges::find(m_journal.ordered, call.name, &Refused::action);
            order != m_journal.ordered.end()) {
            const Refusal refusal{order->errorCode, order->message};
            m_journal.ordered.erase(order);
            return refusedEntry(call, refusal);
        }
        try {
            Json::Value result;
            m_world.transact([&] { result = action.carryOut(call); });
            if (action.results)
                result["result"] = true;
            return result;
        } catch (const Refusal& refusal) {
            return refuse(call, refusal);
        } catch (const StoreFault&) {
            throw;
        } catch (const std::exception& fault) {
            return refuse(call, {kFailed, fault.what()});
        }
    }

    Json::Value refuse(const Call& call, const Refusal& refusal)
    {
        m_journal.note({call.name, refusal.errorCode, refusal.what()});
        return refusedEntry(call, refusal);
    }

    Json::Value withinLimits(Json::Value result)
    {
        m_valuesTold += valuesIn(result);
        if (++m_entries > kMostEntries || m_valuesTold > kMostValuesTold)
            throw Rejection{kNoRoom, "The request asks for too much at once."};
        return result;
    }

    World& m_world;
    Journal& m_journal;
    const Json::Value& m_body;
    Cookies& m_cookies;
    Player m_player;
    int m_entries = 0;
    std::size_t m_valuesTold = 0;
    bool m_hasWithdrawn = false;
    bool m_keepsResults = false; ///< some of the kept ones are of this request
};

} // namespace

void Journal::note(const std::string& action)
{
    addLatest(actions, action);
    if (findAction(action))
        ++counts[action];
}

void Journal::note(Refused refused)
{
    engine::Log::write("Server: refuses " + refused.action + " with " + std::to_string(refused.errorCode) +
                       ": " + refused.message);
    addLatest(refusals, std::move(refused));
}

Json::Value carryOutRequest(World& world, Journal& journal, const std::string& addressed,
                            const Json::Value& body, Cookies& cookies)
{
    Request request(world, journal, body, cookies);
    if (!body.isMember("actions"))
        return request.resultOf(addressed, body, body);
    Json::Value results(Json::arrayValue);
    std::vector<std::string> names;
    for (const Json::Value& action : json::list(body, "actions")) {
        names.push_back(json::text(action, "name"));
        results.append(request.resultOf(names.back(), action, json::member(action, "data")));
    }
    moveFollowersBehind(results);
    for (const NamedAction* follower : followersOf(names))
        results.append(request.volunteer(*follower));
    return results;
}

std::string rejection(int errorCode)
{
    return json::compact(record({{"error_code", errorCode}, {"result", Json::arrayValue}}));
}

} // namespace server
