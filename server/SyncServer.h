// The server of the live line: tells every game that is connected what changes on the farm it shows. Records
// are JSON, each ended by CR LF.
#pragma once

#include <json/value.h>

#include <condition_variable>
#include <list>
#include <memory>
#include <mutex>
#include <string>
#include <thread>
#include <vector>

typedef struct ssl_ctx_st SSL_CTX;

namespace server {

class SyncServer
{
public:
    /// Bytes of one connection.
    struct Traffic
    {
        std::size_t taken = 0;
        std::size_t queued = 0;
        bool operator==(const Traffic&) const = default;
    };

    /// Under the same authority as the game server of that folder. Port 0: a free one.
    explicit SyncServer(const std::string& folder, int port = 0);
    ~SyncServer();

    int port() const { return m_port; }
    /// To those who have said that they show this farm.
    void pushToFarm(std::int64_t farm, const std::string& name, const Json::Value& data,
                    std::int64_t except = 0);
    /// The players whose games show it.
    std::vector<std::int64_t> listeners(std::int64_t farm);
    /// To all who are connected.
    void push(const std::string& name, const Json::Value& data);
    /// As it is, for records that are broken or come in pieces.
    void sendText(const std::string& text);
    /// The latest actions that games have sent, oldest first; waits until there are so many, or the time is
    /// over.
    std::vector<Json::Value> actions(std::size_t count, double seconds = 5);
    /// Of all who are connected.
    std::vector<Traffic> traffic();

private:
    struct Client;

    void listen();
    bool makeRoom();
    void serve(Client& client);
    void listenTo(Client& client);
    bool exchange(Client& client, std::string& received);
    void take(Client& client, const std::string& record);

    std::unique_ptr<SSL_CTX, void (*)(SSL_CTX*)> m_context;
    int m_socket = -1;
    int m_port = 0;

    std::mutex m_mutex; // guards the rest
    std::condition_variable m_changed;
    std::list<std::unique_ptr<Client>> m_clients;
    std::vector<Json::Value> m_actions;
    bool m_ending = false;
    std::thread m_listener;
};

} // namespace server
