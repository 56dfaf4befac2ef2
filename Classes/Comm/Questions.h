// What the game has asked the server, and what has happened since. An answer tells how things stood when the
// server wrote it: if a deed that it covers has left meanwhile, it would undo that deed here. Then the
// question is asked again, and its answer is not applied.
//
// The first answer of a session is applied all the same, since the game has nothing yet that it could undo.
// So a player who never rests gets his lists, too.
#pragma once

#include "Comm/CommActions.h"

#include <json/value.h>

#include <cstdint>
#include <map>
#include <optional>
#include <set>
#include <string>
#include <vector>

class Questions
{
public:
    struct Request
    {
        const CommAction* action;
        std::string url;
        Json::Value body;
    };
    struct Verdict
    {
        bool isApplied = true;
        std::optional<Request> again = {};
    };

    /// For each action that leaves, question or deed.
    void note(const Request& request);
    /// For what others have done to the farm that is shown, as the sync link tells it.
    void noteNews(CommTopic about);
    /// For each result. The server may withhold what it has told before.
    Verdict judge(std::int64_t serial, bool isWithheld);
    /// The question whose answer was judged last, for when it is refused. None if nobody had asked for that,
    /// or only on the last farm.
    const std::optional<Request>& judged() const { return m_judged; }
    /// Those about the same as a deed, as they were last asked on this farm. Not those about everything.
    std::vector<Request> about(CommTopic deed) const;
    /// A new session begins.
    void clear();

private:
    bool isOutdated(const CommAction& question, std::int64_t serial) const;
    bool isOfLastFarm(const CommAction& question, std::int64_t serial) const;

    std::map<std::int64_t, Request> m_asked; ///< by serial, until they are answered
    std::map<const CommAction*, Request> m_latest;
    std::optional<Request> m_judged;
    std::map<CommTopic, std::int64_t> m_lastAbout; ///< the serial of the last deed about it
    std::map<const CommAction*, int> m_withheld;   ///< how often in a row
    std::set<const CommAction*> m_known;
    std::int64_t m_lastSerial = 0;
    std::int64_t m_lastDeed = 0;
    std::int64_t m_lastJourney = 0;
};
