// A phone with the game on it, which can be started and ended any number of times. Unless the options name a
// game server, it has one of its own in this process, and so on the same clock.
//
// The data folder holds "phone" with the game's files and "server" with the farms.
#pragma once

#include "host/Options.h"
#include "host/Troubles.h"
#include "server/Downloads.h"

#include <memory>

namespace server {
class GameServer;
}

namespace host {

class Activity;

class Phone
{
public:
    /// Throws std::runtime_error when the server cannot start.
    explicit Phone(Options options, server::Samples samples = {});
    ~Phone();

    /// The player touches the icon. A game that runs is ended first; only its files are left of it.
    bool launch();
    /// The same, and past splash, film and sign-in until the farm can be touched. Who is not signed in is
    /// signed in unasked. False when he does not get there.
    bool enterFarm();
    /// When the game has started itself anew: he agrees to what it says until the farm can be touched again.
    bool returnToFarm();
    /// Sends the actions that wait, and plays on until all replies are handled. False when they never are.
    static bool settle();
    /// As if its process had ended in good order: what waits is sent, and none of its threads is left.
    void endGame();
    bool isGameRunning() const { return m_activity != nullptr; }

    /// What a phone tells its program when the player turns to something else, and when he comes back.
    void sendToBackground();
    void bringToForeground();
    /// Both, with these seconds of the held clock between them.
    void stayAway(double seconds);

    /// Null when the server is somebody else's, or was stopped.
    server::GameServer* server() const { return m_server.get(); }
    /// The sample player that new accounts get there. Throws std::runtime_error for an unknown one.
    void setFirstFarm(const std::string& sample);
    /// Which timed events run there, from the next start of the game on: see server::Calendar::choose().
    void setEvents(const std::string& choice);
    /// So many of a hundred requests go wrong there from now on.
    void setTroubles(std::uint32_t seed, int percent, const std::string& kind = {});
    void stopServer();
    /// With the farms of the last one, and where the game looks for it.
    void startServer();

    /// Changes count from the next launch, and from the next start of the server.
    Options options;
    server::Samples samples;
    /// With whom enterFarm() signs in, such as "Google"; empty: as a guest.
    std::string provider;
    Troubles troubles;

private:
    std::unique_ptr<server::GameServer> m_server;
    int m_port = 0;
    std::unique_ptr<Activity> m_activity;
};

} // namespace host
