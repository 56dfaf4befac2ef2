/*
 * Answers one request of the game: reads the JSON body, finds the player by his cookies, carries
 * out the actions in order and packs their results into one reply. There are two ways to say no. A
 * Rejection ends the whole request and leaves answerRequest as an exception, while a Refusal
 * becomes an entry with its error code and lets the other entries stand. An action passes through
 * admit, resultOf, dataOf and attempt, and admit has to be done for all actions before resultOf is
 * called for the first. Serial numbers keep a repeated action from being carried out twice.
 */
#include "server/Request.h"

#include "engine/Log.h"
#include "server/Downloads.h"
#include "server/Events.h"
#include "server/Session.h"

#include <algorithm>
#include <cctype>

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

// Drops the oldest entry once the list is over kJournalLength, so a long-running server does not
// fill its memory with the journal.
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
    // The character is taken as unsigned, since std::isalnum is undefined for negative values.
    // Line breaks are excluded too, so a name cannot start a new line in the log. An empty name
    // passes.
    return name.size() <= kLongestName &&
           std::ranges::all_of(name, [](unsigned char c) { return std::isalnum(c) || c == '_'; });
}

// Counts the value itself and whatever is nested in it: {"a": 1, "b": [2, 3]} is 5, and a plain
// number or null is 1.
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
    // Codes without a row of their own share the one for code 0. If that is missing too, the
    // message stays empty.
    const bool hasOwnText = !data.rows("refusals", "error_code", errorCode).empty();
    const MasterData::Rows& rows = data.rows("refusals", "error_code", hasOwnText ? errorCode : 0);
    if (rows.empty())
        return {};
    // The id is tested first because reading a topic of player 0 would itself throw a Refusal,
    // here in the middle of answering one.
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

// Takes the entries noted under kFollowedBy out of the results and appends them at the end: if A
// in [A, B] has X and Y with it, the list becomes [A, B, X, Y].
void moveFollowersBehind(Json::Value& results)
{
    Json::Value followers;
    // The count is fixed beforehand, as the list grows inside the loop. Appended followers are not
    // searched for further ones.
    for (Json::ArrayIndex i = 0, count = results.size(); i < count; ++i)
        if (json::member(results[i], "data").isObject())
            for (Json::Value& list : results[i]["data"]) // whatever the action calls its results
                for (Json::Value& entry : list)
                    if (entry.isObject() && entry.removeMember(kFollowedBy, &followers))
                        for (const Json::Value& follower : followers)
                            results.append(follower);
}

// Lives for one request, so its counters add up over all actions in it. It refers to the body and
// cookies without copying them and must not outlive them.
class Answers
{
public:
    Answers(World& world, Journal& journal, const Json::Value& body, Cookies& cookies)
        : m_world(world),
          m_journal(journal),
          m_body(body),
          m_cookies(cookies),
          m_player(world, playerOf(world, cookies)),
          m_hasWithdrawn(m_player.id() != 0 && endOfAccount(m_player) != 0)
    {
    }

    /// Before any action is carried out, for a request with a wrong one changes nothing.
    void admit(const std::string& name, const Json::Value& envelope, const Json::Value& data)
    {
        // Comes first because the name goes into the messages of the later rejections.
        if (!canNameAnAction(name))
            throw Rejection{kMalformed, "That is no name of an action."};
        // An unknown name needs a session as well, since only a known action can be open to
        // anybody.
        const NamedAction* action = findAction(name);
        const bool isForAnybody = action && action->who == For::Anybody;
        // The login id in the envelope must agree with the player found by the cookies, or an
        // action could be booked to another account than the game believes.
        if (!isForAnybody && (m_player.id() == 0 || m_player.id() != json::integer(envelope, "login_id")))
            throw Rejection{kNotLoggedIn, name + " comes without a session."};
        // A batch counts each of its entries, any other action counts as one: a batch of 40 and
        // two single actions make 42.
        m_deeds += action && action->entries ? json::list(data, action->entries).size() : 1;
        if (m_deeds > kMostDeeds)
            throw Rejection{kNoRoom, "Nobody can have done so much."};
    }

    /// The envelope has the login id and the serial.
    Json::Value resultOf(const std::string& name, const Json::Value& envelope, const Json::Value& data)
    {
        const NamedAction* action = findAction(name);
        // An unknown action goes the normal way with a substitute that refuses, so it costs its
        // own entry and not the whole request.
        if (!action)
            action = &unknown();
        Json::Value result = record({{"name", name}});
        // Without a player there is no serial to remember, so a repeated call is simply carried
        // out again.
        if (action->who == For::Anybody) {
            m_journal.note(name);
            result["data"] = dataOf(*action, {name, m_world, {m_world, 0}, data, m_cookies});
            return result;
        }
        const std::int64_t serial = json::integer(envelope, "serial");
        // A serial that was taken before gets the kept answer, and the action is not run a second
        // time. That answer still counts towards the limit on values.
        if (!takeSerial(m_player, serial))
            return withinLimits(firstResult(name, serial));
        begin(name, envelope);
        result["data"] = dataOf(*action, {name, m_world, m_player, data, m_cookies});
        // Kept only when complete, with any refusals in it, so a repetition reads just what the
        // first reply said.
        keepResult(m_player, serial, result);
        return result;
    }

