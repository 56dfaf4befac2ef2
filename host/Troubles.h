// Lets the phone's own server go wrong at random: replies come late, twice, broken or never, requests fail
// and entries are refused. It remembers what it has done, so that the judge blames the game for none of it.
#pragma once

#include <cstdint>
#include <map>
#include <mutex>
#include <random>
#include <string>
#include <vector>

namespace server {
class GameServer;
struct Trouble;
} // namespace server

namespace host {

class Troubles
{
public:
    /// While one lives, the server behaves.
    class Truce
    {
    public:
        explicit Truce(Troubles& troubles);
        Truce(const Truce&) = delete;
        ~Truce();

    private:
        Troubles& m_troubles;
    };

    /// So many of a hundred requests meet one from now on; 0 ends it. All are of the kind that is named, if
    /// one is: late, refused, error, dropped, halved, broken, twice, repeated or outage. Throws
    /// std::runtime_error for another.
    void start(server::GameServer& server, std::uint32_t seed, int percent, const std::string& kind);

    /// Besides, the server says no to the so many-th action of that name from now on.
    void refuse(server::GameServer& server, const std::string& action, int count);
    /// Whether it has said so.
    bool hasRefused() const;

    /// The server will refuse what the game cannot know to be in vain.
    void noteSetback();
    /// Whether an action was refused or lost since the last call. What the game built on it before it could
    /// know is rightly refused too.
    bool takeSetback();
    /// A result was withheld since the last login, or the game lets its refusal pass. It cannot
    /// keep right books then.
    bool isGameMisled() const;
    /// How often each kind was met.
    std::map<std::string, int> counts() const;

private:
    void attend(server::GameServer& server);
    server::Trouble choose(const std::vector<std::string>& actions);
    server::Trouble refusalOf(const std::string& action);

    mutable std::mutex m_mutex; // the server asks from its own threads
    std::mt19937 m_chance;
    int m_percent = 0;
    std::string m_onlyKind;
    std::string m_deed;             ///< to be refused
    std::ptrdiff_t m_deedsLeft = 0; ///< until it is
    int m_truces = 0;
    int m_outage = 0; ///< requests that it still lasts
    bool m_hasSetback = false;
    bool m_isGameMisled = false;
    std::map<std::string, int> m_counts;
};

} // namespace host
