// One request of the game, carried out: whose it is, whether it was here before, and what becomes of each
// action and entry in it.
#pragma once

#include "server/Actions.h"

#include <deque>
#include <memory>

namespace server {

constexpr int kNotLoggedIn = 401;
/// The result of an action that was carried out before, when the server no longer knows how it went.
constexpr int kRepeated = 150001;

/// Thrown for what ends the game's session. Nothing of the request is kept, and the reply has only the code.
struct Rejection
{
    int errorCode;
    std::string message;
};

struct Refused
{
    std::string action;
    int errorCode;
    std::string message;
};

/// What went on lately, for tests and developers. It is not stored.
struct Journal
{
    std::deque<std::string> actions;
    std::map<std::string, int> counts; ///< of all actions since the start
    std::deque<Refused> refusals;
    /// Each meets the next entry of its action, and is not among the refusals then.
    std::vector<Refused> ordered;

    void note(const std::string& action);
    void note(Refused refused);
};

/// The body is a list of named actions, or else the data of the one action that the address names. A long
/// list is carried out in parts, each in a transaction of its own, so that others get their turn. When it is
/// sent again after an end in between, only the rest is carried out.
class Request
{
public:
    Request(World& world, Journal& journal, std::string addressed, const Json::Value& body, Cookies& cookies);
    ~Request();

    /// False as soon as all is done.
    bool goOn();
    /// The "result" of the reply.
    Json::Value& results() { return m_results; }

private:
    class Answers;

    World& m_world;
    const std::string m_addressed;
    const Json::Value& m_body;
    std::unique_ptr<Answers> m_answers;
    bool m_isAdmitted = false;
    Json::Value m_results;
    std::vector<std::string> m_names; ///< of the actions that are answered
};

/// The reply to a request that is not carried out.
std::string rejection(int errorCode);

} // namespace server
