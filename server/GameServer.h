// The game server, on this machine only: HTTPS on the loopback address, under a certificate authority of its
// own. It answers from the moment it is made until it is destroyed, in a test as in a program of its own, and
// can be told what goes wrong with its next replies.
#pragma once

#include "server/Downloads.h"
#include "server/Folder.h"
#include "server/Request.h"
#include "server/SyncServer.h"

#include <atomic>
#include <condition_variable>
#include <deque>
#include <functional>
#include <memory>
#include <mutex>
#include <optional>
#include <string>
#include <thread>

namespace httplib {
struct Request;
struct Response;
} // namespace httplib

namespace server {

struct Route;
class Connections;
class HttpServer;
class PageServer;

/// What goes wrong with one reply.
struct Trouble
{
    /// The request is refused with this code and not carried out.
    int errorCode = 0;
    double lateSeconds = 0;
    /// Late by the program's clock, which a script holds: the game plays on meanwhile.
    double heldSeconds = 0;
    /// The first entry of this action gets "result" false.
    std::string refused = {};
    /// The request is carried out, but the connection ends before the reply does.
    bool dropped = false;
    /// Each result stands in the reply twice.
    bool twice = false;
    /// Sent in place of the reply, broken in whatever way is wanted.
    std::string text = {};
    /// Of the transfer, such as 404.
    int status = 0;
    /// Only the first half is sent, as if it were all.
    bool halved = false;
    /// After the first half nothing more comes, and the connection stays open.
    bool stalled = false;
    /// The request is carried out, but each result only says that its serial was there before.
    bool repeated = false;
    /// It waits for a request with this action in it, and lets the others pass.
    std::string action = {};
};

class GameServer
{
public:
    /// Keeps its state and its authority in the folder. Port 0: a free one. Throws std::runtime_error when it
    /// cannot start: when its store is damaged, or another server has the folder.
    explicit GameServer(const std::string& folder, int port = 0, Samples samples = {});
    ~GameServer();

    /// Such as "https://localhost:8443".
    std::string address() const { return "https://localhost:" + std::to_string(m_port); }
    /// Where a browser finds the public pages.
    std::string pages() const;
    /// The certificate that the game must trust.
    std::string authorityFile() const;
    /// Opens /developer/ and the developers' login. It lies in the folder, as "developer.secret".
    const std::string& developerSecret() const { return m_developerSecret; }
    /// Every zip file that lies here is offered as a resource pack.
    std::string archives() const { return m_folder.path() + "/packs"; }
    SyncServer& sync() { return m_sync; }

    /// A request of the game without its transfer: the reply to the body that came to the address of that
    /// name.
    std::string reply(const std::string& addressed, const std::string& body, Cookies& cookies);

    /// Reads or changes the world between two requests, and gives what the work gives. Changes are on the
    /// disk afterwards, unless it throws.
    template <class Work>
    auto use(const Work& work)
    {
        using Result = decltype(work(m_world));
        if constexpr (std::is_void_v<Result>) {
            transact([&] { work(m_world); });
        } else {
            std::optional<std::decay_t<Result>> result;
            transact([&] { result = work(m_world); });
            return *std::move(result);
        }
    }
    /// A copy of all that is stored of him; empty for an unknown one.
    Json::Value player(Id id);
    /// The sample player that new accounts get. Throws std::runtime_error for an unknown one.
    void setFirstFarm(const std::string& sample);
    /// Which timed events run: see Calendar::choose(). None do until it is told.
    void setEvents(const std::string& choice);
    /// Those of the game's developer options. They are closed at every start.
    void allowTestAddresses(bool allowed)
    {
        use([allowed](World& world) { world.setup.hasTestAddresses = allowed; });
    }
    /// Against the clock of this program, which it follows anyway.
    void advanceClock(std::int64_t seconds);
    /// Does what has become due. It looks for that by itself, too, but by the wall clock.
    void runDueErrands();
    /// After files of the sample data have changed. Games that have the old ones are told to restart.
    void reloadSamples();

    /// The names of those that were carried out or refused lately, oldest first.
    std::vector<std::string> actions();
    /// How often it has done so since it started, for every action that it knows.
    std::map<std::string, int> actionCounts();
    /// What it has refused or rejected of its own accord since the last call.
    std::vector<Refused> takeRefusals();
    /// The next entry of that action gets "result" false.
    void refuseNext(const std::string& action, int errorCode = kNotNow);
    /// Meets the next reply to the game that has no trouble yet.
    void spoilNext(Trouble trouble);
    /// Is asked, from any thread, for the trouble of each other request with actions in it.
    using TroubleChooser = std::function<Trouble(const std::vector<std::string>& actions)>;
    void spoilBy(TroubleChooser chooser);
    bool isHoldingReply() const;
    int heldReplies() const { return isHoldingReply() ? m_holders.load() : 0; }

private:
    void transact(const std::function<void()>& work);
    void keepAppointments();
    void addRoutes();
    void listen(int port);
    bool admit(const httplib::Request& request, httplib::Response& response) const;
    void answer(const Route& route, const httplib::Request& request, httplib::Response& response);
    Trouble nextTrouble(const httplib::Request& request);
    void carryOut(const Route& route, const httplib::Request& request, httplib::Response& response,
                  const std::string& refused);
    void hold(double seconds);
    void stall(httplib::Response& response);
    void waitUnlessEnding(double seconds);

    Folder m_folder;
    int m_port = 0;

    std::mutex m_worldMutex; // guards the two below
    World m_world;
    Journal m_journal;
    const std::string m_developerSecret; ///< made after the store, and so proves that there was one

    std::atomic<Time> m_nextErrand = 0;        ///< on the clock of this program
    std::atomic<std::int64_t> m_heldUntil = 0; ///< the same, in microseconds
    std::atomic<int> m_holders = 0;

    SyncServer m_sync;

    std::mutex m_mutex; // guards the four below
    std::deque<Trouble> m_troubles;
    TroubleChooser m_chooser;
    bool m_ending = false;
    std::condition_variable m_endingChanged;

    std::unique_ptr<Connections> m_connections;
    std::unique_ptr<HttpServer> m_http;
    std::unique_ptr<PageServer> m_pages;
    std::thread m_listener;
    std::thread m_errandRunner;
};

} // namespace server