    // For an action that the server adds by itself after the others. It has no serial and no data,
    // its result is not kept, and begin is not called for it.
    Json::Value volunteer(const NamedAction& action)
    {
        const std::string name = action.name;
        const Json::Value none;
        return record({{"name", name}, {"data", dataOf(action, {name, m_world, m_player, none, m_cookies})}});
    }

private:
    void begin(const std::string& name, const Json::Value& envelope)
    {
        // Known from the start of the request: if an action here withdraws the player, those
        // behind it in the same request still run.
        if (m_hasWithdrawn)
            throw Rejection{kNotLoggedIn, name + " comes from a player who has withdrawn."};
        // The mark may stand in the body or with the action. For a request with a single action
        // both are the same object.
        if (isStale(m_world, m_body) || isStale(m_world, envelope))
            throw Rejection{kStaleMasterData, name + " comes from a game with other master data."};
        // std::exchange gives the old value, so this block runs for the first action that gets
        // here and for no later one in the request.
        if (!std::exchange(m_isNoted, true)) {
            noteRequest(m_player);
            forgetResults(m_player);
        }
        notePresence(m_player);
        m_journal.note(name);
    }

    Json::Value firstResult(const std::string& name, std::int64_t serial)
    {
        const Json::Value kept = keptResult(m_player, serial);
        // The serial alone is not enough: if it was used for an action of another name, the game
        // gets kRepeated instead of an answer that it would misread.
        return json::text(kept, "name") == name ? kept : record({{"name", name}, {"error_code", kRepeated}});
    }

    static const NamedAction& unknown()
    {
        static const NamedAction action = once("", [](const Call& call) {
            throw Refusal{kUnknown, "No action is called " + call.name + "."};
        });
        return action;
    }

    // Gives one of three shapes. Without a results name, the data is what the action returns; with
    // one, it is a list under that name, holding a single result or one for each entry sent, in
    // the same order. Each entry is attempted by itself, so one refusal does not undo its
    // neighbours.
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
        // The journal can hold refusals ordered in advance. The first one for this action is used
        // up here, without running the action or noting the refusal.
        if (const auto order = std::ranges::find(m_journal.ordered, call.name, &Refused::action);
            order != m_journal.ordered.end()) {
            // Copied before the erase, which destroys what the iterator points to.
            const Refusal refusal{order->errorCode, order->message};
            m_journal.ordered.erase(order);
            settle(action, call);
            return refusedEntry(call, refusal);
        }
        try {
            // Stands inside the try block, so that a bad text refuses this entry only and not the
            // request.
            require(!holdsZeroByte(call.data), kMalformed, "A text has a zero byte in it.");
            Json::Value result;
            // Each attempt has its own transaction, and an exception passes through it to the
            // handlers below. The result is then dropped with it.
            m_world.transact([&] { result = action.carryOut(call); });
            if (action.results)
                result["result"] = true;
            return result;
        } catch (const Refusal& refusal) {
            // Runs after the failed transaction, in a new one: what whenRefused writes remains
            // although the action was undone.
            settle(action, call);
            return refuse(call, refusal);
        } catch (const StoreFault&) {
            throw;
        } catch (const std::exception& fault) {
            // Any other exception is told as kFailed with its own text, and whenRefused is not
            // called for it.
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
        m_journal.note({call.name, refusal.errorCode, refusal.what()});
        return refusedEntry(call, refusal);
    }

    // Called for each entry as soon as it is done, so a large batch stops at the one that crosses
    // the limit instead of running to its end.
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
    // Has to be declared before m_hasWithdrawn, which is computed from it: members are initialised
    // in the order of their declaration.
    const Player m_player;
    const bool m_hasWithdrawn;
    std::size_t m_deeds = 0;
    std::size_t m_valuesTold = 0;
    bool m_isNoted = false;
};

/// The "result" of the reply.
Json::Value resultsOf(Answers& answers, const std::string& addressed, const Json::Value& body)
{
    // Without a list, the address names the action and the body is both envelope and data. The
    // result is then a single object, not an array.
    if (!body.isMember("actions")) {
        answers.admit(addressed, body, body);
        return answers.resultOf(addressed, body, body);
    }
    const Json::Value& actions = json::list(body, "actions");
    for (const Json::Value& action : actions)
        answers.admit(json::text(action, "name"), action, json::member(action, "data"));
    Json::Value results(Json::arrayValue);
    std::vector<std::string> names;
    for (const Json::Value& action : actions) {
        names.push_back(json::text(action, "name"));
        results.append(answers.resultOf(names.back(), action, json::member(action, "data")));
    }
    // Followers from the entries are moved first, so the actions that the server adds by itself
    // come last in the reply.
    moveFollowersBehind(results);
    for (const NamedAction* follower : followersOf(names))
        results.append(answers.volunteer(*follower));
    return results;
}

} // namespace

void Journal::note(const std::string& action)
{
    addLatest(actions, action);
    // Unlike the lists, the counts have no limit on their size, so names that belong to no action
    // are left out.
    if (findAction(action))
        ++counts[action];
}

void Journal::note(Refused refused)
{
    // The log line has to be written first, since the move below empties the texts.
    engine::Log::write("Server: refuses " + refused.action + " with " + std::to_string(refused.errorCode) +
                       ": " + refused.message);
    addLatest(refusals, std::move(refused));
}

std::string answerRequest(World& world, Journal& journal, const std::string& addressed,
                          const std::string& body, Cookies& cookies)
{
    Json::Value request;
    if (!json::parse(body, request) || !request.isObject())
        throw Rejection{kMalformed, "The body is no JSON object."};
    Answers answers(world, journal, request, cookies);
    // The outer code stays 0 even if entries were refused; those carry their own codes.
    Json::Value reply = record({{"error_code", 0}});
    reply["result"] = resultsOf(answers, addressed, request);
    return json::compact(reply);
}

// Has the same outer form as a normal reply, with an empty list of results, so the game can read
// both alike.
std::string rejection(int errorCode)
{
    return json::compact(record({{"error_code", errorCode}, {"result", Json::arrayValue}}));
}

} // namespace server
