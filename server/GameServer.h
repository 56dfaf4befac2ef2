// The game server, on this machine only: HTTPS on the loopback address, under a certificate authority of its
// own. It answers from the moment it is made until it is destroyed, in a test as in a program of its own, and
// can be told what goes wrong with its next replies.
#pragma once

#include "server/Downloads.h"
#include "server/World.h"

#include <condition_variable>
#include <deque>
#include <functional>
#include <memory>
#include <mutex>
#include <string>
#include <thread>

namespace httplib {
class SSLServer;
struct Request;
struct Response;
} // namespace httplib

namespace server {

struct Route;

/// What goes wrong with one reply.
struct Trouble
{
    /// The request is refused with this code and not carried out.
    int errorCode = 0;
    double lateSeconds = 0;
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
};

class GameServer
{
public:
    /// Keeps its state and its authority in the folder. Port 0: a free one. Throws std::runtime_error when it
    /// cannot start.
    explicit GameServer(const std::string& folder, int port = 0, Samples samples = {});
    ~GameServer();

    /// Such as "https://localhost:8443".
    std::string address() const { return "https://localhost:" + std::to_string(m_port); }
    /// The certificate that the game must trust.
    std::string authorityFile() const;
    const Samples& samples() const { return m_samples; }
    /// Every zip file that lies here is offered as a resource pack.
    std::string archives() const { return m_folder + "/packs"; }

    /// Reads or changes the world between two requests. Changes are kept unless the work throws.
    void use(const std::function<void(World&)>& work);
    /// Meets the next reply to the game that has no trouble yet.
    void spoilNext(Trouble trouble);

private:
    void listen(int port);
    void answer(const Route& route, const httplib::Request& request, httplib::Response& response);
    Trouble nextTrouble();
    void stall(httplib::Response& response);
    void waitUnlessEnding(double seconds);

    std::string m_folder;
    Samples m_samples;
    int m_port = 0;

    std::mutex m_worldMutex;
    World m_world;

    std::mutex m_mutex; // guards the three below
    std::deque<Trouble> m_troubles;
    bool m_ending = false;
    std::condition_variable m_endingChanged;

    std::unique_ptr<httplib::SSLServer> m_http;
    std::thread m_listener;
};

} // namespace server
