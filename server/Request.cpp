#include "server/Request.h"

#include "engine/Log.h"
#include "server/Downloads.h"
#include "server/Events.h"
#include "server/Session.h"

#include <algorithm>
#include <cctype>
#include <chrono>

namespace server {
namespace {

constexpr int kStaleMasterData = 1602;
constexpr std::size_t kJournalLength = 1000;
constexpr std::size_t kLongestName = 64;
/// A short list of farms to visit would else fill the memory. What the game reports gets short answers,
/// however much it has gathered while the line was down.
constexpr std::size_t kMostValuesTold = 300'000;
/// What a player does while the line is down comes at once. The game tries for half an hour at most: even if
/// he reaps and sows all his fields in each minute of it, that is less than half of this.
constexpr std::size_t kMostDeeds = 5'000;
/// A request that takes longer lets others pass.
constexpr auto kTurn = std::chrono::milliseconds(100);
/// The game ends its session at the first, and would not fill the log.
constexpr int kMostRefusals = 1000;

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

bool onlyAsks(const std::string& action)
{
    return action.ends_with("_get");
}

std::size_t valuesIn(const Json::Value& value)
{
    std::size_t count = 1;
    for (const Json::Value& inner : value)
        count += valuesIn(inner);
    return count;
}

/// Whoever reads such a text as a C string sees another one.
bool holdsZeroByte(const Json::Value& value)
{
    if (value.isString())
        return value.asString().find('\0') != std::string::npos;
    return std::any_of(value.begin(), value.end(), holdsZeroByte);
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

} // namespace

class Request::Answers
{
public:
    Answers(World& world, Journal& journal, const Json::Value& body, Cookies& cookies)
        : m_world(world),
          m_journal(journal),
          m_body(body),
          m_cookies(cookies),
          m_player(world, playerOf(world, cookies))
    {
        if (m_player.id() == 0)
            return;
        m_number = numberRequest(m_player);
        m_hasWithdrawn = endOfAccount(m_player) != 0;
    }

    void beginTurn()
    {
        if (m_player.id() != 0 && !isLatestRequest(m_player, m_number))
            throw Rejection{kNotLoggedIn, "Nobody waits for this any more."};
        m_endOfTurn = std::chrono::steady_clock::now() + kTurn;
    }
    bool isTurnOver() const { return std::chrono::steady_clock::now() >= m_endOfTurn; }

    /// Before any action is carried out, for a request with a wrong one changes nothing.
    void admit(const std::string& name, const Json::Value& envelope, const Json::Value& data)
    {
        if (!canNameAnAction(name))
            throw Rejection{kMalformed, "That is no name of an action."};
        const NamedAction* action = findAction(name);
        const bool isForAnybody = action && action->who == For::Anybody;
        if (!isForAnybody && (m_player.id() == 0 || m_player.id() != json::integer(envelope, "login_id")))
            throw Rejection{kNotLoggedIn, name + " comes without a session."};
        m_deeds += action && action->entries ? json::list(data, action->entries).size() : 1;
        if (m_deeds > kMostDeeds)
            throw Rejection{kNoRoom, "Nobody can have done so much."};
    }

    /// The envelope has the login id and the serial. Nothing when the turn has ended before all entries were
    /// answered: ask for it again, in another transaction.
    std::optional<Json::Value> resultOf(const std::string& name, const Json::Value& envelope,
                                        const Json::Value& data)
    {
        const NamedAction* action = findAction(name);
        if (!action)
            action = &unknown();
        if (action->who == For::Anybody) {
            m_journal.note(name);
            return record(
                {{"name", name}, {"data", dataOf(*action, {name, m_world, {m_world, 0}, data, m_cookies})}});
        }

        const std::int64_t serial = json::integer(envelope, "serial");
        if (m_answered.isNull()) {
            if (takeSerial(m_player, serial)) {
                begin(name, envelope, serial);
            } else {
                Json::Value kept = withinLimits(repeated(name, serial));
                if (!isBroken(kept, *action, data))
                    return kept;
                m_answered = std::move(kept["data"]);
            }
        }
        const bool isWhole = answer(*action, {name, m_world, m_player, data, m_cookies}, m_answered);
        Json::Value result = record({{"name", name}});
        result["data"].swap(m_answered);
        keepResult(m_player, serial, result);
        if (isWhole)
            return result;
        result["data"].swap(m_answered);
        return std::nullopt;
    }

    Json::Value volunteer(const NamedAction& action)
    {
        const std::string name = action.name;
        const Json::Value none;
        return record({{"name", name}, {"data", dataOf(action, {name, m_world, m_player, none, m_cookies})}});
    }

private:
    void begin(const std::string& name, const Json::Value& envelope, std::int64_t serial)
    {
        if (m_hasWithdrawn)
            throw Rejection{kNotLoggedIn, name + " comes from a player who has withdrawn."};
        if (isStale(m_world, m_body) || isStale(m_world, envelope))
            throw Rejection{kStaleMasterData, name + " comes from a game with other master data."};
        if (!std::exchange(m_isKnown, true)) {
            noteRequest(m_player);
            forgetResultsBefore(m_player, serial);
        }
        notePresence(m_player);
        if (!onlyAsks(name))
            noteAction(m_player);
        m_journal.note(name);
    }

