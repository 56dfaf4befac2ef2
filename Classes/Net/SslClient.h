// A TLS connection with a thread of its own. It sends the lines that its owner queues and collects what
// arrives; what they mean is the owner's business. A server without a trusted certificate for its name gets
// nothing.
#pragma once

#include <condition_variable>
#include <mutex>
#include <optional>
#include <string>
#include <thread>

class SslClient
{
public:
    struct Server
    {
        std::string host;
        int port = 0;
        std::string authorities; ///< file with whom to trust; empty: whom the machine trusts
    };

    /// Bytes of one connection.
    struct Traffic
    {
        std::size_t queued = 0;
        std::size_t arrived = 0;
    };

    SslClient();
    ~SslClient();
    SslClient(const SslClient&) = delete;

    /// Connects; if the last connection is still closing, right after it.
    void run(Server server);
    void setEnd();
    /// Whether there is a connection, or one is being made.
    bool isRunning() const;

    /// Adds the end of the line. Lines queued while there is no connection go out first on the next one.
    void pushRequest(const std::string& text);
    /// Takes all that has arrived. Each connection begins on a new line.
    std::string popResponse();
    /// Drops what waits on either side.
    void clear();
    /// Of the connection that runs, if one does.
    std::optional<Traffic> traffic() const;

private:
    struct Connection;

    void worker();
    int connectTo(const Server& server);
    void exchange(Connection& connection);
    bool readAll(Connection& connection);
    bool writeAll(Connection& connection);
    /// False when the connection is to end.
    bool waitFor(int socket, short events, int milliseconds = -1);
    void wake();

    mutable std::mutex m_lock; // guards the five below
    std::optional<Server> m_wanted;
    bool m_hasThread = false;
    std::string m_requests;
    std::string m_responses;
    Traffic m_traffic;

    bool m_ending = false; // guarded too
    int m_wakeUp;          // an event that every change of the above signals
    std::thread m_thread;
};
