// Shows the public pages to a browser, which would distrust the game server's own authority: over plain HTTP,
// on this machine only. Nothing else can be had here.
#pragma once

#include <httplib.h>

#include <string>
#include <thread>

namespace server {

class GameServer;

class PageServer
{
public:
    /// On that port, or else on a free one.
    PageServer(GameServer& game, int port);
    ~PageServer();

    int port() const { return m_port; }
    /// Such as "http://localhost:8080".
    std::string address() const { return "http://localhost:" + std::to_string(m_port); }

private:
    httplib::Server m_http;
    int m_port = 0;
    std::thread m_listener;
};

} // namespace server