    Json::Value repeated(const std::string& name, std::int64_t serial)
    {
        m_isKnown = true;
        const Json::Value kept = keptResult(m_player, serial);
        return json::text(kept, "name") == name ? kept : record({{"name", name}, {"error_code", kRepeated}});
    }

    /// Of a list that the same request had only begun to answer.
    static bool isBroken(const Json::Value& kept, const NamedAction& action, const Json::Value& data)
    {
        return action.entries && kept.isMember("data") &&
               json::list(kept["data"], action.results).size() < json::list(data, action.entries).size();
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
        data[action.results].append(withinLimits(attempt(action, call)));
        return data;
    }

    /// Goes on behind the entries that have been answered. False when others must have their turn first.
    bool answer(const NamedAction& action, const Call& call, Json::Value& data)
    {
        if (!action.entries)
            return data = dataOf(action, call), true;
        if (data.isNull())
            data[action.results] = Json::arrayValue;
        const Json::Value& entries = json::list(call.data, action.entries);
        for (Json::Value& results = data[action.results]; results.size() < entries.size();) {
            results.append(withinLimits(
                attempt(action, {call.name, m_world, call.player, entries[results.size()], m_cookies})));
            if (isTurnOver() && results.size() < entries.size())
                return false;
        }
        return true;
    }

    Json::Value attempt(const NamedAction& action, const Call& call)
    {
        if (const auto order = std::ranges::find(m_journal.ordered, call.name, &Refused::action);
            order != m_journal.ordered.end()) {
            const Refusal refusal{order->errorCode, order->message};
            m_journal.ordered.erase(order);
            settle(action, call);
            return refusedEntry(call, refusal);
        }
        try {
            require(!holdsZeroByte(call.data), kMalformed, "A text has a zero byte in it.");
            Json::Value result;
            m_world.transact([&] { result = action.carryOut(call); });
            if (action.results)
                result["result"] = true;
            return result;
        } catch (const Refusal& refusal) {
            settle(action, call);
            return refuse(call, refusal);
        } catch (const StoreFault&) {
            throw;
        } catch (const std::exception& fault) {
            return refuse(call, {kFailed, fault.what()});
        }
    }

    void settle(const NamedAction& action, const Call& call)
    {
        if (action.whenRefused)
            m_world.transact([&] { action.whenRefused(call); });
    }

    Json::Value refuse(const Call& call, const Refusal& refusal)
    {
        if (++m_refusals > kMostRefusals)
            throw Rejection{kNoRoom, "The request asks for too much that cannot be."};
        m_journal.note({call.name, refusal.errorCode, refusal.what()});
        return refusedEntry(call, refusal);
    }

    Json::Value withinLimits(Json::Value result)
    {
        m_valuesTold += valuesIn(result);
        if (m_valuesTold > kMostValuesTold)
            throw Rejection{kNoRoom, "The request asks for too much at once."};
        return result;
    }

    World& m_world;
    Journal& m_journal;
    const Json::Value& m_body;
    Cookies& m_cookies;
    Player m_player;
    std::int64_t m_number = 0;
    std::size_t m_deeds = 0;
    std::size_t m_valuesTold = 0;
    int m_refusals = 0;
    Json::Value m_answered; ///< of the action at work
    std::chrono::steady_clock::time_point m_endOfTurn;
    bool m_hasWithdrawn = false;
    bool m_isKnown = false; ///< it is noted, now or when it came before, and kept results may be its own
};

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

Request::Request(World& world, Journal& journal, std::string addressed, const Json::Value& body,
                 Cookies& cookies)
    : m_world(world),
      m_addressed(std::move(addressed)),
      m_body(body),
      m_answers(std::make_unique<Answers>(world, journal, body, cookies)),
      m_results(Json::arrayValue)
{
}

Request::~Request() = default;

bool Request::goOn()
{
    m_answers->beginTurn();
    const Json::Value& actions = json::list(m_body, "actions");
    const bool isList = m_body.isMember("actions");
    if (!std::exchange(m_isAdmitted, true)) {
        for (const Json::Value& action : actions)
            m_answers->admit(json::text(action, "name"), action, json::member(action, "data"));
        if (!isList)
            m_answers->admit(m_addressed, m_body, m_body);
    }
    if (!isList) {
        const auto result = m_answers->resultOf(m_addressed, m_body, m_body);
        m_results = result.value_or(Json::Value());
        return !result;
    }
    while (m_results.size() < actions.size()) {
        const Json::Value& action = actions[m_results.size()];
        const std::string name = json::text(action, "name");
        const auto result = m_answers->resultOf(name, action, json::member(action, "data"));
        if (!result)
            return true;
        m_names.push_back(name);
        m_results.append(*result);
        if (m_results.size() < actions.size() && m_answers->isTurnOver())
            return true;
    }
    moveFollowersBehind(m_results);
    for (const NamedAction* follower : followersOf(m_names))
        m_results.append(m_answers->volunteer(*follower));
    return false;
}

std::string rejection(int errorCode)
{
    return json::compact(record({{"error_code", errorCode}, {"result", Json::arrayValue}}));
}

} // namespace server
