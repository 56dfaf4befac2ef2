// One request of the game, carried out: whose it is, whether it was here before, and what becomes of each
// action and entry in it.
#pragma once

#include "server/Actions.h"

#include <deque>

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

/// The reply to a body, which is a list of named actions, or else the data of the one action that the address
/// names. It belongs into one transaction: whenever the server ends, all of the request is done or nothing.
std::string answerRequest(World& world, Journal& journal, const std::string& addressed,
                          const std::string& body, Cookies& cookies);

/// The reply to a request that is not carried out.
std::string rejection(int errorCode);

} // namespace server
